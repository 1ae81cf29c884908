import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import type { ConsoleMode, ConsoleOutputEntry } from '@/admin/model/serverTools'
import { loadConsoleHistory, saveConsoleHistory, withCommand } from '@/admin/serverTools/consoleHistory'
import { ResultTable } from '@/admin/serverTools/ResultTable'
import { counted } from '@/lib/format'
import { request } from '@/lib/http'
import { useTyped } from '@/offline/typed/useTyped'
import { FullHeight } from '@/shell/AppLayout'

type Run = { id: number; mode: ConsoleMode; cmd: string; answer?: ConsoleOutputEntry }

const PROMPTS: Record<ConsoleMode, [text: string, ink: string]> = {
  sql: ['sql>', 'text-[hsl(210_95%_70%)]'],
  artisan: ['art>', 'text-[hsl(142_65%_58%)]'],
}
const HINTS: Record<ConsoleMode, string> = {
  sql: 'Escribe una consulta SQL y presiona Ctrl+Enter.',
  artisan: 'Escribe un comando Artisan sin las palabras que lo inician, y presiona Ctrl+Enter.',
}
const SHORTCUTS = 5

async function answerTo(mode: ConsoleMode, cmd: string): Promise<ConsoleOutputEntry> {
  const [address, body] =
    mode === 'sql' ? [route('admin.db.sql'), { sql: cmd }] : [route('admin.db.artisan'), { command: cmd }]
  try {
    const { ok, status, data } = await request<Record<string, unknown>>('POST', address, { body })
    if (ok && typeof data === 'object' && data)
      return { ...data, type: data.type ?? 'artisan' } as ConsoleOutputEntry
    return { type: 'error', message: String(data?.error ?? data?.message ?? `HTTP ${status}`) }
  } catch (error) {
    return { type: 'error', message: error instanceof Error ? error.message : String(error) }
  }
}

