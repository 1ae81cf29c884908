import { request, serverMessage } from '@/lib/http'
import { type FileKind, kindOf } from '@/messaging/model/messageKinds'
import { channelOf, type InboxConversation, type InboxMessage } from '@/messaging/model/officialInbox'
import type { InboxStore } from '@/messaging/officialInbox/state/inboxStore'
import { keyOfTries } from '@/shell/forms/keyOfTries'
import { toast } from '@/ui/toast'

const PATH = '/whatsapp/chat-oficial'
const TIMEOUT = 30_000

export type SendReply = { success?: boolean; mensaje?: InboxMessage; error?: string; message?: string }

/** The field of each kind's text. Its address and the field of its file go by its name. */
const TEXT_FIELDS: Record<FileKind, string | null> = {
  image: 'caption',
  video: 'caption',
  audio: null,
  document: 'filename',
}

const isSocial = (conversation: InboxConversation) => channelOf(conversation) !== 'whatsapp'

/** Sends a text. True when the server took it: until then the composer keeps what was written. */
export async function sendText(
  store: InboxStore,
  conversation: InboxConversation,
  text: string,
): Promise<boolean> {
  const form = formOf({ conversacion_id: conversation.id, mensaje: text })
  if (isSocial(conversation)) form.set('canal', channelOf(conversation))
  return deliver(
    store,
    conversation,
    isSocial(conversation) ? 'enviar-mensaje-social-inbox' : 'enviar-mensaje',
    form,
  )
}

/** Sends a file, with how far it is in a message that ends with it. */
export async function sendFile(
  store: InboxStore,
  conversation: InboxConversation,
  kind: FileKind,
  file: File | undefined,
  text = '',
): Promise<boolean> {
  const word = (kindOf(kind).label ?? 'archivo').toLowerCase()
  const textField = TEXT_FIELDS[kind]
  const notice = toast.loading(`Enviando ${word}...`)
  if (isSocial(conversation)) {
    toast.error(`Solo mensajes de texto soportados para ${channelOf(conversation)}`, { id: notice })
    return false
  }
  if (!file || textField === undefined) {
    toast.error('Tipo de mensaje no soportado', { id: notice })
    return false
  }
  const form = formOf({ conversacion_id: conversation.id })
  form.set(word, file)
  if (textField && text) form.set(textField, text)
  return deliver(store, conversation, `enviar-${word}`, form, {
    notice,
    onProgress: share => {
      if (share < 1) toast.loading(`Subiendo ${word}... ${Math.round(share * 100)}%`, { id: notice })
    },
  })
}

/** "Server Error" and its like say nothing to people. */
function wordsOf(data: unknown): string | undefined {
  const words = serverMessage(data)
  return words && !/^(http \d+|(internal )?server error)\.?$/i.test(words) ? words : undefined
}

/** What people can do about an answer without words. What they wrote is still there. */
function reasonOf(status: number): string {
  if (status === 413) return 'El archivo es demasiado grande.'
  if (status === 403) return 'Ya no tienes acceso a esta conversación.'
  if (status === 404) return 'Esta conversación ya no existe.'
  if (status === 429) return 'Son muchos mensajes seguidos. Espera un momento y vuelve a enviarlo.'
  return 'El servidor no pudo enviarlo. Inténtalo de nuevo: no saldrá dos veces.'
}

type Delivery = {
  /** The loading message that the outcome replaces. */
  notice?: string | number
  onProgress?: (share: number) => void
  success?: string
}

/**
 * Posts what a composer or a tool made, under a key that stays the same until the server has answered, and files the
 * message in the conversation where it began.
 */
export async function deliver(
  store: InboxStore,
  conversation: InboxConversation,
  path: string,
  body: FormData | Record<string, unknown>,
  { notice, onProgress, success }: Delivery = {},
): Promise<boolean> {
  const url = `${PATH}/${path}`
  const tries = keyOfTries({ method: 'POST', url, data: body })
  const complain = (reason: string) => {
    toast.error(`Error: ${reason}`, { id: notice })
    return false
  }
  try {
    const { ok, status, data } = await request<SendReply>('POST', url, {
      body,
      timeout: TIMEOUT,
      headers: { 'Idempotency-Key': tries.key },
      onUploadProgress: onProgress,
    })
    // A broken server says nothing about the message: the next try is the same one.
    if (status < 500) tries.end()
    if (status === 401 || status === 419) return complain('Tu sesión terminó. Vuelve a entrar.')
    if (!ok || !data?.success) return complain(wordsOf(data) ?? (ok ? 'No se pudo enviar' : reasonOf(status)))
    if (data.mensaje) store.fileMessage(data.mensaje, conversation)
    if (success) toast.success(success, { id: notice })
    else if (notice !== undefined) toast.dismiss(notice)
    return true
  } catch (error) {
    if ((error as Error)?.name === 'TimeoutError') {
      return complain('Tiempo de espera agotado. El archivo puede ser muy grande.')
    }
    // The browser has only English words for an answer that never came.
    if (error instanceof TypeError)
      return complain(navigator.onLine ? 'No llegó la respuesta del servidor.' : 'Sin conexión.')
    return complain(error instanceof Error && error.message ? error.message : 'Error desconocido')
  }
}

export function formOf(fields: Record<string, string | number>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, String(value))
  return form
}
