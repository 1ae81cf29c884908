/*
 * Puts the upload of an expense file on the shared import page, next to the guide to its columns.
 * The route's reply is reshaped for the panel: `creados` becomes a count under the same key for
 * which `counts` gives the words, and `rechazadas` becomes the refused rows.
 */
import { ImportPage } from '@/finance/imports/ImportPage'
import { ImportColumnsGastos } from '@/finance/model/importColumns'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import type { RefusedRow } from '@/shell/imports/importRuns'
import { inOneCall } from '@/shell/imports/inOneCall'

/**
 * The first of each pair has to equal a `category` in ImportColumnsGastos, or its section stands
 * without columns.
 */
const GROUPS = [
  ['gasto', 'Gasto'],
  ['proveedor', 'Proveedor'],
  ['clasificacion', 'Clasificación'],
] as const

type Reply = { creados: number; rechazadas: RefusedRow[] }

export default function ExpenseImport() {
  return (
    <ImportPage
      title="Importar Gastos"
      subtitle="Proveedores, categorías y tipos se reconocen por su RUT o su nombre."
      backHref={route('finanzas.gastos.index')}
      columns={ImportColumnsGastos}
      groups={GROUPS}
    >
      <ImportPanel
        kind="gastos"
        job={inOneCall<Reply>(route('finanzas.gastos.importar.store'), ({ creados, rechazadas }) => ({
          counts: { creados },
          refused: rechazadas,
        }))}
        counts={{ creados: ['gastos creados', 'success', 'gasto creado'] }}
        otherKind="Formato de archivo no válido. Use .xlsx, .xls o .csv"
        missing="Selecciona un archivo para importar"
        example={{ href: route('finanzas.gastos.importar.template') }}
      />
    </ImportPage>
  )
}