/** Statements and commands for the server, each with its answer below it. */
export default function DbConsoleIndex() {
  const [mode, setMode] = useState<ConsoleMode>('sql')
  const [input, setInput] = useTyped('consola', '')
  const [runs, setRuns] = useState<Run[]>([])
  const [history, setHistory] = useState(loadConsoleHistory)
  const [position, setPosition] = useState(-1)
  const field = useRef<HTMLTextAreaElement>(null)
  const end = useRef<HTMLDivElement>(null)
  const nextId = useRef(0)
  const running = runs.some(({ answer }) => !answer)

  useEffect(() => field.current?.focus(), [])
  useEffect(() => {
    if (runs.length) end.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
  }, [runs])

  const execute = async () => {
    const cmd = input.trim()
    if (!cmd) return
    const next = withCommand(history, cmd)
    setHistory(next)
    saveConsoleHistory(next)
    setPosition(-1)
    setInput('')
    const id = nextId.current++
    setRuns(known => [...known, { id, mode, cmd }])
    const answer = await answerTo(mode, cmd)
    setRuns(known => known.map(run => (run.id === id ? { ...run, answer } : run)))
    field.current?.focus()
  }
  const browse = (to: number) => {
    setPosition(to)
    setInput(history[to] ?? '')
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) {
      event.preventDefault()
      void execute()
    }
    if (event.shiftKey) return
    if (event.key === 'ArrowUp') {
      event.preventDefault()
      browse(Math.min(position + 1, history.length - 1))
    }
    if (event.key === 'ArrowDown') {
      event.preventDefault()
      browse(Math.max(position - 1, -1))
    }
  }
  const [prompt, ink] = PROMPTS[mode]
  const button = 'rounded px-2.5 py-1 disabled:opacity-50'
  const plain = clsx(button, 'hover:bg-white/10')

  return (
    <FullHeight>
      <Head title="Consola DB / Artisan" />
      <section
        aria-label="Consola"
        className="-mr-(--dock) flex min-h-0 min-w-0 flex-1 flex-col bg-[hsl(222_40%_8%)] font-mono text-[hsl(210_25%_88%)] text-sm"
      >
        <header className="flex flex-wrap items-center gap-2 border-white/10 border-b py-2 pr-[calc(1rem+var(--dock))] pl-4">
          <span>Modo:</span>
          {(['sql', 'artisan'] as const).map(name => (
            <button
              key={name}
              type="button"
              aria-pressed={mode === name}
              onClick={() => setMode(name)}
              className={clsx(
                mode !== name && plain,
                mode === name && [
                  button,
                  'text-white',
                  name === 'sql' ? 'bg-[hsl(217_80%_42%)]' : 'bg-[hsl(142_70%_26%)]',
                ],
              )}
            >
              {name === 'sql' ? 'SQL' : 'Artisan'}
            </button>
          ))}
          <span className="ml-auto text-[hsl(215_16%_65%)] text-xs max-phone:hidden">
            Ctrl+Enter para ejecutar · ↑↓ historial
          </span>
          {runs.length > 0 && (
            <button type="button" className={plain} onClick={() => setRuns([])}>
              Limpiar
            </button>
          )}
        </header>
        <div className="min-h-0 flex-1 overflow-y-auto py-3 pr-[calc(1rem+var(--dock))] pl-4" role="log">
          {runs.length === 0 && <p className="text-[hsl(215_16%_65%)]">{HINTS[mode]}</p>}
          {runs.map(run => (
            <div key={run.id} className="mb-3">
              <pre className="wrap-anywhere whitespace-pre-wrap">
                <span className={PROMPTS[run.mode][1]}>{PROMPTS[run.mode][0]}</span> {run.cmd}
              </pre>
              {run.answer ? <Output entry={run.answer} /> : <p className="text-[hsl(215_16%_65%)]">...</p>}
            </div>
          ))}
          <div ref={end} />
        </div>
        <footer className="border-white/10 border-t py-3 pr-[calc(1rem+var(--dock))] pl-4">
          <div className="flex items-start gap-2">
            <span className={clsx('pt-2', ink)}>{prompt}</span>
            <textarea
              ref={field}
              aria-label={mode === 'sql' ? 'Consulta SQL' : 'Comando'}
              className="min-w-0 flex-1 resize-none rounded bg-white/5 p-2 outline-none focus:bg-white/10"
              rows={Math.min(12, Math.max(3, input.split('\n').length))}
              spellCheck={false}
              autoCapitalize="off"
              placeholder={mode === 'sql' ? 'SELECT * FROM users LIMIT 10' : 'migrate:status'}
              value={input}
              onChange={event => {
                setInput(event.target.value)
                setPosition(-1)
              }}
              onKeyDown={onKeyDown}
            />
            <button
              type="button"
              className={clsx(button, 'bg-white/10 py-2 hover:bg-white/20')}
              disabled={running || !input.trim()}
              onClick={() => void execute()}
            >
              {running ? '...' : 'Ejecutar'}
            </button>
          </div>
          {history.length > 0 && (
            <div className="mt-2 flex flex-wrap gap-1.5">
              {history.slice(0, SHORTCUTS).map(command => (
                <button
                  key={command}
                  type="button"
                  title={command}
                  className="max-w-full truncate rounded bg-white/5 px-2 py-0.5 text-xs hover:bg-white/15"
                  onClick={() => {
                    setInput(command)
                    field.current?.focus()
                  }}
                >
                  {command.length > 40 ? `${command.slice(0, 40)}…` : command}
                </button>
              ))}
            </div>
          )}
        </footer>
      </section>
    </FullHeight>
  )
}

function Output({ entry }: { entry: ConsoleOutputEntry }) {
  const text = 'wrap-anywhere whitespace-pre-wrap'
  switch (entry.type) {
    case 'error':
      return (
        <pre className={clsx(text, 'rounded bg-[hsl(0_80%_40%/0.15)] p-2 text-[hsl(0_90%_75%)]')}>
          {entry.message}
        </pre>
      )
    case 'write':
      return (
        <p className="text-[hsl(142_65%_58%)]">
          OK — {counted(entry.affected ?? 0, 'fila afectada', 'filas afectadas')} — {entry.time}ms
        </p>
      )
    case 'artisan':
      return (
        <pre
          className={clsx(text, entry.exitCode === 0 ? 'text-[hsl(142_65%_58%)]' : 'text-[hsl(45_93%_60%)]')}
        >
          {entry.output}
        </pre>
      )
    case 'select':
      return <Rows entry={entry} />
    default:
      return null
  }
}

function Rows({ entry }: { entry: Extract<ConsoleOutputEntry, { type: 'select' }> }) {
  const { columns, rows, count, time, more } = entry
  return (
    <div>
      <p className="text-[hsl(215_16%_65%)]">
        {counted(count, 'fila')} — {time}ms
      </p>
      {rows.length === 0 ? <p>(sin resultados)</p> : <ResultTable columns={columns} rows={rows} />}
      {more && <p className="text-[hsl(45_93%_60%)]">Hay más filas: se muestran las primeras {count}.</p>}
    </div>
  )
}
