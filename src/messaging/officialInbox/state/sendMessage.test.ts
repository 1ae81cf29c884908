import { beforeEach, expect, test, vi } from 'vitest'
import { request } from '@/lib/http'
import type { FileKind } from '@/messaging/model/messageKinds'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { sendFile, sendText } from '@/messaging/officialInbox/state/sendMessage'
import { toast } from '@/ui/toast'

vi.mock(import('@/lib/http'), async original => ({ ...(await original()), request: vi.fn() }))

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
const answer = (status: number, data: unknown) =>
  vi
    .mocked(request)
    .mockResolvedValue({ ok: status < 400, status, data } as Awaited<ReturnType<typeof request>>)
const complaint = () => vi.mocked(toast.error).mock.lastCall?.[0]
const fieldsOf = () => Object.fromEntries(vi.mocked(request).mock.lastCall?.[2]?.body as FormData)
const keyOf = () => vi.mocked(request).mock.lastCall?.[2]?.headers?.['Idempotency-Key']

beforeEach(() => {
  vi.clearAllMocks()
  vi.spyOn(toast, 'error')
})

test('a record without a channel is a WhatsApp one; the others have an address of their own', async () => {
  answer(200, { success: true })
  expect(await sendText(store, conversation(), 'Hola')).toBe(true)
  expect(vi.mocked(request).mock.lastCall?.[1]).toBe('/whatsapp/chat-oficial/enviar-mensaje')
  await sendText(store, conversation('instagram'), 'Hola')
  expect(vi.mocked(request).mock.lastCall?.[1]).toBe('/whatsapp/chat-oficial/enviar-mensaje-social-inbox')
  expect(fieldsOf()).toEqual({ conversacion_id: '1', mensaje: 'Hola', canal: 'instagram' })
})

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
])('%s never leaves the browser', async (_, to, kind, file, words) => {
  expect(await sendFile(store, to, kind, file)).toBe(false)
  expect(complaint()).toBe(words)
  expect(request).not.toHaveBeenCalled()
})

test('an unanswered message keeps its key; a refused one begins anew, in the server’s words', async () => {
  const send = () => sendText(store, conversation(), 'Una vez')
  vi.mocked(request).mockRejectedValue(new DOMException('', 'TimeoutError'))
  expect(await send()).toBe(false)
  expect(complaint()).toBe('Error: Tiempo de espera agotado. El archivo puede ser muy grande.')
  const first = keyOf()
  answer(422, { success: false, message: 'Ventana cerrada' })
  await send()
  expect([keyOf(), complaint()]).toEqual([first, 'Error: Ventana cerrada'])
  await send()
  expect(keyOf()).not.toBe(first)
  answer(401, { message: 'Unauthenticated.' })
  await send()
  expect(complaint()).toBe('Error: Tu sesión terminó. Vuelve a entrar.')
})
