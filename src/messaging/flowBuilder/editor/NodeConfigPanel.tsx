/*
 * Edits one step of a flow. What is shown comes from `presentCopy`, which joins the given `nodo`
 * with the copy kept in `workingCopies` under its id; typing changes that copy, and the caller
 * receives the result through `onSave`. The type decides between a registered configurator and
 * `JsonEditor`, and both write through `setConfig`. A variable travels from `VariablesModal` to
 * `choose`, then either straight to `insert` or first through `RecordPickerDialog`.
 */
import { Check, X } from 'lucide-react'
import { useRef, useState } from 'react'
import '@/messaging/flowBuilder/panels/allPanels'
import { JsonEditor } from '@/messaging/flowBuilder/editor/JsonEditor'
import { RecordPickerDialog } from '@/messaging/flowBuilder/editor/RecordPickerDialog'
import { TypeSelect } from '@/messaging/flowBuilder/editor/TypeSelect'
import { VariablesModal } from '@/messaging/flowBuilder/editor/VariablesModal'
import {
  isHalfWritten,
  isUnsaved,
  presentCopy,
  type WorkingCopy,
  workingCopies,
} from '@/messaging/flowBuilder/editor/workingCopy'
import {
  type FlowLists,
  getConfigurator,
  type InsertHandler,
  type OfferedNode,
  type SetConfig,
} from '@/messaging/flowBuilder/nodeRegistry'
import { textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { VariablesHelp } from '@/messaging/flowBuilder/panels/parts/VariablesHelp'
import { CATEGORIAS_NODO, TIPOS_NODO } from '@/messaging/model/flowCatalogue'
import {
  type FlowNode,
  type FlowVariable,
  RECORD_BOUND_CATEGORIES,
  type VariableCatalogue,
} from '@/messaging/model/flows'
import { useKeptInput } from '@/offline/typed/keptInput'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type NodeConfigPanelProps = FlowLists & {
  /**
   * The step as the caller has it. `isUnsaved` compares the kept copy with it, and it supplies the
   * fields that are not edited here.
   */
  nodo: FlowNode
  /**
   * Receives `nodo` with its name, type and configuration replaced; its other fields, the id among
   * them, pass through unchanged.
   */
  onSave: (nodo: FlowNode) => void
  onCancel: () => void
  /** Something is being stored. */
  procesando: boolean
  /** A colleague has deleted the step. */
  isGone?: boolean
  /** It lies over the page. */
  isDialog?: boolean
  nodosDisponibles?: OfferedNode[]
}

/** First of all, what the flow itself has asked for. */
function ownVariables(written: Record<string, string> = {}): VariableCatalogue {
  // An entry `{ correo: 'Pedir correo' }` becomes the variable `{{correo}}` with the description
  // `Lo guarda «Pedir correo»`.
  const variables = Object.entries(written).map(([name, step]) => ({
    variable_facebook: `{{${name}}}`,
    descripcion: `Lo guarda «${step}»`,
  }))
  // Without variables there is no `flujo` key at all, so the dialog shows no empty section for it.
  return variables.length ? { flujo: { titulo: 'De este flujo', variables } } : {}
}

/** A variable that waits for the record behind it. */
type Pick = { name: string; tipo: string; categoria: string }

/**
 * Where one step is edited: its name, its type, and what the panel of its type asks for. What is typed stays on the
 * device until it is saved or given up. Mount it with the step's id as its `key`.
 */
export function NodeConfigPanel(props: NodeConfigPanelProps) {
  const { nodo, onSave, onCancel, procesando, isGone, isDialog, nodosDisponibles = [], ...lists } = props
  const key = String(nodo.id)
  const kept = useKeptInput(workingCopies, key)
  const copy = presentCopy(nodo, kept, nodosDisponibles)
  const { nombre, tipo, configuracion } = copy
  const [showsVariables, setShowsVariables] = useState(false)
  // While set, the record picker is mounted. The variable's text is inserted when a record is
  // confirmed, and closing the picker without one leaves the configuration as it was.
  const [picked, setPicked] = useState<Pick | null>(null)
  // The configurator on display may register its own way to place a variable, for instance into
  // the field last used. A ref holds it because nothing drawn depends on it.
  const insertHandler = useRef<InsertHandler | null>(null)
  // The question is tied to the dialog form: where the panel is not a dialog, the condition is
  // false however much is unsaved.
  useLeaveQuestion(
    Boolean(isDialog) && isUnsaved(nodo, kept),
    'Los cambios de este nodo aún no están en el flujo.',
    { isDialog },
  )

  // Own variables are spread first and so are listed first; a `flujo` key in
  // `variablesPorCategoria` would replace them.
  const catalogue = { ...ownVariables(lists.variablesDisponibles), ...lists.variablesPorCategoria }

  // Reads the store at the time of the call instead of using `copy` from the last render. Handlers
  // that change the configuration twice in a row would otherwise build the second change on the
  // old state and lose the first.
  const present = () => presentCopy(nodo, workingCopies.read(key), nodosDisponibles)
  const change = (changes: Partial<WorkingCopy>) => workingCopies.change(key, { ...present(), ...changes })
  // Like a React state setter, it takes a configuration or a function of the present one. The
  // result replaces the whole configuration, so a caller that changes one field must spread the
  // others.
  const setConfig: SetConfig = next =>
    change({ configuracion: typeof next === 'function' ? next(present().configuracion) : next })

  const insert = (name: string) => {
    const text = `{{${name}}}`
    // Without a registered handler the text goes to the end of `texto`: 'Hola ' and the name
    // `nombre` give 'Hola {{nombre}}'.
    if (insertHandler.current) insertHandler.current(text, present().configuracion, setConfig)
    else setConfig(now => ({ ...now, texto: textOf(now.texto) + text }))
  }
  const choose = (category: string, { variable_facebook }: FlowVariable) => {
    // `insert` puts the braces on again, so they come off here: `{{nombre}}` becomes `nombre`.
    const name = variable_facebook.replaceAll('{{', '').replaceAll('}}', '')
    // The category is a key of this same `catalogue`, handed back by `VariablesModal`, which is
    // why the lookup can be asserted.
    const { titulo, requiere_seleccion } = catalogue[category]!
    const kind = RECORD_BOUND_CATEGORIES[category]
    setShowsVariables(false)
    // Both conditions must hold: the category asks for a selection and has a kind of record to
    // pick from. Otherwise the variable is inserted at once.
    if (requiere_seleccion === true && kind) setPicked({ name, tipo: kind, categoria: titulo })
    else insert(name)
  }

  // A type without a configurator gets the JSON editor instead.
  const Configurator = getConfigurator(tipo)
  const entry = TIPOS_NODO[tipo]
  // Turns off both saving and the insert button. `JsonEditor` passes no configuration for text
  // that is not an object, so `configuracion` still holds the last whole one, and saving would
  // store that instead of what is on the screen.
  const isHalf = isHalfWritten(copy)
  return (
    <div className="flex flex-col gap-4">
      {isGone ? (
        <Alert tone="warning">Otra persona eliminó este nodo. Si guardas, se crea de nuevo.</Alert>
      ) : (
        copy.isDisputed && (
          <Alert tone="warning">
            Otra persona cambió este nodo mientras lo editabas. Si guardas, queda lo tuyo.
          </Alert>
        )
      )}
      <Field label="📛 Nombre del Nodo">
        <Input
          value={nombre}
          maxLength={255}
          placeholder="ej: Bienvenida"
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="🎯 Tipo de Nodo">
        <TypeSelect
          value={tipo}
          categories={CATEGORIAS_NODO}
          onChange={tipo => change({ tipo, configuracion: {}, json: undefined })}
        />
      </Field>
      <section className="flex flex-col gap-4 border-border border-t pt-4">
        <h3 className="font-semibold">⚙️ Configuración</h3>
        {Configurator ? (
          <Configurator
            key={tipo}
            {...lists}
            config={configuracion}
            onChange={setConfig}
            nodosDisponibles={nodosDisponibles}
            setMostrarModalVariables={setShowsVariables}
            registerInsertHandler={handler => {
              insertHandler.current = handler
            }}
          />
        ) : (
          <>
            <Alert tone="warning">
              <strong>{entry ? `${entry.emoji} ${entry.label}` : tipo} — Configurador pendiente</strong>
              <p>
                Este tipo de nodo aún no tiene un configurador visual. Puedes editar el JSON directamente.
              </p>
            </Alert>
            <JsonEditor
              config={configuracion}
              typed={copy.json}
              onChange={(json, config) => change({ json, ...(config && { configuracion: config }) })}
            />
            <div className="flex flex-wrap items-center gap-1 text-sm">
              Variables disponibles:
              <VariablesHelp />
              <Button
                size="small"
                variant="outline"
                disabled={isHalf}
                onClick={() => setShowsVariables(true)}
              >
                + Insertar Variable
              </Button>
            </div>
          </>
        )}
      </section>
      <div className="sticky bottom-0 z-10 -mx-4 grid grid-cols-2 gap-2 border-border border-t bg-card px-4 py-3 max-[64rem]:-bottom-2 max-[64rem]:pb-5">
        <Button
          disabled={procesando || isHalf}
          onClick={() => onSave({ ...nodo, nombre, tipo, configuracion })}
        >
          <Check /> Guardar
        </Button>
        <Button variant="outline" disabled={procesando} onClick={onCancel}>
          <X /> Cancelar
        </Button>
      </div>
      <VariablesModal
        open={showsVariables}
        onClose={() => setShowsVariables(false)}
        catalogue={catalogue}
        onChoose={choose}
      />
      {picked && (
        <RecordPickerDialog
          isOpen
          onClose={() => setPicked(null)}
          tipo={picked.tipo}
          categoria={picked.categoria}
          onSelect={record => {
            // Two changes in a row: the second starts from the result of the first because
            // `setConfig` reads the store again. Records are kept by kind, so with `{ contacto: A
            // }` present, picking B for `empresa` gives both, while another `contacto` replaces A.
            insert(picked.name)
            setConfig(now => ({
              ...now,
              registros_seleccionados: {
                ...(now.registros_seleccionados as object | undefined),
                [picked.tipo]: record,
              },
            }))
          }}
        />
      )}
    </div>
  )
}
