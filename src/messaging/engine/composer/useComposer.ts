import { takeFiles } from '@/lib/files'
import { fullName } from '@/lib/people'
import { changeDraft, NO_DRAFT, readDraft, useChatDraft } from '@/messaging/engine/composer/drafts'
import type { Mentionable } from '@/messaging/engine/composer/mentions'
import { mentionsIn } from '@/messaging/engine/composer/mentions'
import { type ChatMention, MOST_FILES } from '@/messaging/model/chat'
import { toast } from '@/ui/toast'

export type MessageOptions = {
  respuestaAId?: number | null
  menciones?: ChatMention[]
  esNotaInterna?: boolean
}

export type ComposerOptions = {
  conversacionId: number
  /** Both keep what they are given until the server has it. */
  onEnviarMensaje: (text: string, options: MessageOptions) => unknown
  onEnviarAdjuntos: (files: File[], text: string | null, respuestaAId: number | null) => unknown
  onTipeando: () => void
  /** People who can be mentioned. */
  participantes?: readonly Mentionable[]
  /** Internal notes are read by the writer's side only. */
  esNotaInterna?: boolean
}

/** What is written in one conversation. It empties when it goes out: from then on it stands in the thread. */
export function useComposer({ conversacionId, participantes = [], ...options }: ComposerOptions) {
  const draft = useChatDraft(conversacionId)
  const change = (next: Parameters<typeof changeDraft>[1]) => changeDraft(conversacionId, next)

  const send = (): void => {
    const written = readDraft(conversacionId)
    const text = written.text.trim()
    const { files, respuestaA, picked } = written
    if (!text && files.length === 0) return
    const respuestaAId = respuestaA?.id ?? null
    const { esNotaInterna } = options
    const menciones = mentionsIn(text, picked, participantes)
    if (files.length > 0) void options.onEnviarAdjuntos(files, text || null, respuestaAId)
    else {
      void options.onEnviarMensaje(text, {
        respuestaAId,
        ...(menciones.length > 0 && { menciones }),
        ...(esNotaInterna && { esNotaInterna }),
      })
    }
    change(NO_DRAFT)
  }

  return {
    ...draft,
    participantes,
    canSend: draft.text.trim() !== '' || draft.files.length > 0,
    canAttach: draft.files.length < MOST_FILES,
    write: (text: string) => {
      change({ text })
      if (text) options.onTipeando()
    },
    /** Those beyond the fifth stay out. */
    attach: (files: File[]) => {
      const { files: waiting } = readDraft(conversacionId)
      const { taken, complaint } = takeFiles(files, { most: MOST_FILES }, waiting.length)
      if (complaint) toast.error(complaint)
      change({ files: [...waiting, ...taken] })
    },
    detach: (file: File) => change({ files: readDraft(conversacionId).files.filter(one => one !== file) }),
    dropReply: () => change({ respuestaA: null }),
    /** Puts the whole name in the place of what was typed of it. Gives the place after it. */
    mention: (person: Mentionable, start: number, end: number): number => {
      const { text, picked } = readDraft(conversacionId)
      const nombre = fullName(person)
      const before = `${text.slice(0, start)}@${nombre} `
      change({ text: before + text.slice(end).trimStart(), picked: [...picked, { id: person.id, nombre }] })
      return before.length
    },
    send,
  }
}

export type Composer = ReturnType<typeof useComposer>
