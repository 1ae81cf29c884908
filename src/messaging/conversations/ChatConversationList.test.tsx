/*
 * Tests the conversation list through what it draws: the order of pinned chats, the previews, the
 * time, the presence dots and the row menu. `conversation` builds small chats in which Felipe
 * takes part, `open` renders the list for him and returns the spies for the row actions, and
 * `rows` reads the items drawn. Drafts are kept in localStorage, which the tests share, so it is
 * emptied after each one.
 */
import { act, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import {
  ChatConversationList,
  type ChatConversationListProps,
} from '@/messaging/conversations/ChatConversationList'
import type { ChatConversation, ChatParticipant } from '@/messaging/model/chat'

const FELIPE = 4
/**
 * `own` goes into Felipe's participant record, `fields` over the whole conversation. A test that
 * gives `participantes` in `fields` replaces that record, and `own` with it.
 */
const conversation = (id: number, fields: Partial<ChatConversation> = {}, own = {}): ChatConversation => ({
  id,
  tipo: 'directa',
  titulo: null,
  titulo_mostrar: `Chat ${id}`,
  participantes: [{ id: 1, usuario_id: FELIPE, ...own } as ChatParticipant],
  ...fields,
})

/**
 * `more` is spread last and so wins over every default. A test that passes its own row action
 * there must check that one, not the returned spy.
 */
function open(conversaciones: ChatConversation[], more: Partial<ChatConversationListProps> = {}) {
  const actions = {
    onSeleccionar: vi.fn(),
    onToggleAnclado: vi.fn(),
    onToggleSilenciado: vi.fn(),
    onArchivar: vi.fn(),
  }
  render(
    <ChatConversationList
      conversaciones={conversaciones}
      conversacionActiva={null}
      cargando={false}
      usuarioId={FELIPE}
      totalNoLeidos={0}
      busqueda=""
      onBusquedaChange={() => undefined}
      onNuevaConversacion={() => undefined}
      onNuevoGrupo={() => undefined}
      {...actions}
      {...more}
    />,
  )
  return actions
}
/**
 * Headings are list items with the role 'presentation', so this query passes over them and index 0
 * is the first chat.
 */
const rows = () => screen.getAllByRole('listitem')
afterEach(() => localStorage.clear())

it('puts pinned chats first and names the parts only where there are two', () => {
  open([conversation(1), conversation(2, {}, { anclado: true }), conversation(3)])
  // The first button of a row is its title; the menu button comes later in the markup. Chat 2
  // moves up while 1 and 3 keep their order.
  expect(rows().map(row => row.querySelector('button')?.textContent)).toEqual(['Chat 2', 'Chat 1', 'Chat 3'])
  expect(screen.getByText('Fijadas')).toBeVisible()
  expect(screen.getByText('Todos los chats')).toBeVisible()
})

it('previews what was said last, by its kind', () => {
  // The 9 is the id of the last case below, index 8 plus 1. A case inserted before it would shift
  // the draft to another row.
  localStorage.setItem('chat_draft_9', 'Hola, te')
  const last = (ultimo_mensaje: object) => ({ ultimo_mensaje }) as Partial<ChatConversation>
  const support = { origen: 'portal_soporte', empresa_cliente: { nombre: 'Pavrel' } }
  // The last two cases have the same fields, so only the stored draft can account for their
  // different previews.
  const cases: [Partial<ChatConversation>, string][] = [
    [{}, 'Sin mensajes'],
    [last({ tipo_mensaje: 'texto', contenido: 'Ya voy' }), 'Ya voy'],
    [last({ tipo_mensaje: 'texto', contenido: '' }), 'Sin mensajes'],
    [last({ tipo_mensaje: 'imagen', contenido: 'La boleta' }), '📷 Imagen'],
    [last({ contenido: 'De otro sistema' }), '📎 Archivo'],
    [last({ es_sistema: true, contenido: 'Ana salió' }), '⚙ Ana salió'],
    [last({ tipo_mensaje: 'imagen', eliminado: true }), 'Este mensaje fue eliminado'],
    [{ ...support, ...last({ tipo_mensaje: 'texto', contenido: 'Gracias' }) }, 'Pavrel · Gracias'],
    [{ ...support, ...last({ tipo_mensaje: 'texto', contenido: 'Gracias' }) }, 'Borrador...'],
  ]
  open(cases.map(([fields], index) => conversation(index + 1, fields)))
  expect(rows().map(row => row.querySelector('p')?.textContent)).toEqual(cases.map(([, text]) => text))
})

it('goes on telling how long ago the last message was', () => {
  // The clock is faked before rendering, so that the timers started by the rows are fake too and
  // the chat's timestamp equals the faked present: an age of zero, 'ahora'.
  vi.useFakeTimers({ now: new Date('2025-03-07T10:00:00') })
  open([conversation(1, { ultimo_mensaje_at: new Date().toISOString() })])
  expect(rows()[0]).toHaveTextContent('ahora')
  // 5 * 60_000 ms are five minutes, hence '5m'. `act` lets React apply the updates those timers
  // cause before the row is read.
  act(() => vi.advanceTimersByTime(5 * 60_000))
  expect(rows()[0]).toHaveTextContent('5m')
  vi.useRealTimers()
})

it('tells the presence of colleagues in direct chats only', () => {
  const colleague = { id: 2, usuario_id: 7, usuario: { id: 7 } } as ChatParticipant
  const participantes = [{ id: 1, usuario_id: FELIPE }, colleague]
  // All four chats have the same colleague with a known presence, so only the kind of chat can
  // keep a dot away.
  open(
    [
      conversation(1, { participantes }),
      conversation(2, { participantes, tipo: 'grupal' }),
      conversation(3, { participantes, es_canal_anuncios: true }),
      conversation(4, { participantes, origen: 'portal_soporte' }),
    ],
    { estadosUsuarios: { 7: { estado: 'en_reunion' } } },
  )
  expect(screen.getAllByRole('img').map(dot => dot.title)).toEqual(['en_reunion'])
  expect(within(rows()[0]!).getByRole('img')).toBeVisible()
})

it('silences a chat without opening it', async () => {
  const user = userEvent.setup()
  // The title button covers the whole row, so this also proves that the menu button lies above it
  // and that choosing an item doesn't select the chat.
  const { onToggleSilenciado, onSeleccionar } = open([conversation(5)])
  await user.click(screen.getByRole('button', { name: 'Opciones de Chat 5' }))
  await user.click(await screen.findByRole('menuitem', { name: 'Silenciar' }))
  expect(onToggleSilenciado).toHaveBeenCalledExactlyOnceWith(5)
  expect(onSeleccionar).not.toHaveBeenCalled()
})
