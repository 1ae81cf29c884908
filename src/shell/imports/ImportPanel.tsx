import { Download, FileUp } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { type Cell, saveCsv } from '@/lib/csv'
import type { FileRules } from '@/lib/files'
import { useTyped } from '@/offline/typed/useTyped'
import { FilesField } from '@/shell/files/FilesField'
import { checkSheet } from '@/shell/imports/checkSheet'
import { ImportProgress } from '@/shell/imports/ImportProgress'
import { type CountLabels, ImportResult } from '@/shell/imports/ImportResult'
import { type ImportEnd, type ImportJob, isRunning, useImport } from '@/shell/imports/importRuns'
import { Alert } from '@/ui/Alert'
import { Button, buttonClass } from '@/ui/Button'

/** A file of the server, or a small table made here. */
type Example = { href: string } | { name: string; heading: string[]; rows: Cell[][] }

type ImportPanelProps = Pick<FileRules, 'accept' | 'maxMB' | 'otherKind'> & {
  /** Names the import on this device, and the file of its refused rows: `comercios`. */
  kind: string
  /** `inBatches(…)` or `inOneCall(…)`. */
  job: ImportJob
  /** What the server's counts are called, in the order in which they show. */
  counts: CountLabels
  example?: Example
  /** Columns without which nothing can be imported. */
  columns?: string[]
  /** Said when the button is pressed without a file. Without it the button waits for one. */
  missing?: string
  /** Shows what the chosen file holds. */
  preview?: (file: File) => ReactNode
  end?: ImportEnd
  /** What else the import wants to know: fields above the button. */
  children?: ReactNode
}

/**
 * Rows from a spreadsheet: choice, checks, progress, and what became of them. It goes on when its person leaves the
 * screen and shows the result when they return.
 */
export function ImportPanel(props: ImportPanelProps) {
  const { kind, job, counts, example, columns, missing, preview, end, children } = props
  const { accept = '.xlsx,.xls,.csv', maxMB = 10, otherKind } = props
  const { run, start, forget } = useImport(kind)
  const [file, setFile] = useTyped<File | null>('importación', null, kind)
  const [complaint, setComplaint] = useState<string>()

  /** A large file takes its time: whoever presses the button meanwhile has pressed it. */
  const looking = useRef<Promise<Looked>>(undefined)
  const choose = async ([chosen]: File[]) => {
    const look = lookAt(chosen, columns)
    looking.current = look
    const { file, trouble } = await look
    if (looking.current !== look) return
    looking.current = undefined
    setComplaint(trouble)
    setFile(file)
  }
  const begin = async (chosen: File) => {
    if (await start(chosen, job, end)) setFile(now => (now === chosen ? null : now))
  }
  const press = async () => {
    const looked = await looking.current
    const chosen = looked ? looked.file : file
    if (chosen) void begin(chosen)
    else if (!looked?.trouble) setComplaint(missing)
  }
  if (run && isRunning(run)) return <ImportProgress run={run} counts={counts} />
  if (run?.phase === 'completed') {
    return <ImportResult run={run} kind={kind} counts={counts} onAgain={forget} />
  }
  return (
    <div className="flex flex-col gap-4">
      {run?.complaint && <Alert tone="error">{run.complaint}</Alert>}
      <FilesField
        label="Archivo"
        accept={accept}
        maxMB={maxMB}
        otherKind={otherKind}
        most={1}
        files={file ? [file] : []}
        onChange={files => void choose(files)}
        error={complaint}
      />
      {file && preview?.(file)}
      {children}
      <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
        {example && <ExampleButton example={example} />}
        <Button disabled={!file && !missing} onClick={() => void press()}>
          <FileUp /> Importar
        </Button>
      </div>
    </div>
  )
}

type Looked = { file: File | null; trouble?: string }

async function lookAt(chosen: File | undefined, columns?: string[]): Promise<Looked> {
  const trouble = chosen && (await checkSheet(chosen, columns))
  return { file: trouble || !chosen ? null : chosen, trouble }
}

function ExampleButton({ example }: { example: Example }) {
  const content = (
    <>
      <Download /> Descargar ejemplo
    </>
  )
  if ('href' in example) {
    return (
      <a href={example.href} download className={buttonClass({ variant: 'outline' })}>
        {content}
      </a>
    )
  }
  const { name, heading, rows } = example
  return (
    <Button variant="outline" onClick={() => saveCsv(name, heading, rows)}>
      {content}
    </Button>
  )
}
