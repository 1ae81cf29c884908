/*
 * Gives a list page the header buttons and dialogs for two spreadsheet imports. A button sets the
 * one shared state, which opens its dialog, and either dialog's `onClose` clears it. The caller
 * has to render `dialogs` as well as `actions`, or the buttons open nothing.
 */
import { FileUp, Ticket } from 'lucide-react'
import { useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import type { PageHeaderAction } from '@/shell/PageHeader'
import { onDemand } from '@/ui/onDemand'

const ImportarEstadosModal = onDemand(() =>
  import('@/servicedesk/imports/incidents/ImportarEstadosModal').then(file => file.ImportarEstadosModal),
)
const ImportarQplModal = onDemand(() =>
  import('@/servicedesk/imports/incidents/ImportarQplModal').then(file => file.ImportarQplModal),
)

/** What spreadsheets bring into the list: header buttons, and the dialogs behind them. */
export function useIncidentImports(isOffered: boolean) {
  // One value serves both dialogs, so they can't be open together.
  const [shown, setShown] = useState<'states' | 'numbers'>()
  const close = () => setShown(undefined)
  // Returns an array so that the spread below adds nothing when imports aren't offered or
  // `routeIfKnown` finds no route.
  const action = (label: string, icon: React.ReactNode, name: string, what: 'states' | 'numbers') =>
    isOffered && routeIfKnown(`qpl.incidentes.${name}`)
      ? [{ label, icon, variant: 'outline' as const, onClick: () => setShown(what) }]
      : []
  const actions: PageHeaderAction[] = [
    ...action('Importar estados', <FileUp />, 'importar-estados', 'states'),
    ...action('Importar N° QPL', <Ticket />, 'importar-numeros-qpl', 'numbers'),
  ]
  return {
    actions,
    dialogs: (
      <>
        <ImportarEstadosModal open={shown === 'states'} onClose={close} />
        <ImportarQplModal open={shown === 'numbers'} onClose={close} />
      </>
    ),
  }
}
