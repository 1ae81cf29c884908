/*
 * Shows one user's details, read only: a strip with photo, state and contacts, then cards with
 * personal and employment facts, and the signature if there is one. Everything comes from the user
 * prop and nothing is kept in state. The full name is worked out once and serves the header, the
 * page title and the strip. The look of a state is chosen from a table with an alarming fallback,
 * and both places that show the entry date write it through the same helper.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { CalendarDays, Mail, Pencil, Phone, UserRound } from 'lucide-react'
import type { UserRecord, UserState } from '@/accounts/model/users'
import { dateAs } from '@/lib/dates'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge, type Tone } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/**
 * dot is a background class for the mark on the photo, badge a tone for the Badge beside the name;
 * both must tell the same story.
 */
type StateLook = { dot: string; badge: Tone }
/**
 * Partial, because states left out here are meant to fall through to ALARMING in Identity. The
 * keys must match the server's words exactly, capitals included.
 */
const STATE_LOOKS: Partial<Record<UserState, StateLook>> = {
  Activo: { dot: 'bg-success', badge: 'primary' },
  Inactivo: { dot: 'bg-warning', badge: 'neutral' },
}
/**
 * Used for every state without its own entry, so a state newly added to UserState shows in error
 * colours until it gets one above.
 */
const ALARMING: StateLook = { dot: 'bg-error', badge: 'error' }

/** "5 de marzo, 2024"; what is no date stays as it came. */
const entryDay = (value: string | null | undefined): string =>
  dateAs('5 de mayo de 2025', value, { empty: value || '-' }).replace(/ de (\d{4})$/, ', $1')

/**
 * The edit action appears only for viewers with the "editar usuarios" permission; the way back to
 * the list is there for everybody.
 */
export default function UserShow({ user }: { user: UserRecord }) {
  const viewer = useUser()
  const name = fullName(user)
  // Dropping the missing parts before joining avoids a stray comma: a city without a country gives
  // just the city, and neither gives an empty string.
  const place = [user.ciudad?.nombre_ciudad, user.pais?.nombre_pais].filter(Boolean).join(', ')
  const edit = { label: 'Editar', icon: <Pencil />, href: route('users.edit', user.id) }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Detalle de Usuario"
          subtitle={name}
          icon={<UserRound />}
          actions={[
            ...(can(viewer, 'editar usuarios') ? [edit] : []),
            { ...backAction(route('users.index')), variant: 'secondary' },
          ]}
        />
      }
    >
      <Head title={name} />
      <div className="grid max-w-5xl grid-cols-1 gap-4 phone:grid-cols-2">
        <Identity user={user} name={name} />
        <Card title="Información Personal">
          <Facts
            facts={[
              ['Número de Documento', user.numero_documento],
              ['Ubicación', place],
            ]}
          />
        </Card>
        <Card title="Información Laboral">
          <Facts
            facts={[
              ['Empresa', user.empresa?.nombre_empresa],
              ['Email Corporativo', user.email_corporativo],
              ['Teléfono Corporativo', user.telefono_corporativo],
              ['Fecha de Ingreso', entryDay(user.fecha_ingreso)],
            ]}
          />
        </Card>
        {user.firma_usuario_url && (
          <div className="col-span-full">
            <Card title="Firma Digital">
              <img
                src={user.firma_usuario_url}
                alt="Firma digital"
                className="max-h-32 rounded-sm bg-white object-contain"
              />
            </Card>
          </div>
        )}
      </div>
    </AppLayout>
  )
}

/**
 * The strip across the top of the page. Missing values get words of their own, such as "Sin
 * empresa", but the entry badge and the contact links vanish instead; otherwise entryDay would
 * turn a missing date into "Desde -". Only the first role is shown, whatever the user's number of
 * roles.
 */
function Identity({ user, name }: { user: UserRecord; name: string }) {
  // One lookup feeds both the dot and the badge, so their colours cannot drift apart.
  const look = STATE_LOOKS[user.estado_usuario] ?? ALARMING
  return (
    <section className="card col-span-full flex items-center gap-x-5 gap-y-3 p-4 max-phone:flex-wrap">
      <div className="relative shrink-0">
        <img
          src={user.foto_perfil_url || '/images/default-avatar.svg'}
          alt={name}
          className="size-20 rounded-full border border-border object-cover"
        />
        <span
          title={user.estado_usuario}
          className={clsx('absolute right-1 bottom-1 size-4 rounded-full border-2 border-card', look.dot)}
        />
      </div>
      <div className="min-w-0 flex-1 break-words">
        <h3 className="font-semibold text-lg">{name}</h3>
        <p>{user.roles?.[0]?.name ?? 'Sin rol asignado'}</p>
        <p className="text-muted-foreground">{user.empresa?.nombre_empresa ?? 'Sin empresa'}</p>
        <div className="mt-2 flex flex-wrap gap-1.5">
          <Badge tone={look.badge}>{user.estado_usuario}</Badge>
          <Badge icon={<UserRound />} className="capitalize">
            {user.tipo_usuario || 'Colaborador'}
          </Badge>
          {user.fecha_ingreso && <Badge icon={<CalendarDays />}>Desde {entryDay(user.fecha_ingreso)}</Badge>}
        </div>
      </div>
      <div className="flex min-w-0 flex-col gap-2 phone:max-w-2/5 max-phone:basis-full max-phone:gap-0">
        {user.email_corporativo && (
          <ContactLink href={`mailto:${user.email_corporativo}`} icon={<Mail />}>
            {user.email_corporativo}
          </ContactLink>
        )}
        {user.telefono_corporativo && (
          <ContactLink href={`tel:${user.telefono_corporativo}`} icon={<Phone />}>
            {user.telefono_corporativo}
          </ContactLink>
        )}
      </div>
    </section>
  )
}

type ContactLinkProps = { href: string; icon: React.ReactNode; children: string }

/**
 * The caller passes the href complete with its scheme, mailto: or tel:, and renders the link only
 * for a value that is not empty, so nothing is checked here. Long addresses are cut off with an
 * ellipsis, while the icon keeps its size.
 */
function ContactLink({ href, icon, children }: ContactLinkProps) {
  return (
    <a
      href={href}
      className="flex items-center gap-2 rounded-sm text-primary-ink hover:underline max-phone:min-h-11 [&>svg]:size-4 [&>svg]:shrink-0"
    >
      {icon}
      <span className="truncate">{children}</span>
    </a>
  )
}
