/*
 * Edits a service's work order template and saves it. The template lives as one working copy
 * beside the last saved one, with a newly chosen logo file held apart until saving. Tabs for
 * blocks, settings and page all change that copy, and LivePreview draws it, beside the tabs on
 * wide screens or in a tab of its own on narrow ones. Unsaved work is kept as a draft, which can
 * be restored or discarded, and is dropped once a save succeeds.
 */
import { Head } from '@inertiajs/react'
import { Printer, Save } from 'lucide-react'
import { useMemo, useState } from 'react'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import { blockLabel } from '@/fieldservice/workOrders/bloqueDefaults'
import { BloqueItem } from '@/fieldservice/workOrders/designer/BloqueItem'
import { BloqueSelector } from '@/fieldservice/workOrders/designer/BloqueSelector'
import { BrandSettings, PaperSettings } from '@/fieldservice/workOrders/designer/PageSettings'
import { useTemplateSaving } from '@/fieldservice/workOrders/designer/useTemplateSaving'
import {
  added,
  changed,
  copyOf,
  duplicated,
  type WorkingCopy,
} from '@/fieldservice/workOrders/designer/workingCopy'
import { LivePreview } from '@/fieldservice/workOrders/LivePreview'
import { printPage } from '@/fieldservice/workOrders/printPage'
import { BloqueConfigPanel } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import type { OtBlock, OtTemplateRecord } from '@/fieldservice/workOrders/template'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { useTenantId } from '@/lib/useTenantId'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { PageHeader } from '@/shell/PageHeader'
import { draftKey, dropDraft } from '@/shell/visits/keptDraft'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input } from '@/ui/Field'
import { SortableList } from '@/ui/SortableList'
import { TabList } from '@/ui/Tabs'
import { appToast } from '@/ui/toast'

type PlantillaOtEditorProps = {
  servicio: { id: number; nombre: string }
  /**
   * Absent for a new template, which changes the title, the draft's key and whether printing is
   * offered.
   */
  plantilla?: OtTemplateRecord | null
  camposDinamicos?: DynamicFieldRecord[]
  /** The service's newest ticket: what a test print is filled with. */
  ticketEjemplo?: number | null
}

const TABS = [
  { value: 'bloques', label: 'Bloques' },
  { value: 'ajustes', label: 'Ajustes' },
  { value: 'pagina', label: 'Página' },
]
/**
 * Added to the tabs only where the screen is too narrow to show the preview beside them.
 */
const PREVIEW_TAB = { value: 'vista', label: 'Vista previa' }

