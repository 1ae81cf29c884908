/*
 * Shows a single contact import from the record in its props: when it was made and its state, the
 * file and who sent it, four counters, then remarks and failed rows where there are any. The page
 * only reads; its one action leads back to the list.
 */
import { Head } from '@inertiajs/react'
import { CircleX } from 'lucide-react'
import { formatFileSize } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { ContactImportRecord } from '@/servicedesk/imports/contacts/contactImport'
import { ImportBadge } from '@/servicedesk/imports/ImportBadge'
import { formatFullTime } from '@/servicedesk/imports/moments'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/** One workbook of contacts: its counters, and the rows that failed. */
export default function ContactosImportShow({ importacion }: { importacion: ContactImportRecord }) {
  const { id, created_at, estado, usuario, nombre_archivo, tamano_archivo, observaciones } = importacion
  // Missing and null both become an empty list, and the card of errors is then left out.
  const logs = importacion.logs ?? []
  const title = `Importación de Contactos #${id}`
  // A missing size is formatted as 0, and an empty user name becomes N/A. Remarks keep their line
  // breaks through whitespace-pre-line. In the log, `datos` is held against undefined and null
  // rather than tested for truth, so a value such as 0 or false is still printed: 0 reads "Datos:
  // 0". Entries are keyed by position, because one row number may come up more than once.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          actions={[backAction(route('qpl.contactos-import.index'), 'Volver al Listado')]}
        />
      }
    >
      <Head title={title} />
      <div className="flex flex-wrap items-center justify-between gap-2 text-muted-foreground">
        <p>{formatFullTime(created_at)}</p>
        <ImportBadge state={estado} />
      </div>
      <Card title="Información del Archivo">
        <Facts
          facts={[
            ['Nombre del Archivo', nombre_archivo],
            ['Usuario', fullName(usuario) || 'N/A'],
            ['Tamaño', formatFileSize(tamano_archivo ?? 0, { long: true })],
          ]}
        />
      </Card>
      <dl className="grid grid-cols-2 phone:grid-cols-4 gap-4">
        <Figure name="Contactos Nuevos" count={importacion.contactos_nuevos} ink="text-success-ink" />
        <Figure
          name="Contactos Actualizados"
          count={importacion.contactos_actualizados}
          ink="text-info-ink"
        />
        <Figure name="Errores" count={importacion.errores_detectados} ink="text-error-ink" />
        <Figure name="Total Procesados" count={importacion.total_registros} />
      </dl>
      {observaciones && (
        <Card title="Observaciones">
          <p className="wrap-anywhere whitespace-pre-line">{observaciones}</p>
        </Card>
      )}
      {logs.length > 0 && (
        <Card title={`Registro de Errores (${logs.length})`} scrolls className="max-h-[32rem]">
          <ul className="flex flex-col gap-3">
            {logs.map(({ fila, error, datos }, index) => (
              <li key={index} className="flex gap-2.5">
                <CircleX className="mt-0.5 size-4 shrink-0 text-error-ink" aria-hidden />
                <div className="min-w-0">
                  <p>
                    <b>Fila {fila}:</b> {error}
                  </p>
                  {datos !== undefined && datos !== null && (
                    <p className="wrap-anywhere text-muted-foreground text-xs">
                      Datos: {JSON.stringify(datos)}
                    </p>
                  )}
                </div>
              </li>
            ))}
          </ul>
        </Card>
      )}
    </AppLayout>
  )
}

/**
 * A missing count shows as 0. Without an ink the class gets '', or the word "undefined" would end
 * up in it.
 */
function Figure({ name, count = 0, ink }: { name: string; count?: number; ink?: string }) {
  // The term comes before its value in the markup, as a dl requires; flex-col-reverse puts the
  // number on top for the eye.
  return (
    <div className="card flex flex-col-reverse justify-end p-4">
      <dt className="text-muted-foreground">{name}</dt>
      <dd className={`font-semibold text-xl tabular-nums ${ink ?? ''}`}>{count}</dd>
    </div>
  )
}
