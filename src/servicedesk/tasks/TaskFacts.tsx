/*
 * Draws two cards for a field task: the facts of the visit and the address to go to. The facts
 * come from the task itself, followed by the scheduled windows of its incident; the address comes
 * from the incident or else from the merchant. The only state is whether the address dialog is
 * open, and that dialog gets the incident's id and a prefilled address.
 */
import { Pencil } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { fullName } from '@/lib/people'
import { joined } from '@/servicedesk/model/address'
import { type FieldTaskRecord, taskKinds } from '@/servicedesk/model/fieldTask'
import { WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { hours, visitDay } from '@/servicedesk/tasks/taskDates'
import { EditarDireccionDialog } from '@/servicedesk/technician/merchant/EditarDireccionDialog'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

type TaskProps = { task: FieldTaskRecord }

/** What was asked of the technician, and when. */
export function TaskFacts({ task }: TaskProps) {
  const { subtipo, tecnico, nombre_tecnico, descripcion, fecha_programada, hora_inicio, hora_fin } = task
  return (
    <Card title="Datos de la tarea">
      <dl className="grid grid-cols-2 gap-x-4 gap-y-3">
        <Fact label="Tipo">{subtipo && taskKinds.label(subtipo)}</Fact>
        <Fact label="Técnico">{nombre_tecnico || (tecnico && fullName(tecnico))}</Fact>
        <Fact label="Fecha programada">{visitDay(fecha_programada)}</Fact>
        <Fact label="Horario">{hours(hora_inicio, hora_fin)}</Fact>
        <Fact label="Descripción" wide>
          {descripcion}
        </Fact>
        {visitWindows(task).map(({ slot, day, time }) => (
          <Fact key={slot} label={`Fecha agendada ${slot}`}>
            {joined([day, time], ' · ')}
          </Fact>
        ))}
      </dl>
    </Card>
  )
}

/**
 * Puts a dash in place of any falsy value, so callers can pass undefined or an empty string
 * straight on. Line breaks inside a text, such as a long description, are kept by
 * whitespace-pre-line.
 */
function Fact({ label, wide, children }: { label: string; wide?: boolean; children: ReactNode }) {
  return (
    <div className={wide ? 'col-span-full' : undefined}>
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className="wrap-anywhere whitespace-pre-line">{children || '—'}</dd>
    </div>
  )
}

/**
 * The slot is part of the field names, so slot 2 reads fecha_agendamiento_2, hora_inicio_2 and
 * hora_fin_2. A slot without a day is dropped even if it has hours, and the rest keep their
 * numbers: with days in 1 and 3, the labels end in 1 and 3.
 */
function visitWindows({ incidente }: FieldTaskRecord) {
  return WINDOW_NUMBERS.flatMap(slot => {
    const day = visitDay(incidente?.[`fecha_agendamiento_${slot}`])
    const time = hours(incidente?.[`hora_inicio_${slot}`], incidente?.[`hora_fin_${slot}`])
    return day ? [{ slot, day, time }] : []
  })
}

const MISSING = 'Por favor completa los campos obligatorios: Dirección, Número, Comuna y Región'

/** Where the technician goes: as somebody confirmed it, or as the merchant has it. */
export function TaskAddress({ task }: TaskProps) {
  const [isEditing, setEditing] = useState(false)
  const { incidente, comercio } = task
  const address = addressOf(task)
  // Each field of the dialog falls back on its own: with comuna_validada set and numero_validado
  // empty, it starts with the validated commune and the merchant's number. Without an incident
  // there is neither button nor dialog, since the dialog needs its id.
  return (
    <Card
      title="Dirección"
      action={
        incidente && (
          <Button variant="ghost" size="small" onClick={() => setEditing(true)}>
            <Pencil aria-hidden />
            Editar
          </Button>
        )
      }
    >
      {address ? (
        <p className="wrap-anywhere">{address}</p>
      ) : (
        <p className="text-warning-ink">Sin dirección — Haz clic en Editar para agregar</p>
      )}
      {incidente && (
        <EditarDireccionDialog
          open={isEditing}
          onClose={() => setEditing(false)}
          incidente={incidente.id}
          title="Dirección validada"
          description="El técnico recibe esta dirección."
          complaint={MISSING}
          address={{
            region_validada: incidente.region_validada || comercio?.region,
            comuna_validada: incidente.comuna_validada || comercio?.comuna,
            ciudad_validada: incidente.ciudad_validada || comercio?.ciudad,
            direccion_validada: incidente.direccion_validada || comercio?.direccion,
            numero_validado: incidente.numero_validado || comercio?.numero,
            local_validado: incidente.local_validado || comercio?.local,
          }}
        />
      )}
    </Card>
  )
}

/**
 * direccion_validada alone decides the source, and the two are not mixed: once it is set, an empty
 * numero_validado is not filled in from the merchant. Otherwise dir_concat goes before the
 * merchant's separate parts. An empty result, as for a task without a merchant, makes the card
 * show its warning.
 */
function addressOf({ incidente, comercio }: FieldTaskRecord): string {
  if (incidente?.direccion_validada) {
    const { direccion_validada, numero_validado, local_validado, comuna_validada, region_validada } =
      incidente
    return joined([direccion_validada, numero_validado, local_validado, comuna_validada, region_validada])
  }
  if (!comercio) return ''
  const { dir_concat, direccion, numero, local, comuna, region } = comercio
  return dir_concat || joined([direccion, numero, local, comuna, region])
}
