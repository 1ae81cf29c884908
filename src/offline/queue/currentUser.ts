import type { Page } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { firstPage } from '@/lib/firstPage'
import type { SharedPageProps } from '@/lib/page'
import { tenantId } from '@/lib/user'

export type Identity = { user: string | null; tenant: number | null }

/** Customer portals have people of their own, whom they send under this name. */
type PortalProps = { usuario?: { id?: number; id_empresa?: number | null } | null }
type AnyPage = Pick<Page, 'url'> & { props: object }

/** Whom a page was made for. The same number means someone else at each of the sites. */
export function identityOf(page: AnyPage): Identity {
  const { auth, usuario } = page.props as SharedPageProps & PortalProps
  if (auth?.user) return { user: `staff/${auth.user.id}`, tenant: tenantId(auth.user) }
  const [, site] = new URL(page.url, window.location.href).pathname.split('/')
  if (usuario?.id) return { user: `${site}/${usuario.id}`, tenant: usuario.id_empresa ?? null }
  return { user: null, tenant: null }
}

let shown: Page | undefined

/** Answers that keep the address are no navigation, so both events are needed to know the page on screen. */
export function followPages(): void {
  router.on('navigate', ({ detail }) => {
    shown = detail.page
  })
  router.on('beforeUpdate', ({ detail }) => {
    shown = detail.page
  })
}

export function currentPage(): Page {
  shown ??= firstPage() ?? ({ url: '/', props: {} } as Page)
  return shown
}

export const currentUser = (): Identity => identityOf(currentPage())

/** Whether the server knows a write by its key. Where it doesn't, nothing that may have arrived goes out again by itself. */
export const knowsRepeatedWrites = (): boolean =>
  Boolean((currentPage().props as SharedPageProps).knowsRepeatedWrites)
