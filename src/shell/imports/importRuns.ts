import { useSyncExternalStore } from 'react'
import { messageOf } from '@/lib/device/failure'
import { currentUser } from '@/offline/queue/currentUser'
import { markUnsavedInput } from '@/offline/queue/unsavedInput'
import { appToast } from '@/ui/toast'

export type RefusedRow = {
  /** Its line in the file, where the server names it. */
  row?: number | string | null
  reason: string
  /** The row's own values by column, so that it can be mended and sent again. */
  data?: Record<string, unknown> | null
}

export type ImportRun = {
  fileName: string
  phase: 'uploading' | 'processing' | 'completed' | 'failed'
  /** Both from 0 to 100. */
  uploaded: number
  processed: number
  /** What the server counts, by its own names. */
  counts: Record<string, number>
  refused: RefusedRow[]
  /** Saves what the server said of every row, in the place of the refused ones. */
  report?: () => void
  /** Why it failed. */
  complaint?: string
}

export type TellImport = (news: Partial<Omit<ImportRun, 'fileName' | 'complaint'>>) => void

/** Carries one import through to its end, telling how it goes; fails with the text that the person reads. */
export type ImportJob = (file: File, tell: TellImport) => Promise<void>

/** What is said at the end, in the place of the common words for those who are elsewhere by then. */
export type ImportEnd = {
  done?: (run: ImportRun) => void
  /** `cause`: what the complaint was made of, such as the server's refusal. */
  failed?: (complaint: string, cause: unknown) => void
}

/** Kept here and not in a screen: an import goes on while its person works elsewhere, and its result waits for them. */
const runs = new Map<string, ImportRun>()
const watchers = new Map<string, Set<() => void>>()

/** Whoever signs in next on this device finds none of it. */
const ownKey = (kind: string) => `${currentUser()?.user ?? ''}/${kind}`

export const isRunning = (run: ImportRun | undefined) =>
  run?.phase === 'uploading' || run?.phase === 'processing'

/** The import of a kind (`comercios`): under way, ended, or none. */
export function useImport(kind: string) {
  const key = ownKey(kind)
  const subscribe = (changed: () => void) => {
    const watching = watchers.get(key) ?? new Set()
    watchers.set(key, watching.add(changed))
    return () => void watching.delete(changed)
  }
  return {
    run: useSyncExternalStore(subscribe, () => runs.get(key)),
    start: (file: File, job: ImportJob, end?: ImportEnd) => void runImport(key, file, job, end),
    /** Makes room for the next one. */
    forget: () => put(key, undefined),
  }
}

async function runImport(key: string, file: File, job: ImportJob, end: ImportEnd = {}): Promise<void> {
  if (isRunning(runs.get(key))) return
  let run: ImportRun = {
    fileName: file.name,
    phase: 'uploading',
    uploaded: 0,
    processed: 0,
    counts: {},
    refused: [],
  }
  const tell = (news: Partial<ImportRun>) => {
    run = { ...run, ...news }
    put(key, run)
  }
  tell({})
  const release = holdPage()
  try {
    await job(file, tell)
    tell({ phase: 'completed', processed: 100 })
    if (end.done) end.done(run)
    else if (!watchers.get(key)?.size) appToast.success('Importación completada', file.name)
  } catch (failure) {
    const complaint = messageOf(failure, 'Error al procesar el archivo')
    tell({ phase: 'failed', complaint })
    if (end.failed) end.failed(complaint, (failure as Error).cause)
    else if (!watchers.get(key)?.size) appToast.error('La importación se detuvo', complaint)
  }
  release()
}

function put(key: string, run: ImportRun | undefined): void {
  if (run) runs.set(key, run)
  else runs.delete(key)
  for (const changed of watchers.get(key) ?? []) changed()
}

/** A reload would end the import halfway. The client makes none by itself meanwhile, and the browser asks first. */
function holdPage(): () => void {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault()
  const settle = markUnsavedInput()
  window.addEventListener('beforeunload', ask)
  return () => {
    window.removeEventListener('beforeunload', ask)
    settle()
  }
}
