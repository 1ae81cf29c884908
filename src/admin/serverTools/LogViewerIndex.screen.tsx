import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { Pause, Play, RefreshCw, ScrollText, Search, Trash2 } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { LOG_LEVELS, type LogEntry } from '@/admin/model/serverTools'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { EndlessList } from '@/ui/EndlessList'
import { Input, NativeSelect } from '@/ui/Field'

const EVERY = 3000
const MOST = 5000

type Level = (typeof LOG_LEVELS)[number]
type Numbered = LogEntry & { id: number }

/** The panel is dark in both themes, as terminals are. */
const BADGES: Record<Level, string> = {
  emergency: 'bg-[hsl(0_85%_25%)] text-white',
  alert: 'bg-[hsl(0_80%_33%)] text-white',
  critical: 'bg-[hsl(0_72%_42%)] text-white',
  error: 'bg-[hsl(0_72%_42%)] text-white',
  warning: 'bg-[hsl(45_93%_50%)] text-black',
  notice: 'bg-[hsl(217_80%_45%)] text-white',
  info: 'bg-[hsl(200_90%_34%)] text-white',
  debug: 'bg-[hsl(220_9%_40%)] text-white',
}
const ROWS: Partial<Record<Level, string>> = {
  emergency: 'border-[hsl(0_80%_45%)] bg-[hsl(0_80%_35%/0.45)]',
  alert: 'border-[hsl(0_80%_45%)] bg-[hsl(0_80%_35%/0.35)]',
  critical: 'border-[hsl(0_75%_60%)] bg-[hsl(0_80%_35%/0.25)]',
  error: 'border-[hsl(0_75%_60%)] bg-[hsl(0_80%_35%/0.12)]',
  warning: 'border-[hsl(45_90%_50%)] bg-[hsl(45_80%_30%/0.2)]',
  debug: 'opacity-60',
}
const isLevel = (level: string): level is Level => (LOG_LEVELS as readonly string[]).includes(level)
const CHIPS: Level[] = ['error', 'warning', 'info', 'debug']

type LogViewerIndexProps = { initialEntries?: LogEntry[]; cursor?: number }

