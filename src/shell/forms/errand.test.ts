/*
 * Plays Inertia's events on the document, without a server, to check how errands nest, end and
 * lead back. `visit` is a spy, so a way back is only recorded and the test opens that page itself.
 * The errands live in the module and outlast a test, hence the neutral page opened before each.
 */
import { router } from '@inertiajs/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { beginErrand, wayBackFromErrand } from '@/shell/forms/errand'

const visit = vi.spyOn(router, 'visit').mockReturnValue(undefined)

const tell = (event: string, detail: object) =>
  document.dispatchEvent(new CustomEvent(`inertia:${event}`, { detail }))

/** Another page came, by a link or as the answer to a write. */
function open(url: string) {
  history.replaceState(null, '', url)
  tell('success', { page: { url, props: {} } })
}

/**
 * `start` counts as sending only when the present page is where an errand leads, so it has to come
 * before the address changes.
 */
function record(leadsTo: string) {
  tell('start', { visit: { method: 'post' } })
  open(leadsTo)
}

function leaveFor(href: string) {
  beginErrand(href)
  open(href)
}

beforeEach(() => {
  open('/inicio')
  visit.mockClear()
})

it('leads back to the form once what it lacked is recorded, through all that lacked something', () => {
  open('/tickets/create?cliente=3')
  leaveFor('/servicios/create')
  leaveFor('/categorias/create')
  expect(wayBackFromErrand('/categorias/create')).toMatch(/\/servicios\/create$/)
  record('/categorias')
  expect(visit).toHaveBeenLastCalledWith(expect.stringMatching(/\/servicios\/create$/), { replace: true })
  open('/servicios/create')
  record('/servicios')
  expect(visit).toHaveBeenLastCalledWith(expect.stringMatching(/\/tickets\/create\?cliente=3$/), {
    replace: true,
  })
  expect(visit).toHaveBeenCalledTimes(2)
})

it('stays where the entry was refused, and leads nobody back who went elsewhere', () => {
  open('/tickets/create')
  leaveFor('/servicios/create')
  tell('start', { visit: { method: 'post' } })
  tell('error', { errors: { nombre: 'Falta' } })
  open('/servicios/create')
  leaveFor('/categorias/create')
  // By the way back, without a category.
  open('/servicios/create')
  // No errand leads to this address, so all are dropped and the listeners stopped; the post that
  // follows goes unheard.
  open('/agenda')
  record('/agenda/4')
  expect(visit).not.toHaveBeenCalled()
  expect(wayBackFromErrand('/servicios/create')).toBeUndefined()
})
