import { CircleHelp } from 'lucide-react'
import { createContext, type ReactNode, use, useEffect, useRef } from 'react'
import type { ConfiguratorProps, OfferedNode, SetConfig } from '@/messaging/flowBuilder/nodeRegistry'
import { Words } from '@/messaging/flowBuilder/panels/parts/Words'
import type { NodeConfig } from '@/messaging/model/flows'
import { Button } from '@/ui/Button'
import { Popover } from '@/ui/Popover'
import { appToast } from '@/ui/toast'

export type Help = {
  title: string
  text: string
  /** A bold label, and what follows it. */
  lines?: [label: string, text: string][]
  notes?: string[]
  /** The variables that the step writes. */
  variables?: string[]
}

type PanelState = {
  config: NodeConfig
  onChange: SetConfig
  set: (name: string, value: unknown) => void
  /** Chosen variables go to this field from now on. */
  aim: (name: string) => void
  /** How much a field holds: a chosen variable that doesn't fit stays out. */
  limit: (name: string, most: number) => void
  /** Fields that get the focus are aimed at too. */
  followsFocus: boolean
  openVariables?: () => void
  nodes: OfferedNode[]
}

const PanelContext = createContext<PanelState | null>(null)

/** What the fields of a panel share: they find their values themselves. */
export function usePanel(): PanelState {
  const panel = use(PanelContext)
  if (!panel) throw new Error('Fields of a step stand in its `Panel`.')
  return panel
}

/** A value as a text field shows it. */
export const textOf = (value: unknown): string => (typeof value === 'object' ? '' : String(value ?? ''))

type PanelProps = {
  of: ConfiguratorProps
  title?: string
  help?: Help
  /** The field that takes chosen variables at first: null for none yet. Without it the panel takes none. */
  target?: string | null
  followsFocus?: boolean
  children: ReactNode
}

/** One kind of step: its title with help, and its fields. */
export function Panel({ of, title, help, target, followsFocus = false, children }: PanelProps) {
  const { config, onChange, setMostrarModalVariables, registerInsertHandler, nodosDisponibles = [] } = of
  const aimed = useRef(target)
  const limits = useRef<Partial<Record<string, number>>>({})
  const takesVariables = target !== undefined
  useEffect(() => {
    if (!takesVariables || !registerInsertHandler) return
    registerInsertHandler((text, config, setConfig) => {
      const name = aimed.current
      if (!name) return
      const most = limits.current[name]
      if (most && textOf(config[name]).length + text.length > most)
        appToast.error('La variable no cabe', `Este texto admite ${most} caracteres.`)
      else setConfig(now => ({ ...now, [name]: textOf(now[name]) + text }))
    })
    return () => registerInsertHandler(null)
  }, [takesVariables, registerInsertHandler])

  const state: PanelState = {
    config,
    onChange,
    // Built on what stands there by then: an upload or a colleague's link may have come in between.
    set: (name, value) => onChange(now => ({ ...now, [name]: value })),
    aim: name => {
      aimed.current = name
    },
    limit: (name, most) => {
      limits.current[name] = most
    },
    followsFocus,
    openVariables: setMostrarModalVariables && (() => setMostrarModalVariables(true)),
    nodes: nodosDisponibles,
  }
  return (
    <PanelContext value={state}>
      <div className="flex flex-col gap-4">
        {title && (
          <header className="flex items-center gap-1 font-medium">
            {title}
            {help && <HelpButton {...help} />}
          </header>
        )}
        {children}
      </div>
    </PanelContext>
  )
}

export function HelpButton({ title, text, lines = [], notes = [], variables = [] }: Help) {
  return (
    <Popover
      align="start"
      title={title}
      className="w-80"
      trigger={
        <Button variant="ghost" size="icon" aria-label={`Ayuda: ${title}`}>
          <CircleHelp />
        </Button>
      }
    >
      <div className="flex flex-col gap-2 px-4 pt-1 pb-4 text-sm">
        <p>
          <Words>{text}</Words>
        </p>
        {lines.length > 0 && (
          <ul className="flex flex-col gap-1 rounded-md bg-muted p-2.5 text-xs">
            {lines.map(([label, words]) => (
              <li key={label}>
                <strong>{label}</strong> <Words>{words}</Words>
              </li>
            ))}
          </ul>
        )}
        {notes.map(note => (
          <p key={note} className="text-muted-foreground text-xs">
            <Words>{note}</Words>
          </p>
        ))}
        {variables.length > 0 && (
          <p className="text-xs">
            {variables.length > 1 ? 'Variables: ' : 'Variable: '}
            <Words>{variables.map(name => `{{${name}}}`).join(', ')}</Words>
          </p>
        )}
      </div>
    </Popover>
  )
}
