/*
 * Checks what `sendText` and `sendFile` hand to the outbox. `post` is replaced by a mock, so a
 * test reads the queue name and the letter from its last call. The first test follows texts to two
 * channels; the table feeds `sendFile` input it must refuse, and expects a toast and no letter.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { post } from '@/messaging/engine/outbox'
import type { FileKind } from '@/messaging/model/messageKinds'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { sendFile, sendText } from '@/messaging/officialInbox/state/sendMessage'
import { toast } from '@/ui/toast'

// Only `post` is swapped; the other exports of the outbox stay real.
vi.mock(import('@/messaging/engine/outbox'), async original => ({ ...(await original()), post: vi.fn() }))

const store = new InboxStore({ userId: 4, seesAll: false })
const conversation = (canal?: InboxConversation['canal']): InboxConversation => ({
  id: 1,
  canal,
  estado: 'abierta',
  asignado_a: 4,
  ultimo_mensaje: null,
  ultimo_mensaje_at: null,
  no_leidos: 0,
})
const photo = new File(['x'], 'foto.png', { type: 'image/png' })
const posted = () => vi.mocked(post).mock.lastCall
const complaint = () => vi.mocked(toast.error).mock.lastCall?.[0]

beforeEach(() => {
  // Without this, `lastCall` and `not.toHaveBeenCalled` would still see the calls of the test
  // before.
  vi.clearAllMocks()
  vi.spyOn(toast, 'error')
})

test('a record without a channel is a WhatsApp one; the others have an address of their own', () => {
  sendText(store, conversation(), 'Hola')
  expect(posted()).toMatchObject(['whatsapp 1_whatsapp', { url: '/whatsapp/chat-oficial/enviar-mensaje' }])
  sendText(store, conversation('instagram'), 'Hola')
  const [line, { url, body }] = posted()!
  expect([line, url]).toEqual(['whatsapp 1_instagram', '/whatsapp/chat-oficial/enviar-mensaje-social-inbox'])
  // `canal` goes along only for social channels, and the id arrives as text: 1 becomes '1'.
  expect(Object.fromEntries(body as [string, string][])).toEqual({
    ...{ conversacion_id: '1', mensaje: 'Hola', canal: 'instagram' },
  })
})

// Each row stops at a different check, in the order `sendFile` makes them. The PNG sent as a video
// to Messenger fails on the channel before its ending matters; the two-byte zip fails on its
// ending, and the empty PDF passes that and fails on its size.
test.each<[string, InboxConversation, FileKind, File | undefined, string]>([
  [
    'a video to Messenger',
    conversation('messenger'),
    'video',
    photo,
    'Solo mensajes de texto soportados para messenger',
  ],
  ['a picture without a file', conversation(), 'image', undefined, 'Tipo de mensaje no soportado'],
  ['an unknown kind', conversation(), 'sticker' as FileKind, photo, 'Tipo de mensaje no soportado'],
  [
    'an archive',
    conversation(),
    'document',
    new File(['PK'], 'fotos.zip'),
    'WhatsApp no acepta "fotos.zip". Envía un archivo PDF, DOC, DOCX, XLS, XLSX, PPT, PPTX, TXT.',
  ],
  [
    'a file without contents',
    conversation(),
    'document',
    new File([], 'orden.pdf'),
    '"orden.pdf" está vacío: no hay nada que enviar.',
  ],
])('%s never leaves the browser', async (_, to, kind, file, words) => {
  expect(await sendFile(store, to, kind, file)).toBe(false)
  expect(complaint()).toBe(words)
  expect(post).not.toHaveBeenCalled()
})
