/*
 * Draws one flow on a canvas and shows, beside it or in a sheet on narrow screens, the trigger
 * settings, the details of the chosen step or its form. The chosen id and the editing flag decide
 * which of the three appears. Every click on a step passes through choose, which may hold it back
 * for a running save, unsaved changes or an upload. Edits live in working copies outside this
 * component, and a copy is discarded only once it was stored, given up or its step removed.
 */
import { Head } from '@inertiajs/react'
import { Pencil, Plus, Power, Settings, Trash2, Zap } from 'lucide-react'
import { useRef, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useTenantId } from '@/lib/useTenantId'
import { useBackStep } from '@/lib/wayBack'
import { AgentConfigCard } from '@/messaging/flowBuilder/editor/AgentConfigCard'
import { ConnectionDialog } from '@/messaging/flowBuilder/editor/ConnectionDialog'
import { type CanvasHandle, FlowCanvas } from '@/messaging/flowBuilder/editor/FlowCanvas'
import { freePlace } from '@/messaging/flowBuilder/editor/freePlace'
import { NewNodeDialog } from '@/messaging/flowBuilder/editor/NewNodeDialog'
import { NodeConfigPanel } from '@/messaging/flowBuilder/editor/NodeConfigPanel'
import { NodeSummary } from '@/messaging/flowBuilder/editor/NodeSummary'
import { useFlowNodes } from '@/messaging/flowBuilder/editor/useFlowNodes'
import { discardCopy, isUnsaved, workingCopies } from '@/messaging/flowBuilder/editor/workingCopy'
import { EditFlujoDialog } from '@/messaging/flowBuilder/list/FlujoDialog'
import type { FlowLists } from '@/messaging/flowBuilder/nodeRegistry'
import { isUploading } from '@/messaging/flowBuilder/panels/parts/uploads'
import TriggerZone from '@/messaging/flowBuilder/triggers/TriggerZone'
import { lookOfType } from '@/messaging/model/flowCatalogue'
import { type FlowNode, type FlowRecord, START } from '@/messaging/model/flows'
import { variablesOf } from '@/messaging/model/flowVariables'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { useKeptInput } from '@/offline/typed/keptInput'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { Sheet } from '@/ui/Sheet'

type FlowEditorProps = FlowLists & { flujo: FlowRecord; nodos: FlowNode[]; modulos: string[] }

/**
 * Resolves to the answer, and callers go on only if it is a yes. The default text speaks of a
 * changed step; the upload case brings its own.
 */
const askToDiscard = (description = 'Lo que cambiaste en este nodo no está guardado.') =>
  ask({
    title: '¿Descartar los cambios?',
    description,
    confirmText: 'Descartar',
    cancelText: 'Seguir editando',
    variant: 'destructive',
  })

