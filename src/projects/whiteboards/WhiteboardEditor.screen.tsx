/*
 * Frames one whiteboard: a header with its state and the actions for those who manage it, and
 * below it the drawing area, loaded apart. Changes to the record go out as small PUTs to one
 * address, from the header's buttons as well as from the invitation dialog. News of the record
 * comes over the company's channel and leads to a reload; strokes don't pass through here, as the
 * drawing area sends and fetches them itself.
 */
import { Head } from '@inertiajs/react'
import { ArchiveRestore, Brush, LayoutTemplate, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { fullName } from '@/lib/people'
import { useChannel } from '@/lib/useChannel'
import { useTenantId } from '@/lib/useTenantId'
import type { Person } from '@/projects/model/projects'
import type { WhiteboardDrawing, WhiteboardRecord } from '@/projects/model/whiteboards'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useGatheredReload } from '@/shell/realtime/gatheredReload'
import { Badge } from '@/ui/Badge'
import { Field } from '@/ui/Field'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

/**
 * Fetched by a dynamic import, because the module brings the whole drawing kit and its styles with
 * it. The header can be drawn meanwhile, with the loading sign in the board's place.
 */
const DrawingBoard = onDemand(
  () => import('@/projects/whiteboards/DrawingBoard').then(file => file.DrawingBoard),
  () => <Loading />,
)

type WhiteboardEditorProps = {
  pizarron: WhiteboardRecord
  invitados_ids: number[]
  /** Those who can be invited. */
  usuarios: Person[]
  /**
   * Part of the board's key. When a reload turns it from true to false, "5 true" becomes "5 false"
   * and the board is mounted anew; a mounted one decides just once, on opening, whether to take up
   * unsent strokes.
   */
  canDraw: boolean
  /**
   * Governs the header's actions alone. Somebody may draw without managing, and then sees no
   * buttons.
   */
  canManage: boolean
  /**
   * The board reads it once, when it is mounted. A later reload with the same key doesn't replace
   * what is on the canvas.
   */
  dibujo: Pick<WhiteboardDrawing, 'elementos' | 'archivos'>
  miniaturaVieja?: boolean
}

export default function WhiteboardEditor(props: WhiteboardEditorProps) {
  const { pizarron, canDraw, canManage, dibujo, miniaturaVieja = false } = props
  const { id, nombre, estado, es_plantilla } = pizarron
  const [isInviting, setInviting] = useState(false)
  const empresa = useTenantId()
  const reload = useGatheredReload()
  // Filed away, deleted, or closed to this person: the pen stops.
  useChannel<{ '.pizarron.cambiado': { id?: number } }>('private', empresa ? `empresa.${empresa}` : null, {
    '.pizarron.cambiado': changed => {
      // The channel is the whole company's, so changes to other boards arrive as well: on board 5,
      // an event with id 8 or with none is passed over.
      if (changed.id === id) reload()
    },
  })
  const { busy, run } = useBusy()
  // Sends just the values given, such as `estado` alone, so that one button doesn't overwrite what
  // another changes. Both buttons that use it are disabled while `busy` holds.
  const change = (values: Record<string, string | boolean>) =>
    void run(() =>
      write('PUT', route('proyectos.pizarron.update', id), values, {
        queuedAs: { title: `Pizarrón ${nombre}` },
      }),
    )
  const actions: PageHeaderAction[] = [
    ...(estado === 'archivado'
      ? [
          {
            label: 'Restaurar',
            icon: <ArchiveRestore />,
            disabled: busy,
            onClick: () => change({ estado: 'activo' }),
          },
        ]
      : []),
    {
      label: es_plantilla ? 'Quitar de plantillas' : 'Usar como plantilla',
      icon: <LayoutTemplate />,
      variant: 'outline',
      disabled: busy,
      // The opposite of what the page shows now, as the label does: a board that isn't a template
      // sends true.
      onClick: () => change({ es_plantilla: !es_plantilla }),
    },
    { label: 'Invitar', icon: <UserPlus />, variant: 'outline', onClick: () => setInviting(true) },
  ]
  return (
    <>
      <Head title={nombre} />
      <HeaderBar>
        <div className="min-w-0 flex-1">
          <PageHeader
            title={nombre}
            subtitle={pizarron.proyecto?.codigo}
            icon={<Brush />}
            backHref={route('proyectos.pizarron.index')}
            badge={
              estado === 'archivado' ? (
                <Badge tone="warning">Archivado</Badge>
              ) : (
                es_plantilla && <Badge tone="info">Plantilla</Badge>
              )
            }
            actions={canManage ? actions : []}
          />
        </div>
      </HeaderBar>
      <FullHeight>
        <DrawingBoard
          key={`${id} ${canDraw}`}
          board={id}
          drawing={dibujo}
          canDraw={canDraw}
          isPreviewOld={miniaturaVieja}
        />
      </FullHeight>
      {isInviting && <InviteDialog {...props} onClose={() => setInviting(false)} />}
    </>
  )
}

/**
 * Takes the editor's props whole, as they are spread into it; the dialog picks out what it needs.
 */
type InviteDialogProps = WhiteboardEditorProps & { onClose: () => void }

/**
 * Mounted just while `isInviting` holds, which is why `open` is fixed. Closing it removes it
 * together with its form.
 */
function InviteDialog({ pizarron, invitados_ids, usuarios, onClose }: InviteDialogProps) {
  // The field holds numbers, but the picker works with strings: 12 goes in as "12" and is turned
  // back by Number on each change. The list is the full set of guests, so taking somebody out of
  // it is how an invitation is withdrawn.
  const form = useWriteForm({ invitados_ids }, { of: `invitar ${pizarron.id}`, isEdit: true })
  const save = async () => {
    const outcome = await form.send('PUT', route('proyectos.pizarron.update', pizarron.id), {
      queuedAs: { title: `Invitados de ${pizarron.nombre}` },
    })
    // Otherwise the dialog stays, with the choice in place and the complaint beside the field.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Invitar al pizarrón"
      description="Pueden abrirlo y dibujar en él. Reciben un aviso con el enlace."
      submitText="Guardar"
      busy={form.busy}
      onSubmit={() => void save()}
    >
      <Field label="Personas" error={form.errors.invitados_ids}>
        <MultiSelectSearch
          maxDisplay={8}
          placeholder="Elegir personas"
          options={usuarios.map(person => ({ value: String(person.id), label: fullName(person) }))}
          value={form.fields.invitados_ids.map(String)}
          onValueChange={ids => form.change({ invitados_ids: ids.map(Number) })}
        />
      </Field>
    </FormDialog>
  )
}
