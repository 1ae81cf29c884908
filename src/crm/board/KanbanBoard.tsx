/*
 * Draws records as cards on the shared `Board`, one column per status, and tells the caller when a
 * card is dropped in another column. Callers describe their records by field names instead of
 * accessors: `read` and `text` fetch each value by name, `columnOf` picks the column, and `Lines`
 * fills the lower half of the usual card. The only state held here is which card's menu is open.
 * Moves, views, edits and deletions all leave through callbacks, so the records themselves stay
 * the caller's to change.
 */
import clsx from 'clsx'
import {
  Building2,
  Calendar,
  DollarSign,
  EllipsisVertical,
  GripVertical,
  Mail,
  Phone,
  UserRound,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { KanbanCardConfig, KanbanColumn } from '@/crm/board/kanbanConfigs'
import { dateAs } from '@/lib/dates'
import { formatNumber, toDate } from '@/lib/format'
import { Avatar } from '@/ui/Avatar'
import { Badge } from '@/ui/Badge'
import { Board } from '@/ui/Board'
import { Button } from '@/ui/Button'
import { boardFrame } from '@/ui/board/boardProps'
import type { Verdict } from '@/ui/board/useMoves'
import { AnchoredMenu, MenuItem } from '@/ui/Menu'

/**
 * The id is all that the types demand of a record, as it goes out with a change of status.
 * Everything else is looked up by name at run time, so a misspelt field name gives an empty value
 * and no type error.
 */
type Item = { id: number }

type KanbanBoardProps<Record extends Item> = {
  /** Names the board for screen readers. */
  label: string
  items?: readonly Record[]
  columns?: readonly KanbanColumn[]
  statusField?: string
  /** Only for a new status. `false`, or a promise of it, sends the card back; the caller says why. */
  onStatusChange?: (id: number, status: string) => Verdict
  onView?: (item: Record) => void
  onEdit?: (item: Record) => void
  onDelete?: (item: Record) => void
  /** In place of the usual card. */
  renderCard?: (item: Record) => ReactNode
  /**
   * Fields left out fall back to the defaults written where they are read, in the title of the
   * card and in `Lines`.
   */
  cardConfig?: KanbanCardConfig
  /**
   * While true, grey blocks stand in for the whole board, and neither `items` nor `renderCard` is
   * used.
   */
  isLoading?: boolean
  /**
   * Takes away dragging and the grip icon, but leaves opening a card and its menu as they are.
   */
  disabled?: boolean
  className?: string
}

/**
 * An undefined or empty field name gives undefined instead of a lookup, so optional settings such
 * as `subtitleField` can be passed in unchecked.
 */
const read = (item: object, field: string | undefined): unknown =>
  field ? (item as Record<string, unknown>)[field] : undefined
/**
 * Only null and undefined become empty: 0 turns into "0" and false into "false", both of which
 * count as text in the checks that follow.
 */
const text = (value: unknown) => (value === null || value === undefined ? '' : String(value))
/** Spanish names end in a second surname: the letters of "Miriam Saldías Rojas" are M and S. */
const firstWords = (name: string) => name.trim().split(/\s+/).slice(0, 2).join(' ')
/** Out of sight until somebody points at the card or comes to it by keyboard. */
const AT_HAND = 'invisible pointer-coarse:visible [li:focus-within_&]:visible [li:hover_&]:visible'

/** The column of a record: the first one named `sin_…` takes those without a status, or with one that has no column. */
function columnOf(item: object, columns: readonly KanbanColumn[], statusField: string): string {
  // A missing status becomes an empty string here, which then fails to match the column ids like
  // any unknown status does.
  const status = text(read(item, statusField))
  // Without a `sin_` column this is undefined, and a record with an unknown status ends up with
  // the column id ''.
  const rest = columns.find(({ id }) => id.startsWith('sin_'))?.id
  // With the columns `sin_estado` and `activo`, the status "activo" stays "activo", while null or
  // "archivado" gives "sin_estado".
  return columns.some(({ id }) => id === status) ? status : (rest ?? '')
}

/** Records of the CRM by their status; people drag them to another one. */
export function KanbanBoard<Record extends Item>(props: KanbanBoardProps<Record>) {
  // The defaults apply to undefined as well, so a configuration without a `statusField` can be
  // passed straight on and reads `estado`.
  const { items = [], columns = [], statusField = 'estado', cardConfig = {}, disabled, ...rest } = props
  const { onStatusChange, onView, onEdit, onDelete, renderCard } = rest
  // Keeps the record together with the button that was pressed: the button anchors the menu, and
  // the record is what its entries act on. Null means that no menu is open.
  const [menu, setMenu] = useState<{ item: Record; anchor: HTMLElement } | null>(null)
  // This return has to stay below `useState`, since React needs the same hooks to run on each
  // render, loading or not.
  if (rest.isLoading) return <Placeholder columns={columns.length} className={rest.className} />
  // Serves both to lay out the cards and to judge a drop, so the two agree on where a card stood
  // before.
  const place = (item: Record) => columnOf(item, columns, statusField)
  // An empty title falls back just as a missing one does, because the name is also used for the
  // board's `nameOf` and for the label of the menu button.
  const title = (item: Record) => text(read(item, cardConfig.titleField ?? 'nombre')) || 'Sin título'
  // One handler is enough to show the button; the menu then lists only the actions whose handlers
  // were given.
  const hasMenu = onView !== undefined || onEdit !== undefined || onDelete !== undefined
  // A drop is compared with the column where the card is shown, not with its raw status. A record
  // with a null status sits in `sin_estado`: dropped there again it yields false and nobody is
  // called, dropped on `activo` it calls `onStatusChange(id, 'activo')`. If `renderCard` returns
  // null or undefined for a record, that record gets the usual card.
  return (
    <>
      <Board
        label={rest.label}
        className={rest.className}
        columns={columns.map(({ id, label, tone, color }) => ({ id, title: label, tone, color }))}
        cards={[...items]}
        columnOf={place}
        nameOf={title}
        cardHeight={130}
        onOpen={onView}
        onMove={
          disabled
            ? undefined
            : (item, { column }) => column !== place(item) && onStatusChange?.(item.id, String(column))
        }
        empty={<p className="py-8 text-center text-muted-foreground">Sin elementos</p>}
      >
        {item =>
          renderCard?.(item) ?? (
            <div className="flex flex-col gap-1.5">
              <div className="flex items-start gap-2">
                {cardConfig.showAvatar && (
                  <Avatar
                    name={firstWords(title(item))}
                    src={text(read(item, cardConfig.avatarField)) || null}
                  />
                )}
                <div className="min-w-0 flex-1">
                  <p className="truncate font-medium">{title(item)}</p>
                  {!!read(item, cardConfig.subtitleField) && (
                    <p className="truncate text-muted-foreground text-xs">
                      {text(read(item, cardConfig.subtitleField))}
                    </p>
                  )}
                </div>
                {!disabled && (
                  <GripVertical
                    aria-hidden
                    className={clsx(
                      'mt-1 size-4 shrink-0 text-muted-foreground pointer-coarse:hidden',
                      AT_HAND,
                    )}
                  />
                )}
                {hasMenu && (
                  <Button
                    variant="ghost"
                    size="icon"
                    aria-label={`Acciones de ${title(item)}`}
                    aria-haspopup="menu"
                    className={clsx('-mt-1 -mr-1 -ml-2', AT_HAND)}
                    onClick={event => setMenu({ item, anchor: event.currentTarget })}
                  >
                    <EllipsisVertical />
                  </Button>
                )}
              </div>
              <Lines item={item} of={cardConfig} />
            </div>
          )
        }
      </Board>
      {/* One menu serves every card: each of its own would cost more than the card. */}
      {menu && (
        <AnchoredMenu anchor={menu.anchor} onClose={() => setMenu(null)}>
          {onView && <MenuItem onClick={() => onView(menu.item)}>Ver detalle</MenuItem>}
          {onEdit && <MenuItem onClick={() => onEdit(menu.item)}>Editar</MenuItem>}
          {onDelete && (
            <MenuItem destructive onClick={() => onDelete(menu.item)}>
              Eliminar
            </MenuItem>
          )}
        </AnchoredMenu>
      )}
    </>
  )
}

/**
 * Three blocks per column while loading; the numbers serve only as React keys.
 */
const CARDS = [1, 2, 3]

/**
 * Draws as many columns as the board will have, inside the same `boardFrame` classes. With no
 * columns given, only the empty frame with its "Cargando" label remains.
 */
function Placeholder({ columns, className }: { columns: number; className?: string }) {
  return (
    <div role="status" aria-label="Cargando" className={clsx(boardFrame, className)}>
      {Array.from({ length: columns }, (_, column) => (
        <div key={column} className="flex w-72 shrink-0 animate-pulse flex-col gap-2.5">
          <span className="h-11 rounded-md bg-muted" />
          {CARDS.map(card => (
            <span key={card} className="h-28 rounded-md bg-muted" />
          ))}
        </div>
      ))}
    </div>
  )
}

/**
 * Each line needs its `show…` flag and a value worth showing; the badge has no flag and appears as
 * soon as `badgeField` leads to some text.
 */
function Lines({ item, of }: { item: object; of: KanbanCardConfig }) {
  // Company and contact are expected as nested objects, whose names are read from inside them in a
  // second step.
  const company = read(item, of.companyField ?? 'crm_empresa')
  const contact = read(item, of.contactField ?? 'crm_contacto')
  const value = read(item, of.valueField ?? 'valor_estimado')
  const date = toDate(text(read(item, of.dateField ?? 'created_at')))
  // Without a company this is false, which keeps `read` from looking into null.
  const companyName = !!company && text(read(company, of.companyNameField ?? 'nombre_empresa'))
  // Empty parts are dropped before joining, so "Ana" without an `apellido` gives "Ana" with no
  // trailing space. With both parts empty the result is '' and the line is left out.
  const contactName =
    !!contact &&
    [read(contact, of.contactNameField ?? 'nombre'), read(contact, 'apellido')].filter(Boolean).join(' ')
  const badge = text(read(item, of.badgeField))
  // An amount of 0 still gets its line, since only undefined, null and false are ruled out.
  // Without a currency on the record, "USD" is written before it.
  return (
    <>
      {of.showCompany && companyName && <Line icon={<Building2 />}>{companyName}</Line>}
      {of.showContact && contactName && <Line icon={<UserRound />}>{contactName}</Line>}
      {of.showEmail && <Line icon={<Mail />}>{text(read(item, of.emailField ?? 'email'))}</Line>}
      {of.showPhone && <Line icon={<Phone />}>{text(read(item, of.phoneField ?? 'telefono'))}</Line>}
      {of.showValue && value !== undefined && value !== null && value !== false && (
        <Line icon={<DollarSign />} strong>
          {text(read(item, of.currencyField ?? 'moneda')) || 'USD'}{' '}
          {formatNumber(value as number | string, 'Sin facturación')}
        </Line>
      )}
      {of.showDate && date && <Line icon={<Calendar />}>{dateAs('05 may 2025', date)}</Line>}
      {badge && (
        <Badge tone={of.badgeVariant ?? 'primary'} className="self-start">
          {badge}
        </Badge>
      )}
    </>
  )
}

function Line({ icon, strong, children }: { icon: ReactNode; strong?: boolean; children: ReactNode }) {
  // Drops the icon along with an empty text, which is how a record without an email or phone loses
  // that line although its flag is on. The amount line passes several children, an array that is
  // never falsy, so its own check has to come first.
  if (!children) return null
  return (
    <p
      className={`flex items-center gap-1.5 text-xs [&>svg]:size-3.5 [&>svg]:shrink-0 ${strong ? 'font-medium' : 'text-muted-foreground'}`}
    >
      {icon}
      <span className="truncate">{children}</span>
    </p>
  )
}
