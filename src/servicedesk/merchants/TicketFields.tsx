/*
 * Holds what the ticket forms share: the start values, the options for agents, the inputs for
 * priority and agent, and the coloured notice. `TicketFields` keeps no state; it shows the values
 * it is given and reports each change as a partial object, for the form that owns them to merge.
 */
import type { ReactNode } from 'react'
import { peopleOptions } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { Field, NativeSelect } from '@/ui/Field'

export type Agent = { id: number; nombre: string; apellido?: string | null }

/**
 * The agent is a string although ids are numbers, because a select's value is text. Empty means
 * none chosen, which the dialogs refuse before sending.
 */
export const TICKET_START = { incidente: '', prioridad: 'media', agente_id: '' }

const LIGHTS = { baja: '🟢', media: '🟡', alta: '🟠', critica: '🔴' }
/**
 * Built once, when the module loads. A priority without an entry in `LIGHTS` would have
 * "undefined" in front of its label, so a new one has to be added there too.
 */
const PRIORITIES = priorities.options.map(({ value, label }) => ({
  value,
  label: `${LIGHTS[value]} ${label}`,
}))

/**
 * Anything but an array, such as a list that wasn't delivered, gives no options instead of an
 * error.
 */
export const agentOptions = (agentes: Agent[] | undefined) =>
  Array.isArray(agentes) ? peopleOptions(agentes) : []

/**
 * Leaves the number out, so that forms with and without one can both pass their fields.
 */
type Fields = Pick<typeof TICKET_START, 'prioridad' | 'agente_id'>
type TicketFieldsProps = {
  fields: Fields
  errors: Partial<Record<keyof Fields, string>>
  onChange: (changes: Partial<Fields>) => void
  agentes: Agent[]
}

/** How urgent, and who takes charge of it. */
export function TicketFields({ fields, errors, onChange, agentes }: TicketFieldsProps) {
  return (
    <>
      <Field label="Prioridad" required error={errors.prioridad}>
        <NativeSelect
          required
          options={PRIORITIES}
          value={fields.prioridad}
          onChange={event => onChange({ prioridad: event.target.value })}
        />
      </Field>
      <Field label="Asignar a Agente" required error={errors.agente_id}>
        <NativeSelect
          required
          placeholder="Seleccione un agente"
          options={agentOptions(agentes)}
          value={fields.agente_id}
          onChange={event => onChange({ agente_id: event.target.value })}
        />
      </Field>
    </>
  )
}

/**
 * The keys are also the tones that `Notice` accepts.
 */
const NOTICES = {
  info: 'border-info/25 bg-info-soft text-info-ink',
  warning: 'border-warning/30 bg-warning-soft text-warning-ink',
}

/** What will happen. Its emoji is part of the words. */
export function Notice({ tone, children }: { tone: keyof typeof NOTICES; children: ReactNode }) {
  return <div className={`rounded-md border px-3 py-2.5 ${NOTICES[tone]}`}>{children}</div>
}
