/*
 * Shows one visit as a folding section with its closing details, serials, photos and, if there is
 * one, its receipt. The serials and the photos are parts of their own, each with its own removal
 * state, so deleting in one doesn't mark the other as busy. Changes are sent with the visit
 * number, because the routes carry only the incident's id. The lists are read from the visit in
 * the props and aren't altered here. The resend state comes from the parent and is shared with the
 * other visits.
 */
import { Camera, FileText, Plus, Send } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { chooseImages } from '@/lib/device/chooseImages'
import { formatDateTime } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { joined } from '@/servicedesk/model/address'
import { taskResults } from '@/servicedesk/model/fieldTask'
import type { CueReceipt, IncidentRecord } from '@/servicedesk/model/incident'
import type { useReceipt } from '@/servicedesk/receipts/useReceipt'
import { SerialDialog } from '@/servicedesk/serials/SerialDialog'
import { StoredPhoto } from '@/servicedesk/serials/StoredPhoto'
import { EditSerialDialog } from '@/servicedesk/terreno/ticket/EditSerialDialog'
import type { FieldVisit } from '@/servicedesk/terreno/ticket/fieldVisit'
import { SerialRow } from '@/servicedesk/terreno/ticket/SerialRow'
import { useOpening } from '@/servicedesk/terreno/ticket/useOpening'
import { useRemoval } from '@/servicedesk/terreno/ticket/useRemoval'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button, buttonClass } from '@/ui/Button'
import { FoldingSection } from '@/ui/FoldingSection'
import { StatusBadge } from '@/ui/StatusBadge'

type VisitSectionProps = {
  incidente: Pick<IncidentRecord, 'id' | 'codigo_comercio'>
  visit: FieldVisit
  number: number
  /** "opened": shown open at first; "sought": also brought into sight. */
  start: 'folded' | 'opened' | 'sought'
  /**
   * Without a receipt the whole row with its number, PDF link and resend button is left out.
   */
  receipt?: CueReceipt
  /**
   * The state is handed down and not created here: `resending` holds the number of the receipt
   * that is being sent, whichever visit it belongs to.
   */
  receipts: ReturnType<typeof useReceipt>
  canEdit: boolean
}

/** One visit with the terminals and photos that its technician recorded. */
export function VisitSection(props: VisitSectionProps) {
  const { incidente, visit, number, start, receipt, receipts, canEdit } = props
  const place = useRef<HTMLDivElement>(null)
  // Scrolling has to wait for an effect, since the element doesn't exist during the first render.
  // It depends on `start` alone, so later renders, such as those after a serial was added, don't
  // pull the page back here.
  useEffect(() => {
    if (start === 'sought') place.current?.scrollIntoView({ block: 'start' })
  }, [start])
  // The receipt is checked first because its number can't be read without one. Only the receipt
  // being sent shows the progress text, though the buttons are disabled for any resend.
  const isSending = receipt !== undefined && receipts.resending === receipt.numero_cue

  return (
    <div ref={place} id={`visita-${number}`} className="scroll-mt-20">
      <FoldingSection
        title={`Visita ${number}`}
        aside={visit.resultado && <StatusBadge of={taskResults} value={visit.resultado} />}
        defaultOpen={start !== 'folded'}
        className="flex flex-col gap-4"
      >
        <div>
          <p className="text-muted-foreground">
            {joined([formatDateTime(visit.fecha_cierre ?? visit.fecha), visit.cerrado_por_nombre], ' · ')}
          </p>
          {visit.observaciones && <p className="wrap-anywhere mt-1">{visit.observaciones}</p>}
        </div>
        <VisitSerials incidente={incidente} visit={visit} number={number} canEdit={canEdit} />
        <VisitPhotos incidente={incidente} visit={visit} number={number} canEdit={canEdit} />
        {receipt && (
          <div className="flex flex-wrap items-center gap-2 border-border border-t pt-3">
            <span className="mr-auto text-muted-foreground tabular-nums">{receipt.numero_cue}</span>
            {receipt.pdf_path && (
              <a
                href={storageUrl(receipt.pdf_path)}
                target="_blank"
                rel="noopener noreferrer"
                className={buttonClass({ variant: 'outline' })}
              >
                <FileText aria-hidden />
                Ver CUE
              </a>
            )}
            <Button
              variant="outline"
              disabled={receipts.resending !== undefined}
              aria-busy={isSending}
              onClick={() => void receipts.resend(receipt, number)}
            >
              <Send aria-hidden />
              {isSending ? 'Reenviando...' : 'Reenviar CUE'}
            </Button>
          </div>
        )}
      </FoldingSection>
    </div>
  )
}

/**
 * Both parts need the incident for the routes and the number for the request, besides the visit
 * itself.
 */
type PartProps = Pick<VisitSectionProps, 'incidente' | 'visit' | 'number' | 'canEdit'>

