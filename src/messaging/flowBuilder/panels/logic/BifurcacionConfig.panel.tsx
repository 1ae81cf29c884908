/*
 * Edits the branches of the bifurcacion node, stored as rows under config.ramas, each with a label
 * and a target node. BifurcacionConfig supplies the panel and the description field; Branches
 * draws an editable card per row and, from the same rows, a preview of where each one leads. Cards
 * send their changes back through useRows by index, and both lists are drawn again from the
 * result.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TargetChoice, TextKey, targetWords } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { Field, Input } from '@/ui/Field'

/**
 * A null target means that none has been picked, which is how a new branch starts.
 */
type Branch = { etiqueta: string; nodo_destino_id: number | null }

/**
 * Class names are written out in full because Tailwind finds them by scanning the source text and
 * would miss names put together at run time.
 */
const COLORS = [
  'border-l-4 border-l-blue-500',
  'border-l-4 border-l-green-500',
  'border-l-4 border-l-amber-500',
  'border-l-4 border-l-purple-500',
  'border-l-4 border-l-pink-500',
  'border-l-4 border-l-cyan-500',
]

export default function BifurcacionConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="🔱 Configuración de Bifurcación"
      help={{
        title: '🔱 Nodo de Bifurcación',
        text: 'Divide el flujo en múltiples caminos paralelos. Cada rama puede dirigirse a un nodo diferente.',
        lines: [
          ['Ramas:', 'Define N caminos posibles'],
          ['Destinos:', 'Cada rama va a un nodo diferente'],
        ],
        notes: ['Ideal para separar flujos según departamentos, tipos de servicio, etc.'],
      }}
    >
      <TextKey
        name="descripcion"
        label="📝 Descripción (opcional)"
        placeholder="Ej: Separar por departamento"
      />
      <Branches />
    </Panel>
  )
}

/**
 * Colours go by position and wrap around: with six of them, the seventh branch (index 6) is blue
 * again, and removing a branch shifts the colours of those after it. A branch without a label
 * appears in the preview under its number, so an empty second one reads 'Rama 2'.
 */
function Branches() {
  const { rows, add, change, remove } = useRows<Branch>('ramas')
  // Stable keys keep each card's focus and state with its own branch when an earlier one is
  // removed. The preview lines can use the plain index, since they hold no input.
  const keys = useLineKeys(rows)
  return (
    <>
      <section className="flex flex-col gap-2">
        <h4 className="font-medium text-muted-foreground text-sm">🌿 Ramas del flujo</h4>
        {rows.length === 0 && (
          <p className="text-muted-foreground text-sm">Sin ramas definidas. Agrega al menos dos.</p>
        )}
        <ul className="flex flex-col gap-2">
          {rows.map(({ etiqueta, nodo_destino_id }, at) => (
            <RowCard
              key={keys[at]}
              title={`Rama ${at + 1}`}
              removeText="Eliminar rama"
              onRemove={() => remove(at)}
              className={COLORS[at % COLORS.length]}
            >
              <Field label="Etiqueta">
                <Input
                  value={etiqueta ?? ''}
                  placeholder="Ej: Soporte, Ventas, Reclamos..."
                  onChange={event => change(at, { etiqueta: event.target.value })}
                />
              </Field>
              <TargetChoice
                label="→ Ir a nodo"
                value={nodo_destino_id}
                onChange={target => change(at, { nodo_destino_id: target })}
              />
            </RowCard>
          ))}
        </ul>
        <AddButton onClick={() => add({ etiqueta: '', nodo_destino_id: null })}>➕ Agregar rama</AddButton>
      </section>
      {rows.length > 0 && (
        <Preview>
          <p>🔱 Nodo</p>
          {rows.map(({ etiqueta, nodo_destino_id }, at) => (
            <Line key={at}>{`→ ${etiqueta || `Rama ${at + 1}`} (${targetWords(nodo_destino_id)})`}</Line>
          ))}
        </Preview>
      )}
    </>
  )
}

registerConfigurator('bifurcacion', BifurcacionConfig)
