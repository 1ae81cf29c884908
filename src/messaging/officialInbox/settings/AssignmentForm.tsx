/*
 * Draws the fields of one assignment rule and reports each edit as a partial change. It holds no
 * state: the owner merges the change and passes the new rule back. The strategies on offer and
 * their labels come from the server, while icons and explanations are looked up here by the same
 * keys. Two parts depend on the rule itself: the incident creator's priority appears only for the
 * `qpl` context, and the advanced options only when the strategy isn't `manual`.
 */
import type { AssignmentStrategy, AutoAssignConfig } from '@/messaging/model/autoAssignment'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * Decides nothing about which strategies can be chosen. A key that the server offers and this
 * table lacks still gets its radio button and label, just without icon and description.
 */
const STRATEGIES: Record<string, { icon: string; description: string }> = {
  manual: {
    icon: '✋',
    description: 'Las conversaciones no se asignan automáticamente. Los agentes deben tomarlas manualmente.',
  },
  random: {
    icon: '🎲',
    description: 'Cada nueva conversación se asigna aleatoriamente a un agente disponible.',
  },
  round_robin: {
    icon: '🔄',
    description: 'Las conversaciones se reparten secuencialmente entre los agentes (1→2→3→1→2→3...).',
  },
  menos_carga: {
    icon: '⚖️',
    description: 'La conversación se asigna al agente con menos chats activos en ese momento.',
  },
}

type AssignmentFormProps = {
  /**
   * Missing values are shown with the same defaults that `AssignmentTabs` fills in before saving:
   * switches and the online box on, no role, limit 0. The two places have to agree, or the screen
   * would show something other than what is sent.
   */
  rule: AutoAssignConfig
  roles: { id: number; name: string }[]
  /** As the server names them. */
  strategies: Record<string, string>
  /**
   * Gets only the field that was edited, already in its stored type. The chat limit is cut to a
   * whole number of at least 0: `7.9` gives 7, `-3` gives 0, and an emptied field gives 0, which
   * means no limit.
   */
  onChange: (changes: Partial<AutoAssignConfig>) => void
}

/** How conversations of one context find their agent. */
export function AssignmentForm({ rule, roles, strategies, onChange }: AssignmentFormProps) {
  // Choosing `manual` takes the advanced options off the screen but doesn't clear them. Role,
  // limit and online setting stay in the rule, are saved with it, and show again when another
  // strategy is picked.
  return (
    <>
      {rule.contexto === 'qpl' && (
        <div className="rounded-md border border-border bg-muted/50 p-4">
          <SwitchField
            label="Prioridad: Creador del incidente"
            description={
              <>
                Cuando está activo, las conversaciones se asignan automáticamente al{' '}
                <strong>creador del incidente QPL</strong> vinculado al comercio del contacto. Esta regla
                tiene <strong>prioridad sobre la estrategia</strong> seleccionada abajo.
                <span className="mt-1.5 block">
                  Busca incidentes activos del comercio → asigna al usuario que lo creó (con fallback al
                  agente asignado del incidente).
                </span>
              </>
            }
            checked={rule.prioridad_qpl_creador ?? true}
            onCheckedChange={prioridad_qpl_creador => onChange({ prioridad_qpl_creador })}
          />
        </div>
      )}
      <SwitchField
        label="Auto-asignación activa"
        description="Habilitar o deshabilitar la asignación automática para este contexto"
        checked={rule.activo ?? true}
        onCheckedChange={activo => onChange({ activo })}
      />
      <fieldset>
        <legend className="mb-2 font-medium">Estrategia de asignación</legend>
        <div className="grid grid-cols-2 gap-3 max-phone:grid-cols-1">
          {Object.entries(strategies).map(([key, label]) => (
            <label
              key={key}
              className="flex cursor-pointer gap-3 rounded-md border border-border p-3 hover:bg-muted/50 has-checked:border-primary has-checked:bg-primary-soft has-focus-visible:outline-2"
            >
              <input
                type="radio"
                name="estrategia"
                className="sr-only"
                checked={rule.estrategia === key}
                onChange={() => onChange({ estrategia: key as AssignmentStrategy })}
              />
              <span className="text-xl" aria-hidden>
                {STRATEGIES[key]?.icon}
              </span>
              <span>
                <span className="block font-medium">{label}</span>
                <span className="block text-muted-foreground text-xs">{STRATEGIES[key]?.description}</span>
              </span>
            </label>
          ))}
        </div>
      </fieldset>
      {rule.estrategia !== 'manual' && (
        <fieldset className="flex flex-col gap-4">
          <legend className="mb-2 font-medium">Opciones avanzadas</legend>
          <div className="grid grid-cols-2 gap-4 max-phone:grid-cols-1">
            <Field label="Asignar solo a usuarios con rol">
              <NativeSelect
                value={rule.rol_id ?? ''}
                placeholder="Todos los roles"
                options={roles.map(({ id, name }) => ({ value: id, label: name }))}
                onChange={event => onChange({ rol_id: Number(event.target.value) || null })}
              />
            </Field>
            <Field label="Máximo de chats activos por agente" hint="(0 = sin límite)">
              <Input
                type="number"
                min={0}
                value={rule.max_chats_por_agente ?? 0}
                onChange={event =>
                  onChange({
                    max_chats_por_agente: Math.max(0, Number.parseInt(event.target.value, 10) || 0),
                  })
                }
              />
            </Field>
          </div>
          <label className="flex items-center gap-2 self-start" htmlFor="solo-online">
            <Checkbox
              id="solo-online"
              checked={rule.solo_online ?? true}
              onCheckedChange={solo_online => onChange({ solo_online })}
            />
            Solo asignar a usuarios que estén online
          </label>
        </fieldset>
      )}
    </>
  )
}
