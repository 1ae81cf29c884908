/*
 * Shows the current user's account, roles and permissions as the page received them, without
 * changing anything. The names are taken from the user once, then listed in full and filtered for
 * WhatsApp. A separate check runs one fixed permission through can, the same function by which the
 * role list decides on its buttons, so a wrong answer there can be compared with the plain list.
 * Without a user the name, email and roles stay blank.
 */
import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { can, permissionNames } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { Card } from '@/ui/Card'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/**
 * Both the question on screen and the check use this text, so they can't drift apart. It doesn't
 * contain "whatsapp", so a yes here can stand beside the message that there are no WhatsApp
 * permissions.
 */
const ASKED = 'ver chat textmebot'

/** For support: what the server says that this user may do. */
export default function Permisos() {
  const user = useUser()
  const permissions = permissionNames(user)
  // Matches the word anywhere in the name and in upper or lower case.
  const ofWhatsApp = permissions.filter(name => name.toLowerCase().includes('whatsapp'))
  return (
    <AppLayout>
      <Head title="Debug Permisos" />
      <Card className="flex max-w-4xl flex-col gap-5">
        <h2 className="font-semibold text-lg">Debug de Permisos</h2>
        <Part title="Usuario:">
          <p>
            <span className="text-muted-foreground">Nombre:</span> {user?.full_name}
          </p>
          <p>
            <span className="text-muted-foreground">Email:</span> {user?.email}
          </p>
        </Part>
        <Part title="Roles:">
          <ul className="list-disc pl-5">
            {user?.roles?.map(name => (
              <li key={name}>{name}</li>
            ))}
          </ul>
        </Part>
        <Part title="Permisos WhatsApp:">
          {ofWhatsApp.length ? (
            <ul className="list-disc pl-5 font-mono text-success-ink">
              {ofWhatsApp.map(name => (
                <li key={name}>{name}</li>
              ))}
            </ul>
          ) : (
            <p className="text-error-ink">❌ No tienes permisos de WhatsApp</p>
          )}
        </Part>
        <Part title="Test de Permiso Específico:">
          <p>
            <strong>¿Tiene "{ASKED}"?</strong>{' '}
            {can(user, ASKED) ? (
              <span className="text-success-ink">✅ SÍ</span>
            ) : (
              <span className="text-error-ink">❌ NO</span>
            )}
          </p>
        </Part>
        <Part title={`Todos los Permisos (${permissions.length}):`}>
          <ul
            {...scrollsByKeyboard}
            className="grid max-h-96 gap-x-6 gap-y-1 overflow-y-auto rounded-sm border border-border p-3 font-mono text-xs sm:grid-cols-2"
          >
            {permissions.map(name => (
              <li key={name}>{name}</li>
            ))}
          </ul>
        </Part>
      </Card>
    </AppLayout>
  )
}

/**
 * One titled section of the page.
 */
function Part({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section>
      <h3 className="mb-1 font-medium">{title}</h3>
      {children}
    </section>
  )
}