function VisitSerials({ incidente, visit, number, canEdit }: PartProps) {
  // The subject is the serial's text, since serials of a visit have no id. It stays fixed while
  // the dialog is open and is sent as `serie_anterior`, next to the new text, so that the server
  // can tell which one to replace.
  const editing = useOpening<string>()
  const adding = useOpening<true>()
  const { remove, removing } = useRemoval()
  // A visit may come without the field; it then counts as having no serials.
  const serials = visit.series ?? []
  return (
    <section aria-label={`Series de la visita ${number}`}>
      <PartHead title="Series" count={serials.length}>
        {canEdit && (
          <Button variant="ghost" size="small" onClick={() => adding.show(true)}>
            <Plus aria-hidden />
            Agregar serie
          </Button>
        )}
      </PartHead>
      <ul className="divide-y divide-border">
        {serials.map(({ serie, modelo }) => {
          // It names the visit as well, and it has to be the same string that `remove` gets,
          // because the row compares it with `removing` to know that it is busy.
          const what = `la serie ${serie} de la visita ${number}`
          const url = route('qpl.terreno.tickets.eliminar-serie-historial', incidente.id)
          // The route knows only the incident, so the serial and the visit number together say
          // what to delete.
          const body = { serie, numero_visita: number }
          return (
            <SerialRow
              key={serie}
              serial={serie}
              model={modelo}
              busy={removing === what}
              onEdit={canEdit ? () => editing.show(serie) : undefined}
              onDelete={canEdit ? () => void remove({ what, url, body }) : undefined}
            />
          )
        })}
      </ul>
      {editing.subject && (
        <EditSerialDialog
          key={editing.count}
          open={editing.open}
          onClose={editing.close}
          serial={editing.subject}
          merchant={incidente.codigo_comercio}
          url={route('qpl.terreno.tickets.actualizar-serie-historial', incidente.id)}
          body={serie_nueva => ({
            serie_anterior: editing.subject!,
            serie_nueva,
            numero_visita: number,
          })}
        />
      )}
      {adding.subject && (
        <SerialDialog
          key={`new ${adding.count}`}
          open={adding.open}
          onClose={adding.close}
          title={`Agregar serie a la visita ${number}`}
          url={route('qpl.terreno.tickets.agregar-serie-historial', incidente.id)}
          body={({ serie, modelo }) => ({
            serie: serie.trim(),
            modelo: modelo.trim(),
            numero_visita: number,
          })}
        />
      )}
    </section>
  )
}

function VisitPhotos({ incidente, visit, number, canEdit }: PartProps) {
  const { remove, removing } = useRemoval()
  // Uploading has a busy state apart from the removal, so a photo being deleted doesn't disable
  // the add button.
  const upload = useBusy<void>()
  const photos = visit.fotos ?? []
  const add = async () => {
    // Only the first chosen image is used. When none was chosen `foto` is undefined, and nothing
    // is sent.
    const [foto] = await chooseImages()
    if (!foto) return
    // Awaited so that `add` settles only after the write has, as `upload.run` is given the whole
    // of choosing and sending. The scroll position is kept, because the visit may be far down the
    // page.
    await write(
      'POST',
      route('qpl.terreno.tickets.agregar-foto-historial', incidente.id),
      { foto, numero_visita: number },
      { preserveScroll: true, queuedAs: { title: `Foto de la visita ${number}` } },
    )
  }
  return (
    <section aria-label={`Fotos de la visita ${number}`}>
      <PartHead title="Fotos" count={photos.length}>
        {canEdit && (
          <Button
            variant="ghost"
            size="small"
            disabled={upload.busy}
            aria-busy={upload.busy}
            onClick={() => void upload.run(add)}
          >
            <Camera aria-hidden />
            {upload.busy ? 'Subiendo...' : 'Agregar foto'}
          </Button>
        )}
      </PartHead>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-2.5 empty:hidden">
        {photos.map((foto_path, index) => {
          // The position is only for people to read: once the first of three photos is gone, 'foto
          // 3' becomes 'foto 2'. The request therefore names the photo by its path, which doesn't
          // shift.
          const what = `la foto ${index + 1} de la visita ${number}`
          const url = route('qpl.terreno.tickets.eliminar-foto-historial', incidente.id)
          // The stored path is sent back exactly as it came, since it is what identifies the photo
          // within the visit.
          const body = { foto_path, numero_visita: number }
          return (
            <StoredPhoto
              key={foto_path}
              path={foto_path}
              name={`Foto ${index + 1}`}
              remover={
                canEdit
                  ? { remove: () => void remove({ what, url, body }), removing: removing === what }
                  : undefined
              }
            />
          )
        })}
      </div>
    </section>
  )
}

/**
 * The children are the button at the right; for those who may not edit they are `false`, which
 * React renders as nothing.
 */
type PartHeadProps = { title: string; count: number; children: React.ReactNode }

/**
 * Gives serials and photos the same heading with its count, and a minimum height that doesn't
 * depend on the button being there.
 */
function PartHead({ title, count, children }: PartHeadProps) {
  return (
    <header className="flex min-h-9 items-center justify-between gap-2">
      <h4 className="font-medium">
        {title} <span className="font-normal text-muted-foreground tabular-nums">({count})</span>
      </h4>
      {children}
    </header>
  )
}