/** Where the work order of a service is put together from blocks, beside the page that comes of it. */
export default function PlantillaOtEditor(props: PlantillaOtEditorProps) {
  useNeverWaits()
  const { servicio, plantilla, camposDinamicos, ticketEjemplo } = props
  const empresa = useTenantId()
  // Replaced as a whole on each edit and never changed in place: whether there is unsaved work is
  // judged by comparing object identity.
  const [copy, setCopy] = useState(() => copyOf(plantilla))
  // Starts as the very same object as copy, so a freshly opened editor counts as saved.
  const [saved, setSaved] = useState(copy)
  const [logo, setLogo] = useState<File | null>(null)
  const [selectedId, setSelectedId] = useState<string | null>(null)
  const [tab, setTab] = useState('bloques')
  // The same 75rem at which the layout classes give the left column its fixed width, so the two
  // have to change together.
  const hasRoom = useMediaQuery('(width >= 75rem)')
  const localLogo = useObjectUrl(logo)
  const saving = useTemplateSaving(servicio.id, plantilla)
  // Compares references, not contents: typing a letter and deleting it again still counts as
  // unsaved. A chosen logo counts too, as it is not part of the copy.
  const isUnsaved = copy !== saved || logo !== null
  useUnsavedInput(isUnsaved)
  const [typedAt, setTypedAt] = useState<number>()
  // One draft per service and template; a template not yet stored uses 'nueva' in place of its id.
  const place = draftKey('plantilla', servicio.id, plantilla?.id ?? 'nueva')
  // Memoised so that the time is taken when the content changes, not when someone merely switches
  // tabs or selects a block.
  const draft = useMemo(() => ({ copy, saved, logo, typedAt: Date.now() }), [copy, saved, logo])
  // Restores the saved version along with the copy, so that the comparison between them still
  // holds. Setting typedAt is what makes the draft notice appear.
  useKeptDraft(place, draft, isUnsaved, found => {
    setCopy(found.copy)
    setSaved(found.saved)
    setLogo(found.logo)
    setTypedAt(found.typedAt)
  })
  // Goes back to the template from the props. One object is set as both copy and saved; two
  // separate calls to copyOf could give two objects and leave the editor marked as unsaved.
  const discard = () => {
    const stored = copyOf(plantilla)
    setCopy(stored)
    setSaved(stored)
    setLogo(null)
    setTypedAt(undefined)
    dropDraft(place)
  }

  const { bloques, papel, branding } = copy
  // Looked up afresh on each render, so the settings panel gets the block's current version. If
  // the id is no longer among the blocks, the result is undefined and the empty state shows
  // instead.
  const selected = bloques.find(({ id }) => id === selectedId)
  // Merges top-level keys only. A change to one paper or branding setting must therefore bring the
  // rest of that object along, as the callers do by spreading it first.
  const change = (changes: Partial<WorkingCopy>) => setCopy(now => ({ ...now, ...changes }))
  // Takes the new list together with the id to select, as added and duplicated return them. The
  // tab stays on the blocks, unlike selecting a block by hand.
  const insert = ({ bloques, id }: { bloques: OtBlock[]; id: string }) => {
    change({ bloques })
    setSelectedId(id)
  }
  const save = async () => {
    // A name of nothing but spaces is refused as well. The tab changes first because the name
    // input is drawn only among the blocks.
    if (!copy.nombre.trim()) {
      setTab('bloques')
      return appToast.error('Falta el nombre de la plantilla')
    }
    const stored = await saving.save(copy, saved, logo)
    // Nothing below runs without a stored result, so the draft and the unsaved state remain as
    // they were.
    if (!stored) return
    dropDraft(place)
    setTypedAt(undefined)
    setSaved(stored)
    // Compares with the file that was sent: if A was sent and B picked while waiting, B stays and
    // is still unsaved.
    setLogo(now => (now === logo ? null : now))
    // Whatever was typed meanwhile stays, and still has to be saved.
    const { logo_path } = stored.branding
    // An untouched copy becomes the stored object itself, which makes it equal to saved. A newer
    // copy keeps its edits and takes over just the stored logo path, so it still differs from
    // saved.
    setCopy(now => (now === copy ? stored : { ...now, branding: { ...now.branding, logo_path } }))
  }

  // Used in two places, of which one is drawn at a time. A logo not yet uploaded is shown through
  // its local object URL in a spread copy of the branding; the working copy, and so what gets
  // saved, does not contain that URL.
  const preview = (
    <LivePreview
      bloques={bloques}
      branding={localLogo ? { ...branding, logo_path: localLogo, _localPreview: true } : branding}
      papel={papel}
      selectedBloqueId={selectedId}
    />
  )
  // Widening the window while the preview tab is open falls back to the blocks, since the preview
  // then stands beside them. The chosen tab itself is kept, so narrowing the window again brings
  // the preview back.
  const shown = hasRoom && tab === PREVIEW_TAB.value ? 'bloques' : tab
  return (
    <>
      <Head title="Orden de trabajo" />
      <HeaderBar>
        <PageHeader
          className="flex-1"
          title={plantilla ? 'Editar orden de trabajo' : 'Nueva orden de trabajo'}
          subtitle={servicio.nombre}
          backHref={route('fieldservice.configuracion.show', { empresa, servicio: servicio.id })}
          actions={[
            ...(plantilla && ticketEjemplo
              ? [
                  {
                    label: 'Imprimir',
                    icon: <Printer />,
                    variant: 'outline' as const,
                    disabled: isUnsaved,
                    title: isUnsaved ? 'Guarda los cambios para imprimirlos' : undefined,
                    // Prints by template id and not from the working copy, which is why the button
                    // is disabled while there are unsaved changes.
                    onClick: () =>
                      printPage(
                        route('fieldservice.coordinador.orden-trabajo', {
                          empresa,
                          ticket: ticketEjemplo,
                          plantilla: plantilla.id,
                        }),
                      ),
                  },
                ]
              : []),
            {
              label: saving.busy ? 'Guardando...' : 'Guardar',
              icon: <Save />,
              disabled: saving.busy,
              onClick: () => void save(),
            },
          ]}
        />
      </HeaderBar>
      <FullHeight>
        <div className="flex min-h-0 min-w-0 flex-1">
          <div className="flex min-h-0 w-full min-w-0 flex-col min-[75rem]:w-100 min-[75rem]:border-border min-[75rem]:border-r">
            <TabList
              value={shown}
              onChange={setTab}
              items={hasRoom ? TABS : [...TABS, PREVIEW_TAB]}
              className="border-border border-b px-4"
            />
            {shown === PREVIEW_TAB.value ? (
              preview
            ) : (
              <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4">
                {typedAt && <DraftNotice typedAt={typedAt} discard={discard} />}
                {shown === 'bloques' && (
                  <>
                    <Field label="Nombre de la plantilla" required>
                      <Input
                        value={copy.nombre}
                        maxLength={150}
                        onChange={event => change({ nombre: event.target.value })}
                      />
                    </Field>
                    {bloques.length > 0 && (
                      <SortableList
                        label="Bloques"
                        items={bloques}
                        nameOf={({ titulo, tipo }) => titulo || blockLabel(tipo)}
                        onMove={(_, { order }) =>
                          change({
                            bloques: order.flatMap(id => bloques.find(block => block.id === id) ?? []),
                          })
                        }
                        ownRows
                      >
                        {(bloque, _, provided) => (
                          <BloqueItem
                            bloque={bloque}
                            provided={provided}
                            isSelected={bloque.id === selectedId}
                            isDragging={provided.isDragging}
                            onSelect={() => {
                              // Selecting also opens the settings tab, where the panel is keyed by
                              // block id and so starts anew for each block.
                              setSelectedId(bloque.id)
                              setTab('ajustes')
                            }}
                            onDuplicate={() => insert(duplicated(bloques, bloque))}
                            onDelete={() => {
                              change({ bloques: bloques.filter(({ id }) => id !== bloque.id) })
                              // Only the deleted block's own selection is cleared; deleting
                              // another block leaves the current one selected.
                              if (bloque.id === selectedId) setSelectedId(null)
                            }}
                          />
                        )}
                      </SortableList>
                    )}
                    <BloqueSelector onAdd={tipo => insert(added(bloques, tipo, selectedId))} />
                  </>
                )}
                {shown === 'ajustes' &&
                  (selected ? (
                    <BloqueConfigPanel
                      key={selected.id}
                      bloque={selected}
                      camposDinamicos={camposDinamicos}
                      onChange={changes =>
                        setCopy(now => ({ ...now, bloques: changed(now.bloques, selected.id, changes) }))
                      }
                    />
                  ) : (
                    <EmptyState
                      title="Ningún bloque elegido"
                      description="Elige uno en la lista de bloques para ajustarlo."
                    />
                  ))}
                {shown === 'pagina' && (
                  <>
                    <PaperSettings
                      papel={papel}
                      onChange={changes => change({ papel: { ...papel, ...changes } })}
                    />
                    <BrandSettings
                      branding={branding}
                      logo={logo}
                      onLogo={setLogo}
                      onChange={changes => change({ branding: { ...branding, ...changes } })}
                    />
                  </>
                )}
              </div>
            )}
          </div>
          {hasRoom && preview}
        </div>
      </FullHeight>
    </>
  )
}
