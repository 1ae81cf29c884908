/*
 * Shows the user's picture, a greeting that fits the hour, their position and company, today's
 * date and the names of those who have their birthday today. The greeting and the date are both
 * worked out from one moment given by useMinute, so they can't disagree. Hours are those of the
 * browser's time zone.
 */
import type { PortalBirthdayEntry } from '@/hr/model/portal'
import { greetingByHour } from '@/hr/portal/portalRules'
import { dateAs } from '@/lib/dates'
import { useMinute } from '@/lib/useMinute'
import { useUser } from '@/lib/useUser'
import { Avatar } from '@/ui/Avatar'

export function Greeting({ birthdays }: { birthdays: PortalBirthdayEntry[] }) {
  const user = useUser()
  const now = new Date(useMinute())
  const [greeting, emoji] = greetingByHour(now.getHours())
  // The flag comes with the data and isn't worked out from now; with nobody flagged the box is
  // left out.
  const celebrated = birthdays.filter(({ cumple_hoy }) => cumple_hoy)
  // The avatar gets the first name and the first word of the surname. Missing parts are filtered
  // out, so a user without a surname leaves no trailing space.
  return (
    <section className="card flex flex-wrap items-center gap-4 p-4 phone:p-6">
      <Avatar
        name={[user?.nombre, user?.apellido?.split(' ')[0]].filter(Boolean).join(' ')}
        src={user?.foto_perfil_url}
        className="size-16 text-xl"
      />
      <div className="min-w-0 flex-1 basis-48">
        <h3 className="font-semibold text-xl">
          {greeting}, {user?.nombre}! {emoji}
        </h3>
        <p className="text-muted-foreground">
          {user?.cargo?.nombre_cargo || 'Colaborador'} • {user?.empresa?.nombre_empresa}
        </p>
        <p className="text-muted-foreground text-sm capitalize">{dateAs('lunes, 5 de mayo de 2025', now)}</p>
      </div>
      {celebrated.length > 0 && (
        <div className="rounded-md bg-warning-soft px-4 py-2 text-warning-ink max-phone:w-full">
          <p className="font-semibold">🎉 ¡Hoy cumple años!</p>
          <p>{celebrated.map(({ nombre }) => nombre).join(', ')}</p>
        </div>
      )}
    </section>
  )
}