/** The server's log while it is written. */
export default function LogViewerIndex({ initialEntries = [], cursor: start = 0 }: LogViewerIndexProps) {
  const nextId = useRef(initialEntries.length)
  const [entries, setEntries] = useState<Numbered[]>(() =>
    initialEntries.map((entry, id) => ({ ...entry, id })),
  )
  const cursor = useRef(start)
  const [live, setLive] = useState(true)
  const [isAnswered, setAnswered] = useState(true)
  const [search, setSearch] = useState('')
  const [level, setLevel] = useState('todos')
  const [expanded, setExpanded] = useState<ReadonlySet<number>>(new Set())
  const [autoScroll, setAutoScroll] = useState(true)
  /** A list opens at its end: so it does whenever it is to follow again. */
  const [opening, setOpening] = useState(0)

  const poll = useEffectEvent(async (signal: AbortSignal) => {
    try {
      const query = { cursor: cursor.current }
      const reply = await call<{ entries?: LogEntry[]; cursor?: number }>('GET', route('admin.logs.poll'), {
        query,
        signal,
        timeout: 10_000,
      })
      if (signal.aborted) return
      if (reply.cursor !== undefined) cursor.current = reply.cursor
      const news = (reply.entries ?? []).map(entry => ({ ...entry, id: nextId.current++ }))
      if (news.length) setEntries(known => [...known, ...news].slice(-MOST))
      setAnswered(true)
    } catch {
      if (!signal.aborted) setAnswered(false)
    }
  })
  useEffect(() => {
    if (!live) return
    const watching = new AbortController()
    let timer: ReturnType<typeof setTimeout>
    // Each question waits for the answer before it, so that no entry comes twice.
    const plan = () => {
      timer = setTimeout(
        () => void poll(watching.signal).finally(() => watching.signal.aborted || plan()),
        EVERY,
      )
    }
    plan()
    return () => {
      watching.abort()
      clearTimeout(timer)
    }
  }, [live])

  const counts = useMemo(() => {
    const counts: Record<string, number> = {}
    for (const { level } of entries) counts[level] = (counts[level] ?? 0) + 1
    return counts
  }, [entries])
  const shown = useMemo(() => {
    const text = search.toLowerCase()
    return entries.filter(
      entry =>
        (level === 'todos' || entry.level === level) &&
        (!text || `${entry.message}\n${entry.extra ?? ''}`.toLowerCase().includes(text)),
    )
  }, [entries, level, search])

  const toggle = (id: number) => {
    const next = new Set(expanded)
    if (!next.delete(id)) next.add(id)
    setExpanded(next)
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Log Viewer"
          subtitle="El log del servidor en tiempo real, consultado cada 3 segundos"
          icon={<ScrollText />}
          backHref={route('admin.configuraciones.index')}
        />
      }
    >
      <Head title="Log Viewer" />
      <div className="flex flex-wrap items-center gap-2">
        <Button variant={live ? 'destructive' : 'default'} onClick={() => setLive(!live)}>
          {live ? <Pause /> : <Play />} {live ? 'Pausar' : 'Reanudar'}
        </Button>
        <Button variant="outline" onClick={() => setEntries([])}>
          <Trash2 /> Limpiar
        </Button>
        <Button
          variant={autoScroll ? 'secondary' : 'outline'}
          aria-pressed={autoScroll}
          onClick={() => {
            setAutoScroll(!autoScroll)
            if (!autoScroll) setOpening(opening + 1)
          }}
        >
          <RefreshCw /> Auto-scroll {autoScroll ? 'ON' : 'OFF'}
        </Button>
        <NativeSelect
          aria-label="Nivel"
          className="w-auto!"
          value={level}
          options={[
            { value: 'todos', label: 'Todos' },
            ...LOG_LEVELS.map(name => ({
              value: name,
              label: `${name[0]!.toUpperCase()}${name.slice(1)}${counts[name] ? ` (${counts[name]})` : ''}`,
            })),
          ]}
          onChange={event => setLevel(event.target.value)}
        />
        <span className="relative min-w-48 flex-1">
          <Search
            className="absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            type="search"
            aria-label="Buscar en mensajes"
            placeholder="Buscar en mensajes..."
            className="pl-9"
            value={search}
            onChange={event => setSearch(event.target.value)}
          />
        </span>
        <span className="flex items-center gap-2 text-muted-foreground tabular-nums">
          {live && (
            <span className="flex items-center gap-1.5" role="status">
              <span
                className={clsx(
                  'size-2 rounded-full',
                  isAnswered ? 'animate-pulse bg-success' : 'bg-muted-foreground',
                )}
                aria-hidden
              />
              {isAnswered ? 'En vivo' : 'Sin respuesta'}
            </span>
          )}
          {counted(shown.length, 'entrada')}
        </span>
      </div>
      <div className="flex flex-wrap gap-2">
        {CHIPS.filter(name => counts[name]).map(name => (
          <button
            key={name}
            type="button"
            aria-pressed={level === name}
            onClick={() => setLevel(level === name ? 'todos' : name)}
            className={clsx(
              'rounded-full px-2.5 py-0.5 font-medium text-xs tabular-nums',
              BADGES[name],
              level === name && 'outline-2 outline-primary outline-offset-2',
            )}
          >
            {name}: {counts[name]}
          </button>
        ))}
      </div>
      <EndlessList
        key={opening}
        label="Log del servidor"
        className="h-[70dvh] rounded-md bg-[hsl(222_40%_8%)] font-mono text-[hsl(210_25%_88%)] text-xs"
        items={shown}
        followsAll={autoScroll}
        empty={
          <p className="p-4 text-[hsl(215_16%_65%)]">{live ? 'Esperando entradas...' : 'Sin resultados'}</p>
        }
      >
        {entry => <LogRow entry={entry} isOpen={expanded.has(entry.id)} onToggle={() => toggle(entry.id)} />}
      </EndlessList>
    </AppLayout>
  )
}

function LogRow({ entry, isOpen, onToggle }: { entry: Numbered; isOpen: boolean; onToggle: () => void }) {
  const { timestamp, level, message, extra } = entry
  const known = isLevel(level)
  const line = (
    <>
      <span className="w-36 shrink-0 max-phone:w-full">{timestamp}</span>
      <span
        className={clsx(
          'shrink-0 rounded px-1.5 text-center font-semibold text-[0.625rem] uppercase leading-5 phone:w-20',
          known ? BADGES[level] : BADGES.debug,
        )}
      >
        {level}
      </span>
      <span className="min-w-0 flex-1 break-all text-left">{message}</span>
      {extra && <span aria-hidden>{isOpen ? '▲' : '▼'}</span>}
    </>
  )
  const look = 'flex w-full items-start gap-2 px-3 py-1 text-left max-phone:flex-wrap'
  return (
    <div className={clsx('border-transparent border-l-2', known && ROWS[level])}>
      {extra ? (
        <button type="button" aria-expanded={isOpen} className={look} onClick={onToggle}>
          {line}
        </button>
      ) : (
        <div className={look}>{line}</div>
      )}
      {isOpen && extra && (
        <pre className="wrap-anywhere whitespace-pre-wrap pr-3 pb-2 pl-3 phone:pl-63">{extra.trim()}</pre>
      )}
    </div>
  )
}
