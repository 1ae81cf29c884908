/*
 * Shows a running import as two bars and the counts so far. It keeps no state: `ImportPanel`
 * renders it while the run is uploading or processing, and each new `run` redraws it.
 */
import { formatPercent } from '@/lib/format'
import { type CountLabels, CountLine } from '@/shell/imports/ImportResult'
import type { ImportRun } from '@/shell/imports/importRuns'
import { ProgressBar } from '@/ui/ProgressBar'

type ImportProgressProps = { run: ImportRun; counts: CountLabels }

/** How far an import is: the file on its way, then its rows. */
export function ImportProgress({ run, counts }: ImportProgressProps) {
  // Every phase but `uploading` reads as processing. Until the upload ends the second bar is held
  // at 0, whatever `processed` says, so the two bars fill one after the other.
  const isUploading = run.phase === 'uploading'
  return (
    <div className="flex flex-col gap-4" role="status">
      <p className="truncate font-medium">
        {isUploading ? 'Subiendo' : 'Procesando'} {run.fileName}
      </p>
      <Step name="Subida del archivo" share={run.uploaded} />
      <Step name="Filas procesadas" share={isUploading ? 0 : run.processed} />
      <CountLine counts={run.counts} labels={counts} />
      <p className="text-muted-foreground">
        Puedes seguir trabajando en otra pantalla. No cierres ni recargues esta pestaña hasta que termine.
      </p>
    </div>
  )
}

/**
 * `share` runs from 0 to 100 and feeds both the figure and the bar. `name` is the visible caption
 * and the bar's label too.
 */
function Step({ name, share }: { name: string; share: number }) {
  return (
    <div className="flex flex-col gap-1.5">
      <p className="flex justify-between text-muted-foreground">
        {name} <span className="text-foreground tabular-nums">{formatPercent(share, 0)}</span>
      </p>
      <ProgressBar value={share} label={name} />
    </div>
  )
}
