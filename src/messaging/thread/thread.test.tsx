/*
 * Exercises the smaller parts of a conversation: reactions, read receipts, polls, forwarding, the
 * emoji panel and pending files. Components are rendered with mocked callbacks and are found by
 * their Spanish labels, so a changed label breaks these tests too.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import type { ChatConversation, ChatMessage, ChatPoll } from '@/messaging/model/chat'
import { ForwardPicker } from '@/messaging/thread/ForwardPicker'
import { PendingAttachmentChip } from '@/messaging/thread/PendingAttachmentChip'
import { PollCard } from '@/messaging/thread/polls/PollCard'
import { PollCreator } from '@/messaging/thread/polls/PollCreator'
import { ReadReceiptsPopover, readerName } from '@/messaging/thread/ReadReceiptsPopover'
import { EmojiCategoryPanel } from '@/messaging/thread/reactions/EmojiCategoryPanel'
import { groupReactions } from '@/messaging/thread/reactions/reactions'

const message = (values: Partial<ChatMessage>): ChatMessage => ({
  ...{ id: 1, conversacion_id: 1, usuario_id: 4 },
  ...values,
})
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

// Number 4 stands here for a client and for a colleague. Only the colleague's 🎉 counts as one's
// own.
it('counts reactions by emoji, and tells people of one number apart', () => {
  const given = [
    { emoji: '👍', usuario_cliente_id: 4 },
    { emoji: '🎉', usuario_id: 4 },
    { emoji: '👍', usuario_id: 5 },
  ]
  expect(groupReactions(given, { tipo: 'interno', id: 4 })).toEqual([
    { emoji: '👍', count: 2, reaccionadoPorMi: false },
    { emoji: '🎉', count: 1, reaccionadoPorMi: true },
  ])
})

it('names readers by kind and number', () => {
  const people = [
    { id: 9, usuario_id: 5, nombre: 'Ana', apellido: 'Díaz' },
    { id: 5, usuario_cliente_id: 6, email: 'paula@roble.cl' },
  ]
  // The number after the prefix is matched with `usuario_id` or `usuario_cliente_id`, not with the
  // row's own `id`: `interno_9` doesn't find Ana, whose row is 9. A person without a name shows
  // the email, and a key of another form comes back as it is.
  const keys = ['interno_5', 'portal_6', 'portal_5', 'interno_9', 'portal_fs_5', 'alguien']
  expect(keys.map(key => readerName(key, people))).toEqual([
    ...['Ana Díaz', 'paula@roble.cl', 'Cliente #5', 'Usuario #9', 'Cliente #5', 'alguien'],
  ])
})

it('doesn’t count the author among the readers', () => {
  // The message is by colleague 4, so `interno_4` is its author, and the mark stays at sent.
  const { rerender } = render(
    <ReadReceiptsPopover mensaje={message({ leido_por: { interno_4: true } })} participantes={[]} />,
  )
  expect(screen.getByRole('img', { name: 'Enviado' })).toBeVisible()
  rerender(<ReadReceiptsPopover mensaje={message({ entregado_por: ['interno_5'] })} participantes={[]} />)
  expect(screen.getByRole('button', { name: 'Entregado' })).toBeVisible()
})

/**
 * The place of a number becomes the id of its option, so `mi_voto_opcion_ids: [0]` means the first
 * one.
 */
const poll = (votes: number[], more: Partial<ChatPoll> = {}): ChatPoll => ({
  pregunta: '¿Quién?',
  resultados: votes.map((votos, id) => ({ id, texto: `Opción ${id}`, votos })),
  ...more,
})

// Each share is rounded by itself: 2 of 3 gives 67, and three equal parts give 33 each, 99 in all.
// Without votes the shares are 0. A closing date closes the poll even if `activa` is true.
it.each([
  [poll([0, 0]), '0%0%0 votos'],
  [poll([1, 0]), '100%0%1 voto'],
  [poll([2, 1], { mi_voto_opcion_ids: [0] }), '67%33%3 votos • Tu voto registrado'],
  [poll([1, 1, 1], { activa: true, cerrada_at: '2025-01-01' }), '33%33%33%3 votosEncuesta cerrada'],
])('sums up a poll', (encuesta, expected) => {
  const { container } = render(<PollCard mensaje={message({ encuesta })} usuarioId={4} onVotar={vi.fn()} />)
  expect(container.textContent?.replace(/¿Quién\?|Opción \d/g, '').trim()).toBe(expected)
})

