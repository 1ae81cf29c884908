import { useEffect, useState } from 'react'
import { readCsv } from '@/lib/csv'
import { moreBeside } from '@/ui/moreBeside'

const EXAMPLE = [
  ['N° Incidente', 'N° QPL'],
  ['Ejemplo: 123', 'Ejemplo: QPL456789'],
]
const LINES = 6
/** Files may be long, and only their beginning is shown. */
const BEGINNING = 65_536

/** The first lines of a CSV file that pairs incidents with numbers; of a workbook only what it should look like. */
export function NumbersPreview({ file }: { file: File }) {
  const [read, setRead] = useState<{ file: File; rows: string[][] }>()
  const isText = file.type === 'text/csv' || file.name.endsWith('.csv')
  useEffect(() => {
    if (!isText) return
    let isNewest = true
    void firstRows(file).then(rows => isNewest && setRead({ file, rows }))
    return () => {
      isNewest = false
    }
  }, [file, isText])

  const rows = isText ? (read?.file === file ? read.rows : []) : EXAMPLE
  if (!rows.length) return null
  return (
    <section
      ref={moreBeside}
      aria-label="Vista previa"
      className="overflow-x-auto rounded-md border border-border"
    >
      <table className="w-full text-left">
        <tbody>
          {rows.map((row, index) => (
            <tr key={index} className="border-border border-b last:border-0 first:bg-muted first:font-medium">
              {row.map((cell, column) => (
                <td key={column} className="max-w-48 truncate px-3 py-1.5">
                  {cell}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}

async function firstRows(file: File): Promise<string[][]> {
  const bytes = new Uint8Array(await file.slice(0, BEGINNING).arrayBuffer())
  // A letter that was cut in two would make the whole text look like one of another alphabet.
  const end = file.size > BEGINNING ? bytes.lastIndexOf(10) + 1 || bytes.length : bytes.length
  const rows = await readCsv(new Blob([bytes.subarray(0, end)]))
  return rows
    .slice(0, LINES)
    .map(row => row.map(cell => cell.replaceAll('"', '')))
    .filter(row => row.length >= 2)
}
