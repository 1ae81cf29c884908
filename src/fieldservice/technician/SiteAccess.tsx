import { Clock, DoorOpen, StickyNote } from 'lucide-react'
import type { ReactNode } from 'react'
import { type WeeklyHoursRow, weekOf } from '@/fieldservice/model/sites'
import { hoursText, WeekTable } from '@/fieldservice/servicePoints/WeekTable'
import { type DateInput, toDate } from '@/lib/format'

/** What the office knows about getting in. */
export type SiteAccessInfo = {
  instrucciones?: string | null
  /** The client's, in words of its own; the site's week says more where there is one. */
  horario?: string | null
  horarios: WeeklyHoursRow[]
  notas: string[]
}

type SiteAccessProps = { access: SiteAccessInfo; visit: DateInput }

/** When the site is open on the day of the visit, and how to get in. */
export function SiteAccess({ access, visit }: SiteAccessProps) {
  const { instrucciones, horario, horarios, notas } = access
  if (!instrucciones && !horario && horarios.length === 0 && notas.length === 0) return null
  const week = weekOf(horarios)
  // Sunday is 0 to the device, and the last day here.
  const day = week[((toDate(visit) ?? new Date()).getDay() + 6) % 7]!
  return (
    <div className="flex flex-col gap-3 border-border border-t pt-3">
      {horarios.length > 0 ? (
        <Line icon={<Clock />} name="Horario">
          <details>
            <summary className="cursor-pointer py-1">
              {day.nombre}: <b>{hoursText(day)}</b>
              {day.notas && ` · ${day.notas}`}
            </summary>
            <WeekTable week={week} />
          </details>
        </Line>
      ) : (
        horario && (
          <Line icon={<Clock />} name="Horario">
            {horario}
          </Line>
        )
      )}
      {instrucciones && (
        <Line icon={<DoorOpen />} name="Cómo entrar">
          {instrucciones}
        </Line>
      )}
      {notas.map((nota, index) => (
        <Line key={index} icon={<StickyNote />} name="Nota">
          {nota}
        </Line>
      ))}
    </div>
  )
}

const Line = ({ icon, name, children }: { icon: ReactNode; name: string; children: ReactNode }) => (
  <div className="flex gap-2 [&>svg]:mt-0.5 [&>svg]:size-4 [&>svg]:shrink-0 [&>svg]:text-muted-foreground">
    {icon}
    <div className="wrap-anywhere min-w-0 flex-1 whitespace-pre-line">
      <span className="sr-only">{name}: </span>
      {children}
    </div>
  </div>
)
