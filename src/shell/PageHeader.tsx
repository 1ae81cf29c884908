import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowLeft, EllipsisVertical, Share2 } from 'lucide-react'
import { isValidElement, type ReactNode, use, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { useMediaQuery, useWidthClass, type WidthClass } from '@/lib/useMediaQuery'
import { FirstRow } from '@/shell/AppLayout'
import { useWayBack } from '@/shell/lists/listAsLeft'
import { mainAction, mainOf } from '@/shell/mainAction'
import { ShareButton, type SharedPage, useSharePage } from '@/shell/widgets/ShareButton'
import { Button, type ButtonVariant, buttonClass } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { type TabItem, TabList } from '@/ui/Tabs'

export type PageHeaderAction = {
  label: string
  icon?: ReactNode
  /** Where a link action leads; actions with `onClick` are buttons. */
  href?: string
  onClick?: () => void
  variant?: Exclude<ButtonVariant, 'ghost'>
  disabled?: boolean
  className?: string
  title?: string
  /** A dot that asks for attention. */
  notification?: boolean
  /** Loaded by the browser as a new page. */
  external?: boolean
  /** The way back: it stands before the title on every page, and a list is found as it was left. */
  isBack?: boolean
}

export const backAction = (href: string, label = 'Volver'): PageHeaderAction => ({
  label,
  isBack: true,
  icon: <ArrowLeft />,
  href,
  variant: 'outline',
})

export type PageHeaderTabs = { value: string; onChange: (value: string) => void; items: TabItem[] }

export type PageHeaderProps = {
  title: string
  subtitle?: ReactNode
  icon?: ReactNode
  badge?: ReactNode
  /** Buttons, or controls of the screen's own, such as a filter: on small screens these are the first row below. */
  actions?: PageHeaderAction[] | ReactNode
  className?: string
  shareTitle?: string | null
  shareText?: string | null
  shareUrl?: string | null
  tabs?: PageHeaderTabs | null
  backHref?: string | null
  /** Where the way back leads, in words. */
  backLabel?: string
}

/** The header of a staff screen: wide with everything in words, on tablets and phones with icons. */
export function PageHeader({
  title,
  subtitle,
  icon,
  badge,
  actions: given = [],
  className,
  shareTitle,
  shareText,
  shareUrl,
  tabs,
  backHref,
  backLabel = 'Volver',
}: PageHeaderProps) {
  const listed = isActionList(given) ? given : []
  const back = backHref ? { href: backHref, label: backLabel } : listed.find(one => one.isBack)
  const actions = isActionList(given) ? given.filter(one => one !== back) : given
  const main = mainOf(listed)
  useEffect(() => mainAction.set(main), [main])
  useEffect(() => () => mainAction.set(undefined), [])
  const isSmallDesk = useMediaQuery(SMALL_DESK)
  const own = useWidthClass()
  const isFullDesk = useMediaQuery(FULL_DESK)
  // Many buttons in words would push the title away.
  const inWords = isSmallDesk ? IN_SIGHT : isFullDesk ? Number.POSITIVE_INFINITY : IN_SIGHT + 1
  // The way back is no more than an arrow.
  const buttons = isSmallDesk || !isActionList(actions) ? listed.length : actions.length
  const width = own === 'wide' && buttons > inWords ? 'medium' : own
  // Where many buttons shrink to icons, what the page is for keeps its words.
  const hasFewMain = !isSmallDesk && listed.filter(mainsOf(listed)).length <= IN_SIGHT
  const wide = width === 'wide'
  const hasTabsBeside = own === 'wide' && !isSmallDesk
  const tabRow = tabs?.items.length ? (
    <TabList
      {...tabs}
      stretch={width === 'narrow'}
      className={clsx('on-navbar', !hasTabsBeside && '-mb-px w-full')}
    />
  ) : null
  const shared = {
    title: shareTitle || title,
    text: shareText || (typeof subtitle === 'string' ? subtitle : undefined),
    url: shareUrl ?? undefined,
  }
  return (
    <div className={clsx('flex min-w-0 flex-col', className)}>
      <div className="flex min-h-14 min-w-0 items-center gap-2 max-phone:min-h-13 max-phone:py-1.5">
        {back && <WayBack {...back} />}
        {wide && icon && <span className="on-navbar text-muted-foreground [&>svg]:size-5">{icon}</span>}
        {/* On a phone the title comes first: a badge that would cut it short goes below. */}
        {/* Where a subtitle has no room for a few words, it wraps out of sight. */}
        <div className="on-navbar mr-auto flex min-w-0 items-baseline gap-x-2.5 phone:h-7 phone:flex-wrap phone:overflow-hidden">
          <div className="flex min-w-0 max-w-full items-baseline gap-x-2.5 max-phone:flex-wrap">
            <h2 className="max-w-full truncate font-semibold text-lg max-phone:line-clamp-3 max-phone:whitespace-normal max-phone:break-words max-phone:text-base max-phone:leading-tight">
              {title}
            </h2>
            {badge && <span className="self-center text-muted-foreground phone:shrink-0">{badge}</span>}
          </div>
          {wide && subtitle && <p className="min-w-24 flex-1 truncate text-muted-foreground">{subtitle}</p>}
        </div>
        {hasTabsBeside && tabRow}
        {width === 'narrow' && isActionList(actions) && actions.length > IN_SIGHT ? (
          <FewActions actions={actions} shared={shared} />
        ) : (
          <>
            {/* Every page has it: it steps back behind what this one is for. */}
            <ShareButton
              {...shared}
              variant="outline"
              size={width === 'medium' ? 'icon' : undefined}
              className="text-muted-foreground"
            />
            {isActionList(actions) ? (
              <Actions actions={actions} width={width} mainWidth={hasFewMain ? own : width} />
            ) : (
              <OwnControls>{actions}</OwnControls>
            )}
          </>
        )}
      </div>
      {!hasTabsBeside && tabRow}
    </div>
  )
}

function WayBack({ label, href, onClick, disabled }: PageHeaderAction) {
  const wayBack = useWayBack()
  const look = {
    'aria-label': label,
    title: label,
    className:
      'on-navbar -ml-2 rounded-sm p-2 text-muted-foreground enabled:hover:text-foreground disabled:opacity-50',
    children: <ArrowLeft className="size-4 max-phone:size-5" />,
  }
  if (onClick || disabled || !href)
    return <button type="button" disabled={disabled} onClick={onClick} {...look} />
  return <Link href={wayBack(href)} {...look} />
}

/** Beside the menu, it has no room for a title with tabs or with a screen's own controls. */
const SMALL_DESK = '(width < 80rem)'
const FULL_DESK = '(width >= 90rem)'

/** More buttons than these leave a phone's title no room. */
const IN_SIGHT = 2

/** Tells what the page is for from what can be done besides. */
function mainsOf(actions: PageHeaderAction[]): (action: PageHeaderAction) => boolean {
  // Whoever approves can reject as well: the two stand together.
  const main: ButtonVariant[] = actions.some(({ variant }) => variant === 'success')
    ? ['default', 'success', 'destructive']
    : ['default']
  return ({ variant = 'default' }) => main.includes(variant)
}

type FewActionsProps = { actions: PageHeaderAction[]; shared: SharedPage }

/** The main actions, and a menu with everything else. */
function FewActions({ actions, shared }: FewActionsProps) {
  const share = useSharePage(shared)
  const isMain = mainsOf(actions)
  const byWeight = [...actions].sort((a, b) => Number(isMain(b)) - Number(isMain(a)))
  const inSight = byWeight.slice(0, IN_SIGHT)
  const rest = actions.filter(action => !inSight.includes(action))
  return (
    <>
      <Actions actions={actions.filter(action => inSight.includes(action))} width="narrow" />
      <Menu
        trigger={
          <Button variant="outline" size="icon" aria-label="Más acciones" className="relative">
            <EllipsisVertical />
            {rest.some(({ notification }) => notification) && <NewsDot />}
          </Button>
        }
      >
        {rest.map(({ label, icon, href, onClick, disabled, external, variant }) => (
          <MenuItem
            key={label}
            icon={icon}
            disabled={disabled}
            destructive={variant === 'destructive'}
            onClick={onClick}
            render={linkOf({ href, onClick, disabled, external })}
          >
            {label}
          </MenuItem>
        ))}
        <MenuItem icon={<Share2 />} onClick={share}>
          Compartir
        </MenuItem>
      </Menu>
    </>
  )
}

/** The element that an entry is in place of a button. */
function linkOf({ href, onClick, disabled, external }: Partial<PageHeaderAction>) {
  if (onClick || disabled || !href) return undefined
  // biome-ignore lint/a11y/useAnchorContent: the entry fills it
  return external ? <a href={href} /> : <Link href={href} />
}

const NewsDot = () => (
  <span className="absolute -top-0.5 -right-0.5 size-2 animate-bounce rounded-full bg-info" aria-hidden />
)

/** They stand in the page once, whatever its width. */
function OwnControls({ children }: { children: ReactNode }) {
  const isInHeader = !useMediaQuery(SMALL_DESK)
  const firstRow = use(FirstRow)
  const [place, setPlace] = useState<HTMLElement | null>(null)
  useEffect(() => setPlace(firstRow?.current ?? null), [firstRow])
  if (isInHeader || !firstRow) return children
  return place && createPortal(children, place)
}

type ActionsProps = {
  actions: PageHeaderAction[]
  width: WidthClass
  mainWidth?: WidthClass
}

function Actions({ actions, width, mainWidth = width }: ActionsProps) {
  const isMain = mainsOf(actions)
  return actions.map(action => (
    <Action key={action.label} action={action} width={isMain(action) ? mainWidth : width} />
  ))
}

function isActionList(actions: PageHeaderProps['actions']): actions is PageHeaderAction[] {
  return Array.isArray(actions) && !actions.some(entry => isValidElement(entry))
}

const KEPT_VARIANTS: Record<WidthClass, ButtonVariant[]> = {
  wide: ['secondary', 'outline', 'destructive', 'success'],
  medium: ['secondary', 'outline', 'destructive', 'success'],
  narrow: ['secondary', 'outline'],
}

function Action({ action, width }: { action: PageHeaderAction; width: WidthClass }) {
  const { label, icon, href, onClick, variant = 'default', disabled, external, notification } = action
  const wide = width === 'wide'
  const isTablet = useWidthClass() === 'medium'
  const look = {
    className: buttonClass({
      variant: KEPT_VARIANTS[width].includes(variant) ? variant : 'default',
      size: wide ? 'default' : 'icon',
      className: clsx('relative', action.className),
    }),
    title: (wide && action.title) || label,
  }
  const content = (
    <>
      {icon}
      <span className={clsx(!wide && 'sr-only')}>{label}</span>
      {notification && <NewsDot />}
    </>
  )
  if (onClick || disabled || !href) {
    return (
      <button type="button" disabled={disabled} onClick={onClick} {...look}>
        {content}
      </button>
    )
  }
  // Tablets load linked pages afresh.
  if (external || isTablet) {
    return (
      <a href={href} {...look}>
        {content}
      </a>
    )
  }
  return (
    <Link href={href} {...look}>
      {content}
    </Link>
  )
}
