/*
 * Edits a branch on the value of one variable: a list of cases, each leading to a node, and a
 * default for when none matches. Cases reads the list through useRows and hands its change, remove
 * and move functions to the cards, which call them with their own position. An edit therefore goes
 * back into the config and comes out again as new rows, for the cards and the text preview alike.
 * Long lists are mounted in batches, while the preview and the row count use the whole list.
 */
import { memo, useEffect, useState } from 'react'
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TargetChoice, TargetKey, TextKey, targetWords } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input } from '@/ui/Field'

/**
 * A null nodo_destino_id means no target chosen yet. The cards still guard valor and etiqueta with
 * an empty string, so a stored case that lacks one of them keeps its input controlled.
 */
type Case = { valor: string; etiqueta: string; nodo_destino_id: number | null }

export default function SwitchCaseConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="⚙️ Configuración Switch/Case"
      help={{
        title: '🔀 Nodo Switch/Case',
        text: 'Evalúa una variable y dirige el flujo según su valor. Funciona como un menú de múltiples caminos.',
        lines: [
          ['Variable:', 'Nombre sin llaves'],
          ['Cases:', 'Valores posibles que puede tener'],
          ['Default:', 'Camino cuando ningún case coincide'],
        ],
        notes: ['Ideal para menús con opciones numéricas o respuestas de botones.'],
      }}
    >
      <TextKey
        name="variable"
        label="📌 Variable a evaluar"
        mono
        placeholder="seleccion_usuario"
        hint="Nombre de la variable cuyo valor se compara contra los cases."
      />
      <Cases />
    </Panel>
  )
}

/** Some menus have fifty cases. They come by tens, the first of them at once, so that nothing holds up the page. */
const AT_ONCE = 10

/**
 * Gives how many rows to mount so far. With 35 cases it returns 10, 20, 30 and then 40, where it
 * stops; passing the length is harmless to slice. It does not shrink while mounted, so removing
 * cases does not start the build-up again.
 */
function useGrowing(whole: number): number {
  const [shown, setShown] = useState(AT_ONCE)
  useEffect(() => {
    if (shown >= whole) return
    // A timer with no delay lets the browser paint and answer input between batches. Setting the
    // state directly in the effect would chain the renders with less room for either.
    const timer = setTimeout(() => setShown(shown + AT_ONCE))
    // Cancels the pending step when the length changes or the panel closes, so two timers do not
    // run side by side.
    return () => clearTimeout(timer)
  }, [shown, whole])
  return shown
}

function Cases() {
  const { config, set } = usePanel()
  const { rows, add, change, remove, move } = useRows<Case>('cases')
  // Cases carry no id of their own. One key per row is worked out from the full list, and the
  // cards and the preview lines both index into it by position.
  const keys = useLineKeys(rows)
  // isLast below is measured against rows.length and not against this number. Otherwise the tenth
  // card of 35 would pass for the last one while the rest are still to come.
  const shown = useGrowing(rows.length)
  return (
    <>
      <CheckboxField
        label="Comparación sensible a mayúsculas/minúsculas"
        checked={Boolean(config.case_sensitive)}
        onCheckedChange={checked => set('case_sensitive', checked)}
      />
      <section className="flex flex-col gap-2">
        <h4 className="font-medium text-muted-foreground text-sm">📋 Cases (opciones)</h4>
        {rows.length === 0 && (
          <p className="text-muted-foreground text-sm">Sin cases definidos. Agrega al menos uno.</p>
        )}
        <ul className="flex flex-col gap-2">
          {rows.slice(0, shown).map((row, at) => (
            <CaseCard key={keys[at]} {...{ row, at, change, remove, move }} isLast={at === rows.length - 1} />
          ))}
        </ul>
        <AddButton onClick={() => add({ valor: '', etiqueta: '', nodo_destino_id: null })}>
          ➕ Agregar case
        </AddButton>
      </section>
      <TargetKey name="nodo_default" label="🔄 Caso por defecto (ningún match)" />
      <Preview>
        <div className="flex flex-col gap-0.5 break-words font-mono text-xs">
          <p>SWITCH {textOf(config.variable) || '???'}</p>
          {rows.map(({ valor, etiqueta, nodo_destino_id }, at) => (
            <p key={keys[at]} className="pl-4">
              CASE "{valor || '???'}"{etiqueta && ` (${etiqueta})`} → {targetWords(nodo_destino_id)}
            </p>
          ))}
          <p className="pl-4">DEFAULT → {targetWords(config.nodo_default)}</p>
        </div>
      </Preview>
    </>
  )
}

/**
 * The functions take a position, so a card passes its own at. isLast comes as a boolean instead of
 * the list length: adding a case then changes that prop for the former last card alone, and memo
 * can skip the others as long as their rows and the functions keep their identity.
 */
type CaseCardProps = Pick<ReturnType<typeof useRows<Case>>, 'change' | 'remove' | 'move'> & {
  row: Case
  at: number
  isLast: boolean
}

/** Typing in one case leaves the others alone. */
const CaseCard = memo(function CaseCard({ row, at, isLast, change, remove, move }: CaseCardProps) {
  const { valor, etiqueta, nodo_destino_id } = row
  return (
    <RowCard
      title={`Case ${at + 1}`}
      removeText="Eliminar case"
      onRemove={() => remove(at)}
      onMove={by => move(at, by)}
      isFirst={at === 0}
      isLast={isLast}
    >
      <div className="grid grid-cols-2 gap-3">
        <Field label="Valor">
          <Input
            value={valor ?? ''}
            placeholder="1, sí, opcion_a..."
            onChange={event => change(at, { valor: event.target.value })}
          />
        </Field>
        <Field label="Etiqueta (descripción)">
          <Input
            value={etiqueta ?? ''}
            placeholder="Consulta, Reclamo..."
            onChange={event => change(at, { etiqueta: event.target.value })}
          />
        </Field>
      </div>
      <TargetChoice
        label="→ Ir a nodo"
        value={nodo_destino_id}
        onChange={target => change(at, { nodo_destino_id: target })}
      />
    </RowCard>
  )
})

registerConfigurator('switch_case', SwitchCaseConfig)
