import { Link } from '@inertiajs/react'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { beginErrand } from '@/shell/forms/errand'
import { useFreshProps } from '@/shell/useFreshProps'

type NothingToChooseProps = {
  /** "Todavía no hay centros de costo." */
  children: string
  /** Where the first one is made, and what that takes. */
  href: string
  permission: string
  linkText?: string
  /** The page's prop with the choices, where they come with it: the way back brings the new one along. */
  prop?: string
}

/** The hint of a choice whose entry may not exist yet: it leads to where that is made, and from there back to the form. */
export function NothingToChoose({
  children,
  href,
  permission,
  linkText = 'Crea el primero',
  prop,
}: NothingToChooseProps) {
  useFreshProps(...(prop ? [prop] : []))
  if (!can(useUser(), permission)) return `${children} Pídelo a quien administra Velora en tu empresa.`
  return (
    <>
      {children}{' '}
      <Link href={href} onClick={() => beginErrand(href)} className="font-medium underline">
        {linkText}
      </Link>
      .
    </>
  )
}
