/*
 * Leads back to the login route; the arrow is decoration and hidden from screen readers, which
 * read the text.
 */
import { Link } from '@inertiajs/react'
import { ArrowLeft } from 'lucide-react'

export function BackToLogin() {
  return (
    <Link
      href={route('login')}
      className="flex items-center justify-center gap-1.5 font-medium text-muted-foreground hover:text-foreground"
    >
      <ArrowLeft className="size-4" aria-hidden />
      Volver a iniciar sesión
    </Link>
  )
}
