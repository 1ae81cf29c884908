/*
 * Turns a selection of incidents into export actions and the dialogs that two of them open first.
 * The full and compact exports go from click to dialog to request, while the other two send their
 * request straight from the click. All four requests pass through the same `run`, and its `busy`
 * flag disables the actions together.
 */
import { router } from '@inertiajs/react'
import { FileSpreadsheet, PackageCheck, Rows3, Truck } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import type { Selection } from '@/lib/useSelection'
import { useUser } from '@/lib/useUser'
import { currentPage } from '@/offline/queue/currentUser'
import { exportCompact, exportFull, exportPlain } from '@/servicedesk/exports/exportWorkbooks'
import { useBusy } from '@/shell/forms/useBusy'
import { onDemand } from '@/ui/onDemand'
import { toast } from '@/ui/toast'

const ExportarCompactoModal = onDemand(() =>
  import('@/servicedesk/exports/ExportarCompactoModal').then(file => file.ExportarCompactoModal),
)
const FullExportDialog = onDemand(() =>
  import('@/servicedesk/exports/FullExportDialog').then(file => file.FullExportDialog),
)

export type ExportAction = { label: string; icon: ReactNode; onClick: () => void; disabled: boolean }

/**
 * The workbooks that a list of incidents offers for its selection: `actions` for a menu or a header, and `dialogs` to
 * put anywhere on the page. Incidents that were marked as sent leave the selection.
 */
export function useIncidentExports(selection: Pick<Selection, 'ids' | 'setAll'>): {
  actions: ExportAction[]
  exporting: boolean
  dialogs: ReactNode
} {
  const user = useUser()
  const { busy, run } = useBusy<void>()
  const [asking, setAsking] = useState<'full' | 'compact'>()
  const ids = selection.ids.map(Number)
  const close = () => setAsking(undefined)

  // The page component is noted before the wait because the user may have moved on by the time the
  // export ends; `incidentes` is reloaded only if the same component is still showing. A failed
  // export, or one that marks nothing, leaves the selection as it was, so it can be exported
  // again.
  const full = async (marks: boolean) => {
    const { component } = currentPage()
    const isExported = await exportFull(ids, marks)
    if (!isExported || !marks) return
    selection.setAll(selection.ids, false)
    if (currentPage().component === component) router.reload({ only: ['incidentes'] })
  }

  // Returns a list of one action, or an empty list where the route is unknown, so that the caller
  // can spread the result without checking it. `exportar` is looked up as
  // `qpl.incidentes.bulk.exportar`.
  const action = (label: string, icon: ReactNode, name: string, start: () => void): ExportAction[] => {
    if (!routeIfKnown(`qpl.incidentes.bulk.${name}`)) return []
    const onClick = () => {
      // An empty selection is caught at the click and not through `disabled`, so that the user is
      // told what to do.
      if (ids.length) start()
      else {
        toast.warning('Selección vacía', {
          description: 'Por favor selecciona al menos un incidente para exportar',
        })
      }
    }
    return [{ label, icon, onClick, disabled: busy }]
  }

  return {
    actions: [
      ...action('Exportar incidentes', <FileSpreadsheet />, 'exportar', () => setAsking('full')),
      ...action('Exportación compacta', <Rows3 />, 'exportar-compacto', () => setAsking('compact')),
      ...action('Exportar series retiradas', <PackageCheck />, 'exportar-series-retiradas', () =>
        run(() => exportPlain('serials', ids)),
      ),
      ...action('Exportar datos de terreno', <Truck />, 'exportar-terreno', () =>
        run(() => exportPlain('visits', ids)),
      ),
    ],
    exporting: busy,
    dialogs: (
      <>
        <FullExportDialog
          open={asking === 'full'}
          onClose={close}
          count={ids.length}
          mayMark={can(user, 'editar incidentes')}
          onExport={marks => {
            // The dialog closes before the request starts, so it does not stay open while the
            // workbook is being made.
            close()
            void run(() => full(marks))
          }}
        />
        <ExportarCompactoModal
          open={asking === 'compact'}
          onClose={close}
          count={ids.length}
          onExport={fields => {
            close()
            void run(() => exportCompact(ids, fields))
          }}
        />
      </>
    ),
  }
}
