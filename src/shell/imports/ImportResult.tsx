/*
 * Shows how an import ended: a headline, a badge for each known count, the refused rows and a way
 * to download them. `ImportResult` decides from the counts and refusals whether anything came in
 * at all, and passes the pieces on. `CountLine` also serves `ImportProgress` while the import is
 * still running.
 */
import { CircleCheck, Download, TriangleAlert } from 'lucide-react'
import { saveCsv } from '@/lib/csv'
import { counted, formatNumber } from '@/lib/format'
import type { ImportRun, RefusedRow } from '@/shell/imports/importRuns'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/** `{ comercios_nuevos: ['nuevos', 'success', 'nuevo'] }`: the last one is said of a single record. */
export type CountLabels = Record<string, readonly [many: string, tone: Tone, one?: string]>

type CountLineProps = { counts: Record<string, number>; labels: CountLabels }

type RefusedLine = { fila?: number | null; motivo: string; datos?: Record<string, unknown> | null }

/** As the server's own forms answer. */
export const refusedRows = (lines: RefusedLine[]): RefusedRow[] =>
  lines.map(({ fila, motivo, datos }) => ({ row: fila, reason: motivo, data: datos }))

/** "120 nuevos · 14 actualizados": what the server has counted so far. */
export function CountLine({ counts, labels }: CountLineProps) {
  // The labels decide what shows and in which order; a count without a label is passed over. Zero
  // is a count and stays, in the neutral tone, while one the server hasn't named yet is left out.
  const known = Object.entries(labels).filter(([name]) => counts[name] !== undefined)
  if (known.length === 0) return null
  return (
    <ul className="flex flex-wrap gap-2">
      {known.map(([name, [many, tone, one = many]]) => (
        <li key={name}>
          <Badge tone={counts[name] ? tone : 'neutral'}>{counted(counts[name] ?? 0, one, many)}</Badge>
        </li>
      ))}
    </ul>
  )
}

/** Beyond these a file serves better than a list. */
const SHOWN = 100

/**
 * `onAgain` has to clear the finished run, as `ImportPanel` does with `forget`; otherwise the
 * result stays in place of the file field.
 */
type ImportResultProps = { run: ImportRun; kind: string; counts: CountLabels; onAgain: () => void }

/** What became of the rows: the counts, and each refused one with its reason. */
export function ImportResult({ run, kind, counts, onAgain }: ImportResultProps) {
  // Five refused rows with counts of `{ nuevos: 0 }`, or with no counts at all, give the warning.
  // Zero counts without a refusal still read as completed. A run read back from storage has no
  // `report`, so its button builds the file from `refused`.
  const { refused, fileName, report } = run
  // Some files are taken whole or not at all.
  const isInVain = refused.length > 0 && Object.values(run.counts).every(count => !count)
  return (
    <div className="flex flex-col gap-4">
      <p className="flex items-center gap-2 font-medium">
        {isInVain ? (
          <TriangleAlert className="size-5 shrink-0 text-warning-ink" aria-hidden />
        ) : (
          <CircleCheck className="size-5 shrink-0 text-success-ink" aria-hidden />
        )}
        <span className="truncate">
          {fileName}: {isInVain ? 'no se importó ninguna fila' : 'importación completada'}
        </span>
      </p>
      <CountLine counts={run.counts} labels={counts} />
      {refused.length > 0 && <RefusedRows rows={refused} />}
      <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
        {(report || refused.length > 0) && (
          <Button variant="outline" onClick={report ?? (() => saveRefused(kind, refused))}>
            <Download /> {report ? 'Descargar resultado' : 'Descargar filas rechazadas'}
          </Button>
        )}
        <Button onClick={onAgain}>Importar otro archivo</Button>
      </div>
    </div>
  )
}

function RefusedRows({ rows }: { rows: RefusedRow[] }) {
  // The heading counts all the rows, the list stops at `SHOWN`: 250 refusals give "250", a list of
  // 100 and the note below. A row without a number keeps an empty first cell so that the reasons
  // stay aligned. Empty values, and 0 or false with them, are dropped from the line of data.
  return (
    <section>
      <h4 className="mb-1.5 font-medium">
        {rows.length === 1 ? '1 fila rechazada' : `${formatNumber(rows.length)} filas rechazadas`}
      </h4>
      <ul
        {...scrollsByKeyboard}
        className="max-h-72 divide-y divide-border overflow-y-auto rounded-md border border-border"
      >
        {rows.slice(0, SHOWN).map(({ row, reason, data }, index) => (
          <li key={index} className="grid grid-cols-[4.5rem_minmax(0,1fr)] gap-x-3 px-3 py-2">
            <span className="text-muted-foreground tabular-nums">{row ? `Fila ${row}` : ''}</span>
            <span>{reason}</span>
            {data && (
              <span className="col-start-2 truncate text-muted-foreground text-xs">
                {Object.values(data).filter(Boolean).join(' · ')}
              </span>
            )}
          </li>
        ))}
      </ul>
      {rows.length > SHOWN && (
        <p className="mt-1.5 text-muted-foreground text-xs">Las demás están en el archivo.</p>
      )}
    </section>
  )
}

/** With the columns of the original first, so that the mended file can be imported as it is. */
function saveRefused(kind: string, rows: RefusedRow[]): void {
  // Rows may name different columns, so this takes the union in the order of first appearance:
  // `{a, b}` and `{b, c}` give a, b, c. Without any data the file has just `Fila` and `Motivo`.
  const columns = [...new Set(rows.flatMap(({ data }) => Object.keys(data ?? {})))]
  // Each line follows `columns`, with an empty cell where a row lacks one, then its number and
  // reason. The order must match the heading passed to `saveCsv`, or values land under the wrong
  // names.
  const cells = rows.map(({ row, reason, data }) => [
    ...columns.map(column => String(data?.[column] ?? '')),
    row,
    reason,
  ])
  saveCsv(`${kind}_rechazadas`, [...columns, 'Fila', 'Motivo'], cells)
}
