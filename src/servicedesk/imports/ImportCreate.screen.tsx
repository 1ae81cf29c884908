/*
 * Offers the upload of a merchant workbook next to advice on how to fill it in. The page holds no
 * state of its own: it hands `ImportPanel` the routes of a batched import, the result counts to
 * show and an example workbook. `HEADING` and `ROW` supply that example, and the advice beside it
 * describes the same layout.
 */
import { Head, Link } from '@inertiajs/react'
import { FileUp } from 'lucide-react'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { inBatches } from '@/shell/imports/inBatches'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'

/**
 * The order matters, because the example rows below are matched to these twelve headings by
 * position alone.
 */
const HEADING = [
  'Código',
  'Nombre de fantasía',
  'Razón social',
  'RUT',
  'Dirección',
  'Comuna',
  'Región',
  'Serie',
  'DDLL',
  'Valorizado',
  'Contacto',
  'Teléfono',
]
/**
 * Holds the first nine cells, up to `DDLL`. The first example row adds value, contact and phone to
 * reach twelve. The second repeats the code, leaves the six cells from `Nombre de fantasía` to
 * `Región` blank, and gives another series, terminal and value: one merchant with two terminals,
 * as the advice describes.
 */
const ROW = [
  'C-5001',
  'Panadería San Camilo',
  'Camilo e Hijos SpA',
  '76.123.456-0',
  'Av. Matta 1202',
  'Santiago',
  'Metropolitana de Santiago',
  'PX50011',
  'DDLL-5001',
]

/** Merchants with their terminals and people, out of a workbook of any length. */
export default function ImportCreate() {
  useNeverWaits()
  const user = useUser()
  // Holds the address of the contacts import, or something falsy when the user lacks the
  // permission or the route is unknown. The same value therefore decides whether the hint appears
  // and serves as its link.
  const contactsOnly =
    can(user, 'importar contactos de comercios') && routeIfKnown('qpl.comercios.importar-contactos')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Importar Comercios"
          subtitle="Comercios, series y contactos desde una planilla"
          icon={<FileUp />}
          actions={[backAction(route('qpl.import.index'))]}
        />
      }
    >
      <Head title="Importar Comercios" />
      <div className="grid max-w-5xl items-start gap-4 phone:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
        <Card title="Archivo de comercios">
          <ImportPanel
            kind="comercios"
            job={inBatches({
              upload: route('qpl.import.store-chunked'),
              // The id is not known until the upload has been answered, so this address and the
              // next are functions, while the upload address is fixed.
              batch: id => route('qpl.import.process-chunk', id),
              result: id => route('qpl.import.show', id),
            })}
            counts={{
              comercios_nuevos: ['nuevos', 'success'],
              comercios_actualizados: ['actualizados', 'info'],
              duplicados_detectados: ['duplicados', 'error'],
            }}
            columns={['Código']}
            example={{
              name: 'ejemplo_comercios',
              heading: HEADING,
              rows: [
                [...ROW, 89_900, 'Ana Poblete', '+56 9 1234 5678'],
                ['C-5001', ...Array(6).fill(''), 'PX50012', 'DDLL-5002', 89_900],
              ],
            }}
          />
        </Card>
        <Card title="Cómo preparar la planilla">
          <ul className="flex list-disc flex-col gap-2 pl-4 text-muted-foreground">
            <li>Una fila por serie. Un comercio con tres terminales ocupa tres filas con el mismo código.</li>
            <li>¿Es un solo comercio? Basta una fila.</li>
            <li>Solo el código es obligatorio. Una celda vacía no borra lo que ya está guardado.</li>
            <li>
              Una serie que estaba en otro comercio se transfiere, y queda anotada entre los duplicados.
            </li>
            {contactsOnly && (
              <li>
                ¿Solo contactos?{' '}
                <Link href={contactsOnly} className="text-primary-ink hover:underline">
                  Impórtalos con su propia plantilla
                </Link>
                .
              </li>
            )}
          </ul>
        </Card>
      </div>
    </AppLayout>
  )
}
