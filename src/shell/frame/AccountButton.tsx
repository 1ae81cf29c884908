import type { ComponentProps } from 'react'
import type { AuthUser } from '@/lib/page'
import { initials } from '@/lib/people'
import { Avatar } from '@/ui/Avatar'

type AccountButtonProps = { user: AuthUser } & ComponentProps<'button'>

/** Who is signed in; what they can do with their account hangs from it. */
export function AccountButton({ user, ...rest }: AccountButtonProps) {
  const name = user.full_name ?? user.name
  return (
    <button
      type="button"
      aria-label={`Cuenta de ${name}, ${initials(name)}`}
      className="rounded-full"
      {...rest}
    >
      <Avatar name={name} src={user.foto_perfil_url} />
    </button>
  )
}
