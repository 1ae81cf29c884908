/*
 * Makes ID cards one by one or in a batch, and lists those already saved. A single editor holds
 * the card being worked on; the forms change it, and the two faces drawn from it are what the
 * exports and the batch turn into files. Those faces must therefore stay mounted on every tab, and
 * the editor is locked while a batch runs. A saved card is exported through a second, hidden pair
 * of faces, which leaves the editor's card untouched.
 */
import { Head, router } from '@inertiajs/react'
import { FileText, IdCard, ImageDown, Plus, Save } from 'lucide-react'
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { BatchPanel } from '@/hr/credentials/BatchPanel'
import { DesignFields, HolderFields } from '@/hr/credentials/CardFields'
import { savePdf, savePngs } from '@/hr/credentials/cardFiles'
import { squarePhoto } from '@/hr/credentials/cardPictures'
import { FittedCard } from '@/hr/credentials/FittedCard'
import { CardFaces, type Face } from '@/hr/credentials/IdCardFace'
import { SavedCards } from '@/hr/credentials/SavedCards'
import { useBatch } from '@/hr/credentials/useBatch'
import { type SavedCard, useCardEditor } from '@/hr/credentials/useCardEditor'
import { type IdCardEmployee, type IdCardRecord, openedCard, type ShownCard } from '@/hr/model/cards'
import { call } from '@/lib/http'
import type { PaginatedData } from '@/lib/page'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import type { Filters } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Button, SubmitButton } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { appToast } from '@/ui/toast'

type GeneradorCredencialesProps = {
  credenciales: PaginatedData<IdCardRecord>
  colaboradores?: IdCardEmployee[]
  filters?: Filters
}

/** The photo of a card for print, in pixels. */
const PRINTED_PHOTO = 240

/**
 * Asks the server for the list of saved cards alone; a partial reload keeps the page's state, so
 * what is in the editor survives it.
 */
const reloadCards = () => router.reload({ only: ['credenciales'] })

