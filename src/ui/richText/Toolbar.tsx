/*
 * Draws the formatting tools and the menus above them, and sends each press where it belongs.
 * `press` opens a question, switches a view, writes the date or passes the tool on to `surface`.
 * What is lit, disabled or selected is worked out on each render from `now`, `asked`, `views` and
 * `surface`. The only state kept here is whether the tools are unfolded on a phone.
 */
import clsx from 'clsx'
import { ChevronDown, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { Menu, MenuItem } from '@/ui/Menu'
import type { Act, Mark, Now, Surface } from '@/ui/richText/surface'
import {
  BUTTONS,
  isSelect,
  type Question,
  SELECTS,
  type Tool,
  type ToolMenu,
  type View,
} from '@/ui/richText/tools'

type ToolbarProps = {
  tools: Tool[]
  menus: ToolMenu[]
  /**
   * While this is null, all tools are disabled except the views.
   */
  surface: Surface | null
  now: Now
  /** The row below the tools that stands open. */
  asked: Question | null
  onAsk: (question: Question) => void
  views: View[]
  onView: (view: View) => void
}

/**
 * The names have to agree with `Question`, because `press` casts on the strength of this set. They
 * are plain strings so that any tool can be looked up. A question left out would go to
 * `surface.press` instead of opening its row.
 */
const QUESTIONS = new Set<string>([
  'link',
  'anchor',
  'picture',
  'video',
  'symbol',
  'search',
  'color',
  'ground',
])
/**
 * Membership here also keeps a tool enabled without a surface, as `isOff` shows.
 */
const VIEWS = new Set<string>(['source', 'fullScreen', 'preview', 'blocks'])

export function Toolbar(props: ToolbarProps) {
  const { tools, menus, surface, now, asked, onAsk, views, onView } = props
  // Toolbar and menus share this, so a tool does the same from either place. The last branch takes
  // whatever the earlier ones didn't claim.
  const press = (tool: keyof typeof BUTTONS) => {
    if (QUESTIONS.has(tool)) onAsk(tool as Question)
    else if (VIEWS.has(tool)) onView(tool as View)
    else if (tool === 'date') surface?.insertText(formatDateTime(new Date()))
    else surface?.press(tool as Mark | Act)
  }
  // A tool is lit for one of three reasons: its mark is on in the text, its question stands open,
  // or its view is on.
  const isOn = (tool: string) =>
    now.on.some(mark => mark === tool) || asked === tool || views.some(view => view === tool)
  const isOff = (tool: string) => !VIEWS.has(tool) && (!surface || now.off.some(act => act === tool))
  // Within a table its own tools take the place of the one that makes it.
  const isInList = now.on.includes('bullets') || now.on.includes('numbers')
  // Each tool becomes none, one or three. Outside a list `listStyle` disappears, and inside a
  // table "bold, table" becomes "bold, row, column, noTable".
  const shown = tools.flatMap(tool => {
    if (tool === 'listStyle' && !isInList) return []
    return tool === 'table' && now.on.includes('inTable') ? (['row', 'column', 'noTable'] as const) : [tool]
  })
  // On phones one row of them leaves room for the text, until somebody looks for another one.
  const [isUnfolded, setUnfolded] = useState(false)
  return (
    // In a dialog whose form is longer than the window, the tools stay above the text.
    <div className="relative rounded-t-[inherit] border-border border-b bg-card in-[[role=dialog]]:sticky in-[[role=dialog]]:top-0 in-[[role=dialog]]:z-10">
      {menus.length > 0 && (
        <div className="flex flex-wrap gap-0.5 px-1 pt-1">
          {menus.map(({ label, tools }) => (
            <Menu
              key={label}
              align="start"
              trigger={
                <button
                  type="button"
                  className="flex h-8 items-center gap-1 rounded-sm px-2 hover:bg-muted max-phone:h-11"
                >
                  {label}
                  <ChevronDown className="size-3.5 text-muted-foreground" aria-hidden />
                </button>
              }
            >
              {tools.map(tool => {
                // Menus leave out separators and selects. The check also narrows the type, since
                // `BUTTONS` is looked up right after it.
                if (tool === '|' || isSelect(tool)) return null
                const [Icon, name] = BUTTONS[tool]
                return (
                  <MenuItem key={tool} icon={<Icon />} disabled={isOff(tool)} onClick={() => press(tool)}>
                    {name}
                  </MenuItem>
                )
              })}
            </Menu>
          ))}
        </div>
      )}
      <div
        role="toolbar"
        aria-label="Formato"
        className={clsx(
          'flex gap-0.5 overflow-x-auto p-1 max-phone:pr-12 phone:flex-wrap',
          isUnfolded && 'max-phone:flex-wrap',
        )}
      >
        {shown.map((tool, place) => {
          // Separators are all the same string, so only their place can tell them apart as keys.
          if (tool === '|') return <span key={place} className="mx-1 my-1.5 w-px shrink-0 bg-border" />
          // Selects don't go through `press`: the chosen value is set directly under the name of
          // the tool.
          if (isSelect(tool))
            return (
              <select
                key={tool}
                aria-label={SELECTS[tool].name}
                title={SELECTS[tool].name}
                disabled={!surface}
                value={optionOf(SELECTS[tool].options, now.values[tool])}
                onChange={event => surface?.set(tool, event.target.value)}
                className="h-8 max-w-28 shrink-0 arrowed rounded-sm bg-transparent pr-7 pl-1 hover:bg-muted max-phone:h-11"
              >
                {SELECTS[tool].options.map(([value, label]) => (
                  <option key={value} value={value}>
                    {label}
                  </option>
                ))}
              </select>
            )
          const [icon, name] = BUTTONS[tool]
          return (
            <Button
              key={tool}
              icon={icon}
              name={name}
              on={isOn(tool)}
              disabled={isOff(tool)}
              press={() => press(tool)}
            />
          )
        })}
      </div>
      {shown.length > IN_ONE_ROW && (
        <button
          type="button"
          aria-label="Más herramientas"
          aria-expanded={isUnfolded}
          onMouseDown={event => event.preventDefault()}
          onClick={() => setUnfolded(!isUnfolded)}
          className="absolute right-0 bottom-1 flex size-11 items-center justify-center bg-card phone:hidden"
        >
          <ChevronDown className={clsx('size-4', isUnfolded && 'rotate-180')} aria-hidden />
        </button>
      )}
    </div>
  )
}

/**
 * Counts what is shown, separators and selects included. Seven entries bring no button for
 * unfolding, eight do.
 */
const IN_ONE_ROW = 7

/** Browsers write a family of fonts in their own way. */
const optionOf = (options: [string, string][], value?: string | null) => {
  // Lower case and no quotes, so `"Courier New", monospace` and `courier new, monospace` compare
  // as equal.
  const plain = (text: string) => text.toLowerCase().replaceAll(/["']/g, '')
  // Returns the spelling of the option, not that of the browser, because a select only shows a
  // value that matches one of its options exactly. A missing value is compared as an empty string,
  // and so is the result when nothing matches.
  return options.find(([option]) => plain(option) === plain(value ?? ''))?.[0] ?? ''
}

/**
 * `name` serves as both label and tooltip, since the button shows nothing but its icon.
 */
type ButtonProps = { icon: LucideIcon; name: string; on: boolean; disabled: boolean; press: () => void }

const Button = ({ icon: Icon, name, on, disabled, press }: ButtonProps) => (
  <button
    type="button"
    aria-label={name}
    title={name}
    aria-pressed={on}
    disabled={disabled}
    // The text keeps the focus, and what is chosen in it.
    onMouseDown={event => event.preventDefault()}
    onClick={press}
    className={clsx(
      'flex size-8 shrink-0 items-center justify-center rounded-sm hover:bg-muted disabled:opacity-40 max-phone:size-11',
      on ? 'bg-primary-soft text-primary-ink' : 'text-muted-foreground',
    )}
  >
    <Icon className="size-4" aria-hidden />
  </button>
)