it('sends every answer that somebody ticks in a row, and none twice', async () => {
  const sent: number[] = []
  const answers: (() => void)[] = []
  const vote = (_message: number, option: number) => {
    sent.push(option)
    return new Promise<void>(done => answers.push(done))
  }
  render(<PollCard mensaje={message({ encuesta: poll([0, 0]) })} usuarioId={4} onVotar={vote} />)
  const [first, second] = screen.getAllByRole('button')
  // All three presses come before the first answer. The third repeats the first option and must
  // not be sent.
  for (const option of [first, second, first]) fireEvent.click(option!)
  for (const place of [0, 1]) {
    // A second request that didn't wait for the first answer would make the length 2 at once and
    // fail here.
    await waitFor(() => expect(answers).toHaveLength(place + 1))
    answers[place]!()
  }
  expect(sent).toEqual([0, 1])
})

it('creates a poll out of the answers that say something', async () => {
  const create = vi.fn()
  render(<PollCreator onCrear={create} onCerrar={vi.fn()} />)
  await userEvent.type(screen.getByLabelText('Pregunta de la encuesta'), ' ¿Cuándo? ')
  // Enter moves on to the next option. One answer isn't enough to create a poll.
  await userEvent.type(screen.getByLabelText('Opción 1'), 'Hoy{Enter}')
  expect(screen.getByLabelText('Opción 2')).toHaveFocus()
  expect(screen.getByRole('button', { name: 'Crear encuesta' })).toBeDisabled()
  await press('Agregar opción')
  // Option 2 stays empty and is left out, and the question loses its outer spaces. Enter in the
  // last option doesn't submit.
  await userEvent.type(screen.getByLabelText('Opción 3'), 'Mañana{Enter}')
  expect(create).not.toHaveBeenCalled()
  await press('Crear encuesta')
  expect(create).toHaveBeenCalledExactlyOnceWith(
    '¿Cuándo?',
    ['Hoy', 'Mañana'],
    null,
    false,
    false,
    expect.any(String),
  )
})

it('forwards to ten conversations at most, also to those that the search hides by then', async () => {
  const forward = vi.fn(() => Promise.resolve())
  const conversations = Array.from({ length: 15 }, (_, id) => ({
    id,
    titulo: `Chat ${id}`,
  })) as ChatConversation[]
  render(<ForwardPicker conversaciones={conversations} onForward={forward} onClose={vi.fn()} />)
  expect(await screen.findAllByRole('checkbox')).toHaveLength(10)
  // Pressed from 9 down to 0, so the expected list also proves that the order of choosing is kept.
  // Chat 14 would be the eleventh and isn't taken.
  for (const box of screen.getAllByRole('checkbox').toReversed()) await userEvent.click(box)
  await userEvent.type(screen.getByRole('searchbox'), 'CHAT 14')
  await userEvent.click(screen.getByRole('checkbox'))
  await press('Enviar (10)')
  expect(forward).toHaveBeenCalledExactlyOnceWith([9, 8, 7, 6, 5, 4, 3, 2, 1, 0])
})

it('offers emojis by category, whole', async () => {
  const choose = vi.fn()
  render(<EmojiCategoryPanel onSelect={choose} />)
  await press('Objetos')
  // This emoji consists of two code points, so splitting the list by character would tear it
  // apart.
  await press('🖥️')
  expect(choose).toHaveBeenCalledExactlyOnceWith('🖥️')
})

// 1536 / 1024 is 1.5 and rounds to 2, while 511 / 1024 is just under a half and rounds to 0.
it.each([
  [1536, '2 KB'],
  [511, '0 KB'],
])('shows a file of %d bytes as %s', (bytes, size) => {
  render(<PendingAttachmentChip file={new File([new Uint8Array(bytes)], 'acta.pdf')} onRemove={vi.fn()} />)
  expect(screen.getByText(size)).toBeVisible()
})
