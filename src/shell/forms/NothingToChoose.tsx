import { Link } from '@inertiajs/react'
import { useFreshProps } from '@/shell/useFreshProps'

type NothingToChooseProps = {
  /** "Todavía no hay centros de costo." */
  children: string
  /** Where the first one is made; nothing for whoever may not. */
  href?: string | false
  linkText?: string
  /** The page's prop with the choices: the way back brings the new one along. */
  prop: string
}

/** The hint of a required choice whose entry may not exist yet: it leads to where that is made. */
export function NothingToChoose({
  children,
  href,
  linkText = 'Crea el primero',
  prop,
}: NothingToChooseProps) {
  useFreshProps(prop)
  if (!href) return `${children} Pídelo a quien administra Velora en tu empresa.`
  return (
    <>
      {children}{' '}
      <Link href={href} className="font-medium underline">
        {linkText}
      </Link>
      .
    </>
  )
}