/** Where a bot is drawn: its steps as a graph, and beside it whatever is chosen there. */
export default function FlowEditor({ flujo: sent, nodos, modulos, ...lists }: FlowEditorProps) {
  useNeverWaits()
  // The flow is held together with the prop it came from. A new prop object replaces whatever was
  // set locally, while setFlujo leaves the marker alone, so a saved change stays visible until the
  // page delivers its next props.
  const [{ of, flujo }, setHeld] = useState({ of: sent, flujo: sent })
  if (of !== sent) setHeld({ of: sent, flujo: sent })
  const setFlujo = (flujo: FlowRecord) => setHeld(now => ({ ...now, flujo }))
  useTenantEntityRealtime('WhatsappFlujo', useTenantId())
  const flow = useFlowNodes(sent.id, nodos)
  const { nodes } = flow
  // Only the id is kept, and the step is looked up at each render, so the side shows the current
  // node after a move, a save or a colleague's change.
  const [chosenId, setChosenId] = useState<number | null>(null)
  const [isEditing, setEditing] = useState(false)
  const canvas = useRef<CanvasHandle>(null)
  // A ref, since choose has to see a running save at once, even from a closure made before the
  // save began.
  const isSaving = useRef(false)
  /** Clicked meanwhile. */
  const next = useRef<number | null>(undefined)
  // Both ends are kept as ids. The dialog looks them up when it renders, so it works on the steps
  // as they are by then.
  const [connection, setConnection] = useState<{ source: number; target: number } | null>(null)
  const [dialog, setDialog] = useState<'node' | 'flow' | 'trigger' | null>(null)
  const { busy, run } = useBusy<unknown>()
  const hasRoom = useMediaQuery('(width >= 64rem)')
  // The two widths leave a middle range: at 50rem the side is already a sheet, but adding a step
  // is still a header action. Below 48rem that action moves to the bar at the foot.
  const isPhone = useMediaQuery('(width < 48rem)')
  // Null and undefined match no step, so callers can pass an empty choice without checking it
  // first.
  const find = (id: number | null | undefined) => nodes.find(node => node.id === id)
  const chosen = find(chosenId)
  /** The chosen step as it was last: a colleague may delete it under the hands of whoever edits it. */
  const [last, setLast] = useState(chosen)
  // Set during render, so the last known step is up to date before anything is drawn. The
  // comparison ends the repetition once both are the same object.
  if (chosen && chosen !== last) setLast(chosen)
  // A deleted step stays on show only while its form is open, so that what was typed is not lost
  // with it. The id check keeps an earlier step from standing in for the chosen one. Without an
  // open form the side falls back to the trigger.
  const gone = !chosen && isEditing && last?.id === chosenId ? last : undefined
  const shown = chosen ?? gone

  // A step opens with its details, never straight in the form, even if the one before it was being
  // edited.
  const open = (id: number | null) => {
    setChosenId(id)
    setEditing(false)
  }
  // The order matters: a click on the same step changes nothing, a click during a save is put off
  // without a question, and only then is the user asked about changes or an upload. A refusal
  // leaves both the choice and the form as they were.
  const choose = async (id: number | null) => {
    if (id === chosenId) return
    if (isSaving.current) {
      // Null is a real choice here, the empty canvas, so only undefined can mean that nothing was
      // clicked. A later click replaces an earlier one.
      next.current = id
      return
    }
    if (shown && isEditing && isUnsaved(shown)) {
      if (!(await askToDiscard())) return
      // Discarded before the other step opens; otherwise the copy would remain and this step would
      // still be marked as begun.
      discardCopy(shown.id)
    }
    // An upload ends with its panel.
    else if (isUploading() && !(await askToDiscard('Un archivo aún se está subiendo.'))) return
    open(id)
  }
  // Stores the form and leaves it only if nothing was typed during the request. On failure no id
  // comes back, so the copy and the form stay for another attempt.
  const save = (node: FlowNode) =>
    run(async () => {
      const key = String(node.id)
      // Taken before the request, to be compared by identity afterwards: a different object means
      // that somebody typed on.
      const sentCopy = workingCopies.read(key)
      isSaving.current = true
      const stored = find(node.id)
      // A step that is still there keeps its id. One that was deleted meanwhile is created again
      // and comes back under the id of the new node, which is the one to open.
      const storedId = stored
        ? (await flow.save(node, stored)) && node.id
        : (await flow.createAgain(node))?.id
      isSaving.current = false
      const copy = workingCopies.read(key)
      if (storedId && copy === sentCopy) {
        discardCopy(node.id)
        // With step 5 being saved, a click on step 8 opens 8 now, a click on the empty canvas
        // gives null and shows the trigger, and no click at all returns to the details of 5.
        open(next.current === undefined ? storedId : next.current)
      }
      // Whoever typed on meanwhile has edited what is stored by now.
      else if (storedId && copy) workingCopies.change(key, { ...copy, base: node })
      next.current = undefined
    })
  // On a narrow screen the sheet follows from the state instead of having a flag of its own: it is
  // open as long as a step is shown or the trigger was asked for.
  const isInSheet = !hasRoom && (shown !== undefined || dialog === 'trigger')
  // Closing counts as choosing nothing, so unsaved changes raise the same question. If the user
  // prefers to go on editing, the step stays shown and with it the sheet.
  const closeSheet = () => {
    setDialog(null)
    void choose(null)
  }
  useBackStep(isInSheet, closeSheet)
  const remove = async (id: number) => {
    // The canvas also calls this for its delete keys, where no disabled button holds it back, so a
    // running request and the start step are refused here.
    if (busy || find(id)?.tipo === START) return
    const isSure = await ask({
      title: '¿Eliminar nodo?',
      description: 'Esta acción eliminará el nodo y todas sus conexiones.',
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isSure) return
    await run(async () => {
      // The copy and the choice go only after the removal succeeded; until then the step and its
      // unsaved changes stay.
      if (!(await flow.remove(id))) return
      discardCopy(id)
      // The choice may have changed while the request ran, so it is cleared only if it is still
      // this step. It is set directly, past choose, because there is nothing left to ask about.
      setChosenId(now => (now === id ? null : now))
    })
  }
  // Creates the step at a place worked out from the existing ones and brings it into view. The
  // dialog learns from the boolean whether it worked.
  const create = async (values: Pick<FlowNode, 'tipo' | 'nombre'>, filling: string) => {
    const node = (await run(() => flow.create({ ...values, ...freePlace(nodes) }, filling))) as
      | FlowNode
      | undefined
    if (node) canvas.current?.show(node)
    // An open form is left alone: the new step appears on the canvas, but opening it would skip
    // the question about unsaved changes.
    if (node && !isEditing) open(node.id)
    return node !== undefined
  }
  // Sends the opposite of the current state and takes over the record that the server returns.
  // Nothing is switched in advance, so after a failure the badge still shows the old state.
  const switchOver = () =>
    run(async () => {
      const activo = !flujo.activo
      const url = route('whatsapp.flujos.update', flujo.id)
      const outcome = await writeJson<{ flujo: FlowRecord }>(
        'PUT',
        url,
        { activo },
        {
          // The badge beside the title says that it worked; a notice would lie over it.
          failed: activo ? 'No se pudo activar el flujo' : 'No se pudo detener el flujo',
        },
      )
      if (outcome.kind === 'recorded') setFlujo(outcome.data.flujo)
    })

  const trigger = (
    <div className="flex flex-col gap-4">
      <TriggerZone flujo={flujo} tags={lists.tags} onSaved={setFlujo} />
      {flujo.modo !== 'manual' && <AgentConfigCard flujo={flujo} />}
    </div>
  )
  // No step means the trigger, a step means its details, and editing means its form. The form is
  // keyed by the step's id, so another step starts with fresh state. The step itself is left out
  // of the targets and variables offered to it.
  const side = !shown ? (
    trigger
  ) : isEditing ? (
    <NodeConfigPanel
      key={shown.id}
      {...lists}
      nodo={shown}
      isGone={gone !== undefined}
      isDialog={!hasRoom}
      nodosDisponibles={nodes.filter(({ id }) => id !== shown.id)}
      variablesDisponibles={writtenBy(nodes.filter(({ id }) => id !== shown.id))}
      procesando={busy}
      onSave={node => void save(node)}
      onCancel={() => {
        // Leaving the form also lets go of a step that was deleted meanwhile, since that one is
        // shown only while editing; the side then returns to the trigger.
        discardCopy(shown.id)
        setEditing(false)
      }}
    />
  ) : (
    <NodeDetails
      node={shown}
      others={nodes.filter(({ id, tipo }) => id !== shown.id && tipo !== START)}
      busy={busy}
      onConnect={target => setConnection({ source: shown.id, target })}
      onEdit={() => setEditing(true)}
      onRemove={() => void remove(shown.id)}
    />
  )
  // If either step disappears while the question is open, its lookup gives undefined and the
  // dialog is no longer drawn.
  const [from, to] = [find(connection?.source), find(connection?.target)]
  return (
    <>
      <Head title={flujo.nombre} />
      <HeaderBar>
        <PageHeader
          className="flex-1"
          title={flujo.nombre}
          badge={
            <Badge tone={flujo.activo ? 'success' : 'neutral'}>{flujo.activo ? 'Activo' : 'Inactivo'}</Badge>
          }
          backHref={route('whatsapp.flujos.index')}
          actions={[
            ...(hasRoom
              ? []
              : [
                  {
                    label: 'Disparador',
                    icon: <Zap />,
                    variant: 'outline' as const,
                    onClick: () => setDialog('trigger'),
                  },
                ]),
            {
              label: 'Editar flujo',
              icon: <Settings />,
              variant: 'outline',
              onClick: () => setDialog('flow'),
            },
            {
              label: flujo.activo ? 'Desactivar' : 'Activar',
              icon: <Power />,
              variant: 'outline',
              disabled: busy,
              onClick: () => void switchOver(),
            },
            ...(isPhone ? [] : [{ label: 'Agregar nodo', icon: <Plus />, onClick: () => setDialog('node') }]),
          ]}
        />
      </HeaderBar>
      <FullHeight>
        <div className="min-h-0 min-w-0 flex-1">
          <FlowCanvas
            ref={canvas}
            nodes={nodes}
            chosen={chosenId}
            hasRoom={hasRoom}
            onChoose={id => void choose(id)}
            onMove={(id, x, y) => void flow.move(id, x, y)}
            onConnect={(source, target) => setConnection({ source, target })}
            onRemove={id => void remove(id)}
            onUnlink={(id, { exit }) => void flow.link(id, exit, null)}
          />
        </div>
        {hasRoom ? (
          <aside className="w-104 shrink-0 overflow-y-auto border-border border-l bg-card px-4 pt-4">
            {side}
          </aside>
        ) : (
          <Sheet
            open={isInSheet}
            onOpenChange={isOpen => isOpen || closeSheet()}
            title={shown ? shown.nombre : 'Disparador del flujo'}
          >
            {side}
          </Sheet>
        )}
      </FullHeight>
      {/* What floats stands beside it, and covers no step. */}
      {isPhone && (
        <div className="foot-bar">
          <Button className="flex-1" onClick={() => setDialog('node')}>
            <Plus /> Agregar nodo
          </Button>
        </div>
      )}
      <NewNodeDialog
        open={dialog === 'node'}
        onClose={() => setDialog(null)}
        modulos={modulos}
        busy={busy}
        onCreate={create}
      />
      <EditFlujoDialog
        open={dialog === 'flow'}
        onClose={() => setDialog(null)}
        flujo={flujo}
        onSaved={setFlujo}
      />
      {from && to && (
        <ConnectionDialog
          source={from}
          target={to}
          onClose={() => setConnection(null)}
          onChoose={exit => {
            // The dialog closes before the request is sent, so a second press cannot choose
            // another exit for the same line.
            setConnection(null)
            void flow.link(from.id, exit, to.id)
          }}
        />
      )}
    </>
  )
}

/** What steps keep of a conversation, by the names that their authors gave it. */
const writtenBy = (nodes: FlowNode[]) =>
  Object.fromEntries(nodes.flatMap(node => variablesOf(node).map(name => [name, node.nombre])))

type NodeDetailsProps = {
  node: FlowNode
  /** To which it can lead. */
  others: FlowNode[]
  busy: boolean
  onConnect: (target: number) => void
  onEdit: () => void
  onRemove: () => void
}

/**
 * The start step gets only its hint and the list of targets, as it can be neither edited nor
 * removed here. The list's value stays empty: picking an entry calls onConnect at once and selects
 * nothing.
 */
function NodeDetails({ node, others, busy, onConnect, onEdit, onRemove }: NodeDetailsProps) {
  const { emoji, label } = lookOfType(node.tipo)
  // Before a reload, perhaps.
  const isBegun = isUnsaved(node, useKeptInput(workingCopies, String(node.id)))
  // Without a pointer nobody can draw from one dot to another.
  const connect = others.length > 0 && (
    <SearchableSelect
      value=""
      placeholder="Conectar con…"
      options={others.map(({ id, nombre }) => ({ value: String(id), label: `${nombre} (#${id})` }))}
      onValueChange={id => id && onConnect(Number(id))}
    />
  )
  if (node.tipo === START)
    return (
      <div className="flex flex-col gap-4">
        <p className="text-muted-foreground">
          Aquí comienza el flujo. Arrastra desde su punto inferior hasta el primer nodo, o elígelo aquí.
        </p>
        {connect}
      </div>
    )
  // Changes left behind alter only the notice and the word on the button; onEdit is the same in
  // both cases.
  return (
    <div className="flex flex-col gap-4 pb-4">
      <header>
        {/* A sheet has the name above it. */}
        <h2 className="break-words font-semibold text-base max-[64rem]:hidden">{node.nombre}</h2>
        <p className="text-muted-foreground text-sm">
          {emoji} {label} · #{node.id}
        </p>
      </header>
      {isBegun && <Alert>Dejaste cambios sin guardar en este nodo.</Alert>}
      <NodeSummary nodo={node} />
      <div className="grid grid-cols-2 gap-2">
        <Button onClick={onEdit}>
          <Pencil /> {isBegun ? 'Seguir editando' : 'Editar'}
        </Button>
        <Button variant="outline" disabled={busy} onClick={onRemove}>
          <Trash2 /> Eliminar
        </Button>
      </div>
      {connect}
    </div>
  )
}
