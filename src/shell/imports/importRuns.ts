import { useSyncExternalStore } from 'react'
import { messageOf } from '@/lib/device/failure'
import { readOwn, readStored, removeOwn, removeStored, session, writeOwn, writeStored } from '@/lib/storage'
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

type TellImport = (news: Partial<Omit<ImportRun, 'fileName' | 'complaint'>>) => void

/** Carries one import through to its end, telling how it goes; fails with the text that the person reads. */
export type ImportJob = (file: File, tell: TellImport) => Promise<void>

/** What is said at the end, in the place of the common words for those who are elsewhere by then. */
export type ImportEnd = {
  done?: (run: ImportRun) => void
  /** `cause`: what the complaint was made of, such as the server's refusal. */
  failed?: (complaint: string, cause: unknown) => void
}

/** Nobody knows how far the server came. */
export const CUT_OFF = 'Error de conexión. Verifique su conexión a internet.'

/** Kept here and not in a screen: an import goes on while its person works elsewhere, and its result waits for them. */
const runs = new Map<string, ImportRun>()
const watchers = new Map<string, Set<() => void>>()

/** Whoever signs in next on this device finds none of it. */
const ownKey = (kind: string) => `${currentUser()?.user ?? ''}/${kind}`

export const isRunning = (run: ImportRun | undefined) =>
  run?.phase === 'uploading' || run?.phase === 'processing'

type Outcome = Pick<ImportRun, 'fileName' | 'counts' | 'refused'>

/** The import of a kind (`comercios`): under way, ended, or none. */
export function useImport(kind: string) {
  const key = ownKey(kind)
  const subscribe = (changed: () => void) => {
    const watching = watchers.get(key) ?? new Set()
    watchers.set(key, watching.add(changed))
    return () => void watching.delete(changed)
  }
  const forget = () => {
    removeOwn(storedAs(kind))
    put(key, undefined)
  }
  return {
    run: useSyncExternalStore(subscribe, () => presentRun(kind, key)),
    /** Gives whether it came to its end. */
    start: (file: File, job: ImportJob, end?: ImportEnd) => runImport(kind, key, file, job, end),
    /** For a file that went out with a form of its own: what became of it waits like any other result. */
    keep: (outcome: Outcome) => {
      const run: ImportRun = { ...outcome, phase: 'completed', uploaded: 100, processed: 100 }
      put(key, run)
      store(kind, run)
    },
    /** Makes room for the next one. */
    forget,
    /** When its dialog closes: what was refused stays until somebody goes on to another file. */
    leave: () => {
      const run = runs.get(key)
      if (run && !isRunning(run) && !run.refused.length) forget()
    },
  }
}

const storedAs = (kind: string) => `importacion ${kind}`
const underWay = (key: string) => `importacion en curso ${key}`
/** More rows would fill the browser's storage; the page itself has them all. */
const STORED_ROWS = 300

function store(kind: string, { report: _, ...run }: ImportRun): void {
  if (run.refused.length) writeOwn(storedAs(kind), { ...run, refused: run.refused.slice(0, STORED_ROWS) })
}

const lookedFor = new Set<string>()

/** After a reload: the result that somebody may still be working through, or word of an import that it broke off. */
function presentRun(kind: string, key: string): ImportRun | undefined {
  if (!runs.has(key) && !lookedFor.has(key)) {
    const kept = readOwn<ImportRun>(storedAs(kind)) ?? brokenOff(key)
    if (kept) runs.set(key, kept)
  }
  lookedFor.add(key)
  return runs.get(key)
}

function brokenOff(key: string): ImportRun | undefined {
  const fileName = readStored<string>(underWay(key), session)
  if (!fileName) return undefined
  removeStored(underWay(key), session)
  const complaint = `La importación de ${fileName} se interrumpió al recargar la página. Revisa qué quedó importado antes de repetirla.`
  return { ...begun(fileName), phase: 'failed', complaint }
}

const begun = (fileName: string): ImportRun => ({
  fileName,
  phase: 'uploading',
  uploaded: 0,
  processed: 0,
  counts: {},
  refused: [],
})

/** The newest import of each kind: an older one that was given up has nothing more to say. */
const newest = new Map<string, object>()

async function runImport(
  kind: string,
  key: string,
  file: File,
  job: ImportJob,
  end: ImportEnd = {},
): Promise<boolean> {
  if (isRunning(runs.get(key))) return false
  const own = {}
  newest.set(key, own)
  let run = begun(file.name)
  const tell = (news: Partial<ImportRun>) => {
    run = { ...run, ...news }
    if (newest.get(key) === own) put(key, run)
  }
  const fail = (complaint: string, cause?: unknown) => {
    tell({ phase: 'failed', complaint })
    if (end.failed) end.failed(complaint, cause)
    else if (!watchers.get(key)?.size) appToast.error('La importación se detuvo', complaint)
  }
  tell({})
  const release = holdPage()
  writeStored(underWay(key), file.name, session)
  // The browser may wait for minutes before it gives a request up.
  const lost = () => fail(CUT_OFF)
  window.addEventListener('offline', lost, { once: true })
  try {
    await job(file, tell)
    tell({ phase: 'completed', processed: 100, complaint: undefined })
    store(kind, run)
    if (end.done) end.done(run)
    else if (!watchers.get(key)?.size) appToast.success('Importación completada', file.name)
  } catch (failure) {
    if (run.phase !== 'failed')
      fail(messageOf(failure, 'Error al procesar el archivo'), (failure as Error).cause)
  }
  window.removeEventListener('offline', lost)
  removeStored(underWay(key), session)
  release()
  return run.phase === 'completed'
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
