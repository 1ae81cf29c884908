/*
 * Shows the state of an invoice's electronic document and starts the actions on it: issue, mail
 * and ask for its status. The three go through one helper that posts to a route for the invoice,
 * each behind its own busy flag. The folio decides whether the follow-up actions appear, while the
 * caller decides about issuing. A log below is fetched only when someone opens it.
 */
import { Download, Landmark, Mail, RefreshCw, ScrollText } from 'lucide-react'
import { useState } from 'react'
import { type Invoice, taxDocumentStates } from '@/finance/model/invoices'
import { request } from '@/lib/http'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { History } from '@/ui/History'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * An estado of "error" gives the entry the error tone in the history; any other value, or none, is
 * neutral.
 */
type LogEntry = { id: number; accion: string; mensaje: string; estado?: string | null; created_at: string }

type TaxDocumentCardProps = {
  invoice: Pick<Invoice, 'id' | 'numero_factura' | 'fe_estado' | 'fe_folio'>
  provider?: string | null
  /**
   * Decided by the caller; the card doesn't derive it from the folio or the state.
   */
  canIssue: boolean
}

/** The electronic document of an invoice: issued once, then asked for, sent and read. */
export function TaxDocumentCard({ invoice, provider, canIssue }: TaxDocumentCardProps) {
  // One flag for each action, so that a running one disables its own button and leaves the others
  // usable.
  const issue = useBusy()
  const mail = useBusy()
  const status = useBusy()
  const { id, numero_factura, fe_estado, fe_folio } = invoice
  // The name completes the route: "emitir" posts to finanzas.facturacion-electronica.emitir with
  // the invoice's id. The body is empty, since the id in the route says which invoice is meant.
  const post = (name: string) =>
    write('POST', route(`finanzas.facturacion-electronica.${name}`, id), {}, { preserveScroll: true })
  const emit = async () => {
    const yes = await ask({
      title: '¿Emitir documento tributario electrónico?',
      description: `Esta acción enviará la factura ${numero_factura} al servicio tributario (${provider || 'SII/AFIP'}). Una vez emitido, no podrá modificarse.`,
      confirmText: 'Emitir',
    })
    // The busy flag covers just the request, not the time the question stands open.
    if (yes) await issue.run(() => post('emitir'))
  }
  const isIssued = Boolean(fe_folio)
  // The key on Log remounts it when the card gets another invoice. Without it, the open state and
  // the entries of the former invoice would stay on screen.
  return (
    <Card
      title="Documento Tributario Electrónico"
      action={<StatusBadge of={taxDocumentStates} value={fe_estado || 'pendiente'} />}
      className="flex flex-col gap-3"
    >
      {fe_folio && (
        <p>
          Folio <b className="tabular-nums">{fe_folio}</b>
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        {canIssue && (
          <Button disabled={issue.busy} onClick={() => void emit()}>
            <Landmark /> {issue.busy ? 'Emitiendo...' : 'Emitir'}
          </Button>
        )}
        {isIssued && (
          <>
            <a
              href={route('finanzas.facturacion-electronica.pdf', id)}
              target="_blank"
              rel="noreferrer"
              className={buttonClass({ variant: 'outline' })}
            >
              <Download /> PDF
            </a>
            <Button variant="outline" disabled={mail.busy} onClick={() => void mail.run(() => post('email'))}>
              <Mail /> Enviar
            </Button>
            <Button
              variant="outline"
              disabled={status.busy}
              onClick={() => void status.run(() => post('consultar-estado'))}
            >
              <RefreshCw /> Consultar estado
            </Button>
          </>
        )}
      </div>
      <Log key={id} invoice={id} />
    </Card>
  )
}

function Log({ invoice }: { invoice: number }) {
  const [isOpen, setOpen] = useState(false)
  const [isLoading, setLoading] = useState(false)
  const [entries, setEntries] = useState<LogEntry[]>([])
  // Runs at each opening, so closing and opening again fetches the log anew. The panel opens
  // before the request starts, which lets the loading text show meanwhile.
  const open = async () => {
    setOpen(true)
    setLoading(true)
    try {
      const { data } = await request<{ success?: boolean; data?: LogEntry[] }>(
        'GET',
        route('finanzas.facturacion-electronica.logs', invoice),
      )
      // A body that isn't an object, such as a page of text, counts as an empty log. A null body
      // passes this test because typeof null is "object"; reading success then throws, and the
      // catch empties the list.
      if (typeof data !== 'object') setEntries([])
      else if (data.success) setEntries(data.data ?? [])
    } catch {
      setEntries([])
    } finally {
      // Runs after a failure too; otherwise the loading text would never give way to the history.
      setLoading(false)
    }
  }
  return (
    <div>
      <Button variant="ghost" size="small" onClick={() => (isOpen ? setOpen(false) : void open())}>
        <ScrollText /> {isOpen ? 'Ocultar registro' : 'Ver registro'}
      </Button>
      {isOpen &&
        (isLoading ? (
          <p className="py-3 text-muted-foreground">Cargando...</p>
        ) : (
          <History
            label="Registro del servicio tributario"
            empty="Sin movimientos en el registro"
            entries={entries.map(({ id, accion, mensaje, estado, created_at }) => ({
              id,
              when: created_at,
              what: accion,
              detail: mensaje,
              tone: estado === 'error' ? 'error' : 'neutral',
            }))}
          />
        ))}
    </div>
  )
}
