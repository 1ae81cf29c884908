/*
 * Tests what users are told and where they are sent after actions on merchants: ticket messages,
 * the WhatsApp button and the copy to field service. Inertia, `route`, `fetch` and `window.open`
 * are replaced, while the toasts are real and read back from their store. That store and the
 * router mock are shared by the tests, so both are cleared before each one.
 */
import { router } from '@inertiajs/react'
import { act, render, renderHook, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { toast } from 'sonner'
import { beforeEach, expect, test, vi } from 'vitest'
import { ContactoAccionesRapidas } from '@/servicedesk/merchants/ContactoAccionesRapidas'
import { tellTickets } from '@/servicedesk/merchants/ticketOutcome'
import { useServicePointCopy } from '@/servicedesk/merchants/useServicePointCopy'

vi.mock('@inertiajs/react', () => ({
  router: { visit: vi.fn() },
  // The tenant of the signed-in user; it comes back as `empresa=2` in the address expected further
  // down.
  usePage: () => ({ props: { auth: { user: { id_empresa_pertenece: 2 } } } }),
}))

/**
 * Only toasts still active are returned, in the order they were raised, which lets the tests
 * compare whole sequences.
 */
const messages = () => toast.getToasts().flatMap(shown => ('title' in shown ? [shown.title] : []))

beforeEach(() => {
  // Without it, messages of one test would turn up in the next one's list.
  toast.dismiss()
  vi.mocked(router.visit).mockReset()
  // Writes the route's name and parameters into the address, so an expected visit shows both.
  // Spreading also copes with a call that passes no parameters.
  vi.stubGlobal('route', (name: string, params: object) => `/${name}?${new URLSearchParams({ ...params })}`)
})

test('a selection of merchants is told by what became of them', () => {
  // Five names against a limit of three: the first three are written out and 5 - 3 = 2 become "y 2
  // más".
  const skipped = ['C-1 - Uno', 'C-2 - Dos', 'C-3 - Tres', 'C-4 - Cuatro', 'C-5 - Cinco']
  tellTickets({
    incidentes: [{ incidente: 'TK-1' }, { incidente: 'TK-2' }],
    omitidos: 5,
    comercios_omitidos: skipped,
    fallidos: 1,
  })
  // Exactly three names sit on the limit, so nothing is added after them. The absent tickets and
  // failures raise no messages.
  tellTickets({ message: 'Listo', omitidos: 3, comercios_omitidos: skipped.slice(0, 3) })
  expect(messages()).toEqual([
    'Tickets creados exitosamente',
    'Tickets creados: #TK-1, #TK-2',
    '5 comercios omitidos por tener ticket abierto: C-1 - Uno, C-2 - Dos, C-3 - Tres y 2 más',
    '1 ticket falló al crearse',
    'Listo',
    '3 comercios omitidos por tener ticket abierto: C-1 - Uno, C-2 - Dos, C-3 - Tres',
  ])
})

test('a number stored without the country is written to in Chile', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const contact = { id: 1, codigo_comercio: 'C-1', contacto: 'Ana' }
  const { rerender } = render(<ContactoAccionesRapidas contacto={{ ...contact, whatsapp: '9 8123 4410' }} />)
  expect(screen.queryByRole('button', { name: 'Llamar' })).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Enviar WhatsApp' }))
  expect(open).toHaveBeenCalledExactlyOnceWith('https://wa.me/56981234410', '_blank', 'noopener')
  // A number without digits leaves the button in place, but pressing it opens nothing: the count
  // of calls stays at one.
  rerender(<ContactoAccionesRapidas contacto={{ ...contact, whatsapp: '---' }} />)
  await userEvent.click(screen.getByRole('button', { name: 'Enviar WhatsApp' }))
  expect(open).toHaveBeenCalledOnce()
})

// Each row holds the end of the test's name, the answer that `fetch` gives, and the messages
// expected. An empty list of messages marks the row that succeeds.
test.each<[string, () => Promise<Response>, string[]]>([
  ['what it prepared', async () => Response.json({ punto: { id: 4 } }), []],
  [
    'nothing to begin with',
    async () => Response.json({}),
    ['Error al preparar la migración. Intenta de nuevo.'],
  ],
  [
    'a refusal',
    async () => Response.json({}, { status: 403 }),
    ['No tienes permisos para crear puntos de servicio.'],
  ],
  [
    'an unknown merchant',
    async () => Response.json({}, { status: 404 }),
    ['Comercio no encontrado para importar.'],
  ],
  [
    'no answer',
    () => Promise.reject(new TypeError('Failed to fetch')),
    ['Error al preparar la migración. Intenta de nuevo.'],
  ],
])('a copy to field service that gets %s', async (_answer, answer, said) => {
  vi.stubGlobal('fetch', answer)
  const { result } = renderHook(() => useServicePointCopy('C-1'))
  await act(() => result.current.copy!())
  expect(messages()).toEqual(said)
  // Success and messages exclude each other: either the form is visited once or an error is shown,
  // never both.
  const visits = said.length ? [] : [['/fieldservice.puntos-servicio.create?empresa=2&from_comercio=C-1']]
  expect(vi.mocked(router.visit).mock.calls).toEqual(visits)
  expect(result.current.busy).toBe(false)
})

test('whoever left the page is not called back', async () => {
  // A no-op until `fetch` is called, then the resolver of its promise, so the test itself decides
  // when the reply arrives.
  let answer = (_: Response) => {}
  vi.stubGlobal('fetch', () => new Promise<Response>(resolve => (answer = resolve)))
  const { result, unmount } = renderHook(() => useServicePointCopy('C-1'))
  const copying = result.current.copy!()
  // Has to come before the answer: unmounting aborts the signal. The replaced `fetch` ignores that
  // signal, so a good reply still arrives, and the hook's own check must stop the visit.
  unmount()
  answer(Response.json({ punto: { id: 4 } }))
  await copying
  expect(router.visit).not.toHaveBeenCalled()
})
