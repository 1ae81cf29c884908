/*
 * Lets the user load a CSV of people, look over its first rows and start making their cards. The
 * panel keeps no state of its own: the rows, the progress and any error come from the batch, and
 * its load and start are called from here.
 */
import { Layers } from 'lucide-react'
import type { useBatch } from '@/hr/credentials/useBatch'
import { batchRow } from '@/hr/model/cards'
import { counted } from '@/lib/format'
import { FilesField } from '@/shell/files/FilesField'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { DataTable } from '@/ui/DataTable'
import { ProgressBar } from '@/ui/ProgressBar'

/**
 * Rows in the preview; the line below the table counts the others, so 12 rows show 5 and "y 7
 * más".
 */
const SHOWN = 5

export function BatchPanel({ batch }: { batch: ReturnType<typeof useBatch> }) {
  // done is null while there is no progress to show and a count otherwise, so the bar tests for
  // null: a plain truth test would hide it at 0.
  const { rows, done, busy, brokeOff } = batch
  const people = rows.slice(0, SHOWN).map(batchRow)
  // The file field is always given an empty list, because a chosen file goes straight to
  // batch.load and what remains of it here is the row count in the hint. An empty choice has no
  // first file and loads nothing. With 50 of 200 cards done the bar stands at 25.
  return (
    <Card title="Un lote desde un archivo" className="flex flex-col gap-4">
      <p className="text-muted-foreground">
        Una fila por persona, con las columnas nombre, documento, cargo, departamento, whatsapp y pais. Todas
        llevan el diseño que ves aquí.
      </p>
      <FilesField
        label="Archivo CSV"
        accept=".csv,text/csv"
        most={1}
        maxMB={5}
        files={[]}
        disabled={busy}
        hint={rows.length ? counted(rows.length, 'fila cargada', 'filas cargadas') : 'CSV, hasta 500 filas'}
        onChange={([file]) => file && void batch.load(file)}
      />
      {people.length > 0 && (
        <DataTable
          label="Primeras filas"
          rows={people}
          rowKey={({ nombre, documento }) => `${documento}${nombre}`}
          columns={[
            { key: 'nombre', header: 'Nombre', cell: ({ nombre }) => nombre || '—' },
            { key: 'documento', header: 'Documento', cell: ({ documento }) => documento || '—' },
            { key: 'cargo', header: 'Cargo', cell: ({ cargo }) => cargo || '—' },
          ]}
          empty={null}
        />
      )}
      {rows.length > SHOWN && <p className="text-muted-foreground">y {rows.length - SHOWN} más</p>}
      {done !== null && (
        <ProgressBar value={(100 * done) / rows.length} label={`${done} de ${rows.length} credenciales`} />
      )}
      {brokeOff && (
        <Alert tone="error">{brokeOff} Al generarlo otra vez nadie recibe una segunda credencial.</Alert>
      )}
      <Button className="self-start" disabled={busy} onClick={() => void batch.start()}>
        <Layers /> {busy ? `Generando ${done} de ${rows.length}...` : 'Generar lote'}
      </Button>
    </Card>
  )
}
