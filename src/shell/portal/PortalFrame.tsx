/*
 * Draws what surrounds a signed-in portal screen and builds its menu entries. The page props give
 * the user and the branding, from which the frame derives a letter and a logo; the queue of unsent
 * requests gives the count in the phone bar. One Menu serves both the sidebar at desks and the
 * sheet on phones, differing only in the onFollow it gets: nothing to do at desks, closing the
 * sheet on phones. A portal's layout builds its groups with menuItem, which drops unknown routes,
 * and Menu then drops what the user's list doesn't allow.
 */
import { Link, router, usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { type ReactNode, useEffect, useState } from 'react'
import type { FlashMessages } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { whenIdle } from '@/lib/whenIdle'
import { OfflineBanner } from '@/offline/connection/OfflineBanner'
import { ReconnectSync } from '@/offline/connection/ReconnectSync'
import { WaitingRequests } from '@/offline/connection/WaitingRequests'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { PortalKeyIcon, PortalLogoutIcon, PortalMenuIcon, PortalUserIcon } from '@/shell/portal/icons'
import { isCurrent, type PortalMenuGroup, visibleGroups } from '@/shell/portal/portalMenu'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { AskDialog, fetchAskDialog } from '@/ui/ask'
import { CardTitles } from '@/ui/Card'
import { Sheet } from '@/ui/Sheet'

/** What the frame asks of whoever is signed in. Each portal knows more of its people. */
export type PortalUser = {
  id?: number
  nombre?: string | null
  email?: string | null
  /**
   * Wins over the branding's logo wherever a picture is chosen; an empty string counts as none.
   */
  empresa_logo?: string | null
  empresa_nombre?: string | null
  /**
   * Keys of the sections that the menu may show. Null or missing shows all groups, an empty list
   * none; the links that Menu writes itself, such as profile and password, aren't filtered by it.
   */
  items_permitidos?: string[] | null
}

export type PortalPageProps = {
  usuario?: PortalUser | null
  branding?: { logo_path?: string | null } | null
  flash?: FlashMessages
}

type PortalFrameProps = {
  /** Of its routes: `soporte.cliente` */
  base: string
  /**
   * Also the name of the navigation for screen readers, and the text for the logo in the phone
   * bar.
   */
  title: string
  /** Stand for the logo where there is none. */
  letters: string
  groups: readonly PortalMenuGroup[]
  /** Under the title: the company, or the place. */
  subtitle?: string | null
  /**
   * Stands beside the letter in the menu. The letter itself comes from nombre in the page props,
   * so the two can differ.
   */
  name?: string | null
  role?: string | null
  /** Above the menu, such as a shortcut. It gets the way to close the sheet that it may stand in. */
  shortcut?: (onFollow: () => void) => ReactNode
  children: ReactNode
}

/** The frame of a customers' portal: a sidebar at desks, a bar with a menu on phones. Mounted once, kept across visits. */
export function PortalFrame({ children, ...portal }: PortalFrameProps) {
  const { usuario, branding } = usePage<PortalPageProps>().props
  // Menu reads the same queue to list it; here it only decides on the bar's button: none for an
  // empty queue, "1 por enviar" for one request, "3 por enviar" for three.
  const waiting = useQueuedRequests()
  // Whether the phone's sheet is open. The frame outlives visits, so navigation doesn't reset
  // this: a link in the menu that didn't call onFollow would leave the sheet open over the new
  // page.
  const [open, setOpen] = useState(false)
  useFlashMessages()
  useEffect(() => {
    // Ahead of the first press: the menu also tells what waits while there is no connection to fetch it with.
    void whenIdle().then(() => Promise.all([Sheet.fetch(), fetchAskDialog()]))
  }, [])
  // " ana" gives "A". A missing name, an empty one and one of blanks alone have no first character
  // and give "U".
  const letter = (usuario?.nombre?.trim()[0] ?? 'U').toUpperCase()
  const picture = usuario?.empresa_logo || branding?.logo_path
  // A function rather than an element, because each of the two places passes its own onFollow.
  // Without a signed-in user Menu gets an empty object, whose missing list hides no group.
  const menu = (onFollow: () => void) => (
    <Menu {...portal} user={usuario ?? {}} logo={branding?.logo_path} letter={letter} onFollow={onFollow} />
  )
  // CSS alone decides whether the phone bar or the sidebar shows, so both are in the page at once,
  // and both stick below the banner through --banner. The sheet is mounted only while it is open.
  return (
    <>
      <OfflineBanner />
      <ReconnectSync />
      <header className="sticky top-(--banner) z-10 flex h-14 items-center gap-2 border-border border-b bg-card px-2 phone:hidden">
        <button
          type="button"
          aria-label="Abrir menú"
          onClick={() => setOpen(true)}
          className="rounded-sm p-3"
        >
          <PortalMenuIcon className="size-5" aria-hidden />
        </button>
        <Link href={route(`${portal.base}.dashboard`)} className="min-w-0 flex-1 truncate font-semibold">
          {picture ? (
            <img src={picture} alt={portal.title} className="h-8 max-w-40 object-contain object-left" />
          ) : (
            portal.title
          )}
        </Link>
        {waiting.length > 0 && (
          <button
            type="button"
            onClick={() => setOpen(true)}
            className="rounded-sm bg-warning-soft px-2.5 py-2 font-medium text-warning-ink text-xs"
          >
            {waiting.length === 1 ? '1 por enviar' : `${waiting.length} por enviar`}
          </button>
        )}
        <button
          type="button"
          aria-label="Abrir menú de la cuenta"
          onClick={() => setOpen(true)}
          className="p-1.5"
        >
          <Letter>{letter}</Letter>
        </button>
      </header>
      <div className="phone:flex">
        <aside className="sticky top-(--banner) flex h-[calc(100dvh-var(--banner))] w-60 shrink-0 flex-col border-border border-r bg-card max-phone:hidden">
          {menu(() => undefined)}
        </aside>
        <main className="min-w-0 flex-1 p-4 phone:p-6">
          <div className="mx-auto flex max-w-7xl flex-col gap-4">
            <CardTitles value="h2">{children}</CardTitles>
          </div>
        </main>
      </div>
      {open && (
        <Sheet
          open
          onOpenChange={setOpen}
          side="left"
          title={<span className="sr-only">Menú de navegación</span>}
          className="w-64!"
        >
          <div className="-mx-5 flex min-h-full flex-col">{menu(() => setOpen(false))}</div>
        </Sheet>
      )}
      <AskDialog />
    </>
  )
}

type MenuProps = Omit<PortalFrameProps, 'children'> & {
  user: PortalUser
  logo?: string | null
  letter: string
  onFollow: () => void
}

/**
 * In the sidebar, whose height is fixed, the navigation takes the space that is left and scrolls
 * by itself, so the account's part stays in view at the bottom.
 */
function Menu({
  base,
  title,
  letters,
  groups,
  subtitle,
  name,
  role,
  shortcut,
  user,
  logo,
  letter,
  onFollow,
}: MenuProps) {
  // Changes with a visit and renders the menu again, which moves the mark to the new current item.
  const { url } = usePage()
  const waiting = useQueuedRequests()
  // The same order as in the frame's bar, so that both show the same picture; the portal's letters
  // stand in when neither logo is there.
  const picture = user.empresa_logo || logo
  return (
    <>
      <Link
        href={route(`${base}.dashboard`)}
        onClick={onFollow}
        className="flex flex-col gap-2 border-border border-b px-4 py-4"
      >
        {picture ? (
          <img
            src={picture}
            alt={(user.empresa_logo && user.empresa_nombre) || 'Logo'}
            className="h-10 max-w-full object-contain object-left"
          />
        ) : (
          <span className="flex size-10 items-center justify-center rounded-md bg-primary-fill font-bold text-primary-foreground">
            {letters}
          </span>
        )}
        <span className="min-w-0">
          <span className="block font-semibold">{title}</span>
          {subtitle && <span className="block truncate text-muted-foreground text-xs">{subtitle}</span>}
        </span>
      </Link>
      <nav aria-label={title} className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto px-3 py-4">
        {shortcut?.(onFollow)}
        {visibleGroups(groups, user.items_permitidos).map(({ label, items }) => (
          <div key={label ?? 'first'}>
            {label && (
              <h2 className="px-2 pb-1 font-semibold text-2xs text-muted-foreground uppercase tracking-wide">
                {label}
              </h2>
            )}
            <ul className="flex flex-col gap-0.5">
              {items.map(item => {
                // Unless the item is exact, pages beneath it count too: a match of
                // "/portal-soporte/tickets" is current on "/portal-soporte/tickets/12".
                const current = isCurrent(item, url)
                const Icon = item.icon
                return (
                  <li key={item.item}>
                    <Link
                      href={item.href}
                      onClick={onFollow}
                      aria-current={current ? 'page' : undefined}
                      className={clsx(
                        'flex h-9 items-center gap-2.5 rounded-sm px-2 font-medium max-phone:h-11',
                        current
                          ? 'bg-primary-soft text-primary-ink'
                          : 'text-muted-foreground hover:bg-muted hover:text-foreground',
                      )}
                    >
                      <Icon className="size-4 shrink-0" aria-hidden />
                      {item.label}
                    </Link>
                  </li>
                )
              })}
            </ul>
          </div>
        ))}
      </nav>
      <div className="flex flex-col gap-3 border-border border-t p-3">
        <WaitingRequests requests={waiting} />
        {role && (
          <span className="self-start rounded-[6px] bg-muted px-2 py-0.5 font-medium text-muted-foreground text-xs">
            {role}
          </span>
        )}
        <div className="flex items-center gap-2.5">
          <Letter>{letter}</Letter>
          <div className="min-w-0">
            <p className="truncate font-medium">{name}</p>
            <p className="truncate text-muted-foreground text-xs">{user.email}</p>
          </div>
        </div>
        <div className="grid grid-cols-2 gap-2">
          <Link href={route(`${base}.perfil`)} onClick={onFollow} className="button button-outline">
            <PortalUserIcon aria-hidden />
            Perfil
          </Link>
          <Link href={route(`${base}.password`)} onClick={onFollow} className="button button-outline">
            <PortalKeyIcon aria-hidden />
            Clave
          </Link>
        </div>
        <button
          type="button"
          className="button button-ghost text-error-ink"
          onClick={() => {
            // Closes the sheet before the visit starts, as the links do. Signing out is sent as a
            // POST instead of being followed as a link.
            onFollow()
            router.post(route(`${base}.logout`))
          }}
        >
          <PortalLogoutIcon aria-hidden />
          Cerrar Sesión
        </button>
      </div>
    </>
  )
}

const Letter = ({ children }: { children: string }) => (
  <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink">
    {children}
  </span>
)

/** For menus: a section whose pages this server doesn't have is left out. */
export function menuItem(
  item: Omit<PortalMenuGroup['items'][number], 'href'> & { route: string },
): PortalMenuGroup['items'] {
  // Takes the route's name out, so that it doesn't end up in the menu item, and renames it, so
  // that it doesn't hide the global route().
  const { route: name, ...rest } = item
  const href = routeIfKnown(name)
  // A list of one or none, so that callers can spread it among other items or use it as a whole
  // group. A group left with no items is dropped later by visibleGroups.
  return href ? [{ ...rest, href }] : []
}