export default function GeneradorCredenciales(props: GeneradorCredencialesProps) {
  useNeverWaits()
  const { credenciales, colaboradores = [], filters = {} } = props
  const [tab, setTab] = useState('generador')
  const editor = useCardEditor(reloadCards)
  // Points at the editor's pair of faces. The PNG and PDF exports and the batch all read this one
  // element.
  const faces = useRef<HTMLDivElement>(null)
  // The batch gets the same editor and faces as the forms, so the cards it makes carry the design
  // on screen.
  const batch = useBatch(editor, faces, reloadCards)
  const printing = usePrintedCard()
  const { numeroCredencial } = editor.form

  // Both outcomes end in a toast, so a failed export doesn't leave an unhandled rejection and the
  // buttons can drop the promise.
  const pngs = (face: Face | 'both') =>
    savePngs(faces.current, numeroCredencial, face).then(
      () => appToast.success('Credenciales exportadas a PNG'),
      () => appToast.error('Error al exportar PNG'),
    )
  // The orientation is passed along with the faces and has to be the one they are drawn in, so
  // both come from the same editor.
  const pdf = () =>
    savePdf(faces.current, numeroCredencial, editor.design.cardOrientation).then(
      () => appToast.success('Credencial exportada a PDF'),
      () => appToast.error('Error al exportar PDF'),
    )
  // Changes tab only when the editor reports that the card was opened; otherwise the user stays on
  // the list. While a batch runs the request is refused with a notice and not queued.
  const open = async (id: number) => {
    // The batch draws what the editor holds.
    if (batch.busy) appToast.info('Espera a que termine el lote')
    else if (await editor.open(id)) setTab('generador')
  }
  // On the saved tab the editor is moved two screen widths to the left instead of being hidden
  // with display: none, which would leave the faces without a layout or size to draw. inert keeps
  // the keyboard and screen readers out of it meanwhile. The disabled fieldset locks both forms
  // during a batch; the buttons beside the preview lie outside it and need their own disabled.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Generador de Credenciales"
          subtitle={editor.edited ? `Editando ${numeroCredencial}` : 'Una a una o por lote'}
          icon={<IdCard />}
          actions={
            editor.edited && !batch.busy
              ? [{ label: 'Nueva credencial', icon: <Plus />, variant: 'outline', onClick: editor.startNew }]
              : []
          }
          tabs={{
            value: tab,
            onChange: setTab,
            items: [
              { value: 'generador', label: 'Generador' },
              { value: 'lote', label: 'Lote' },
              { value: 'guardadas', label: 'Guardadas' },
            ],
          }}
        />
      }
    >
      <Head title="Generador de Credenciales - RRHH" />
      {tab === 'guardadas' && (
        <SavedCards
          credenciales={credenciales}
          filters={filters}
          onOpen={id => void open(id)}
          onPdf={id => void printing.print(id)}
          onChanged={reloadCards}
          onRemoved={editor.release}
        />
      )}
      {/* A batch draws these faces, whichever tab is open. */}
      <div
        className={
          tab === 'guardadas'
            ? 'fixed top-0 -left-[200vw]'
            : 'grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_auto]'
        }
        inert={tab === 'guardadas'}
      >
        <fieldset disabled={batch.busy} className="flex min-w-0 flex-col gap-4">
          {tab === 'lote' ? (
            <BatchPanel batch={batch} />
          ) : (
            <HolderFields editor={editor} employees={colaboradores} />
          )}
          <DesignFields editor={editor} />
        </fieldset>
        <section className="card flex min-w-0 flex-col gap-4 p-4 max-lg:-order-1 lg:sticky lg:top-4">
          <FittedCard design={editor.design}>
            <CardFaces card={editor.card} ref={faces} />
          </FittedCard>
          {tab !== 'lote' && (
            <div className="flex flex-wrap gap-2">
              <SubmitButton
                type="button"
                busy={editor.saving}
                disabled={batch.busy}
                onClick={() => void editor.save()}
              >
                <Save /> {editor.edited ? 'Actualizar' : 'Guardar'}
              </SubmitButton>
              <Button variant="outline" disabled={batch.busy} onClick={() => void pdf()}>
                <FileText /> PDF
              </Button>
              <Menu
                trigger={
                  <Button variant="outline" disabled={batch.busy}>
                    <ImageDown /> PNG
                  </Button>
                }
              >
                <MenuItem onClick={() => void pngs('both')}>Ambos lados</MenuItem>
                <MenuItem onClick={() => void pngs('frente')}>Frente</MenuItem>
                <MenuItem onClick={() => void pngs('dorso')}>Dorso</MenuItem>
              </Menu>
            </div>
          )}
        </section>
      </div>
      {printing.card && (
        <div className="fixed top-0 -left-[200vw]" aria-hidden>
          <CardFaces card={printing.card} ref={printing.faces} />
        </div>
      )}
    </AppLayout>
  )
}

/** A saved card is drawn out of sight, so that the one in the editor stays as it is. */
function usePrintedCard() {
  // null while nothing is being exported, and then the hidden faces aren't mounted at all.
  const [card, setCard] = useState<ShownCard | null>(null)
  const faces = useRef<HTMLDivElement>(null)
  // A ref and not state, because it changes at once: a second click before the next render would
  // still read the old state.
  const isBusy = useRef(false)
  const print = async (id: number) => {
    // Stands before the try on purpose. A refused call that went through finally would free the
    // flag and clear the card of the export still running.
    if (isBusy.current) return
    isBusy.current = true
    try {
      const { credencial } = await call<SavedCard>('GET', route('rrhh.credenciales.ver', id))
      // The stored photo comes first and the calculated one stands in when it is empty or missing.
      const address = credencial.foto_url || credencial.foto_url_calculada
      // Awaited before the card is shown, so the faces are first drawn with their photo ready.
      // Without an address it stays null and the front draws a figure instead.
      const photo = address ? await squarePhoto(address, PRINTED_PHOTO) : null
      // The photo goes after the spread so that it replaces any that openedCard returns.
      const shown = { ...openedCard(credencial), photo }
      // Puts the faces on the page before the next line runs. A plain setCard would be applied
      // later, and faces.current would still be null when savePdf reads it.
      flushSync(() => setCard(shown))
      // The await also keeps the faces mounted until the file is done, since finally takes them
      // away.
      await savePdf(faces.current, credencial.numero_credencial, shown.design.cardOrientation)
      appToast.success('Credencial exportada a PDF')
    } catch {
      appToast.error('Error al exportar PDF')
    } finally {
      // Runs after a failure too; otherwise one failed export would block every later one until
      // the page is opened again.
      isBusy.current = false
      setCard(null)
    }
  }
  return { card, faces, print }
}
