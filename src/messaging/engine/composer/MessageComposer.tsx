/*
 * Renders the writing area of a conversation: the answered message, waiting files, tools, text
 * field and send button. Text, files and the answered message live in the `composer` that is
 * passed in, and changes go back through its methods; only the caret, the mention list and the
 * location lookup have state here. Picked, dropped and pasted files end alike in
 * `composer.attach`. One ref to the text area is shared by emoji insertion, sending and the text
 * field, so that each can put the focus back. Where writing is not allowed, a notice with the
 * unsent draft can stand instead.
 */
import { LoaderCircle, Lock, MapPin, Paperclip, Plus, SendHorizontal, X } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { readPosition } from '@/lib/device/position'
import { useIsHere } from '@/lib/useIsHere'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useChatDraft } from '@/messaging/engine/composer/drafts'
import { EmojiButton } from '@/messaging/engine/composer/EmojiButton'
import { MentionList } from '@/messaging/engine/composer/MentionList'
import { candidates, type Mentionable, mentionSearch } from '@/messaging/engine/composer/mentions'
import { UnsentText } from '@/messaging/engine/composer/UnsentText'
import type { Composer } from '@/messaging/engine/composer/useComposer'
import { attachmentPreviewLabel } from '@/messaging/thread/chatHelpers'
import { PendingAttachmentChip } from '@/messaging/thread/PendingAttachmentChip'
import { Button } from '@/ui/Button'
import { GrowingField, writeOn } from '@/ui/GrowingField'
import { Menu, MenuItem } from '@/ui/Menu'
import { toast } from '@/ui/toast'

type ComposerTool = {
  label: string
  icon: ReactNode
  onClick: () => void
  disabled?: boolean
  /** It takes its time: the person sees that something goes on. */
  busy?: boolean
}

type MessageComposerProps = {
  composer: Composer
  onEnviarUbicacion?: (latitud: number, longitud: number) => Promise<unknown>
  hasEmojis?: boolean
  placeholder?: string
  /** Beside files and the own place. */
  tools?: ComposerTool[]
  /** Above all of it. */
  children?: ReactNode
}

/**
 * Text, files, the answered message and mentions: what the composers of all chats share. Mount anew for another
 * conversation.
 */
export function MessageComposer({
  composer,
  onEnviarUbicacion,
  hasEmojis = true,
  placeholder = 'Escribe un mensaje...',
  tools = [],
  children,
}: MessageComposerProps) {
  const isPhone = useMediaQuery('(width < 48rem)')
  // Wider than `isPhone`: tablets fold their tools into a menu too, but keep the emoji button.
  const isNarrow = useMediaQuery('(width < 64rem)')
  const field = useRef<HTMLTextAreaElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const location = useOwnPlace(onEnviarUbicacion)
  const { text, write } = composer

  // Replaces the selection, or inserts at the caret when nothing is selected. With "Hola mundo"
  // and 5 to 10 selected, an emoji of length 2 gives "Hola " plus the emoji, and the caret goes to
  // 7. Without a mounted field it appends to the end.
  const insert = (inserted: string) => {
    const { selectionStart: from = text.length, selectionEnd: to = text.length } = field.current ?? {}
    write(text.slice(0, from) + inserted + text.slice(to))
    // The menu that it was chosen from gives the focus back first.
    requestAnimationFrame(() => caretTo(field.current, from + inserted.length))
  }
  // Always the first tool, so the row of tools is never empty.
  const attach: ComposerTool = {
    label: 'Adjuntar archivos',
    icon: <Paperclip />,
    disabled: !composer.canAttach,
    onClick: () => input.current?.click(),
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: files can be chosen by press and keyboard
    <div
      className="chat-composer relative shrink-0 border-border border-t bg-card"
      onDragOver={event => {
        // Browsers only let files be dropped where `dragover` was prevented; other drags, such as
        // selected text, keep their usual behaviour.
        if (composer.canAttach && event.dataTransfer.types.includes('Files')) event.preventDefault()
      }}
      onDrop={event => {
        if (!event.dataTransfer.types.includes('Files')) return
        // Comes before the check of `canAttach`: a file that is dropped but not accepted must not
        // make the browser open it in place of the page.
        event.preventDefault()
        if (composer.canAttach) composer.attach([...event.dataTransfer.files])
      }}
    >
      {children}
      <Reply composer={composer} />
      {composer.files.length > 0 && (
        // On phones in one row: above a keyboard, more of them would push the text out of sight.
        <div className="flex flex-wrap gap-3 px-3 pt-3 max-phone:flex-nowrap max-phone:overflow-x-auto">
          {composer.files.map((file, place) => (
            <PendingAttachmentChip
              key={`${file.name} ${file.lastModified} ${place}`}
              file={file}
              onRemove={() => composer.detach(file)}
            />
          ))}
        </div>
      )}
      <div className="flex items-end gap-1 px-3 py-2.5 max-phone:px-2">
        <Tools tools={[attach, ...location, ...tools]} isNarrow={isNarrow} />
        {/* Phones have theirs on the keyboard. */}
        {hasEmojis && !isPhone && <EmojiButton onChoose={insert} />}
        <TextField composer={composer} field={field} placeholder={placeholder} />
        <Button
          size="icon"
          aria-label="Enviar"
          disabled={!composer.canSend}
          onClick={() => {
            composer.send()
            // The click moved the focus to the button; back in the field, the next message can be
            // typed at once.
            field.current?.focus()
          }}
        >
          <SendHorizontal />
        </Button>
      </div>
      <input
        ref={input}
        type="file"
        multiple
        hidden
        accept={FILES}
        aria-label="Archivos para enviar"
        onChange={event => {
          // The spread copies the files first, because emptying the value below also empties the
          // input's own list.
          composer.attach([...(event.target.files ?? [])])
          // The same file can be chosen again.
          event.target.value = ''
        }}
      />
    </div>
  )
}

/**
 * Narrows only what the file picker offers; dropped and pasted files don't pass through it.
 */
const FILES = 'image/*,video/*,audio/*,.pdf,.doc,.docx,.xls,.xlsx,.csv,.txt,.zip,.rar'

/** In a row at desks; behind one button elsewhere, where the text needs the room. */
function Tools({ tools, isNarrow }: { tools: ComposerTool[]; isNarrow: boolean }) {
  // A menu with a single entry would only cost a second tap, so a lone tool stays a plain button
  // on narrow screens too.
  if (!isNarrow || tools.length === 1) {
    // `busy` is taken out here so that it doesn't reach the button as an unknown prop; what
    // remains is `onClick` and `disabled`.
    return tools.map(({ label, icon, busy, ...tool }) => (
      <Button key={label} size="icon" variant="ghost" aria-label={label} title={label} {...tool}>
        {busy ? <Busy /> : icon}
      </Button>
    ))
  }
  // The trigger spins while any tool is busy, since the entry itself is out of sight once the menu
  // is closed.
  return (
    <Menu
      align="start"
      trigger={
        <Button size="icon" variant="ghost" aria-label="Adjuntar y más">
          {tools.some(({ busy }) => busy) ? <Busy /> : <Plus />}
        </Button>
      }
    >
      {tools.map(({ label, icon, busy: _, ...tool }) => (
        <MenuItem key={label} icon={icon} {...tool}>
          {label}
        </MenuItem>
      ))}
    </Menu>
  )
}

/** Where somebody was a minute ago will do. */
const POSITION = { enableHighAccuracy: true, timeout: 10_000, maximumAge: 60_000 }

const Busy = () => <LoaderCircle className="animate-spin" aria-hidden />

/** Where the device is, sent as a message. */
function useOwnPlace(onEnviar: MessageComposerProps['onEnviarUbicacion']): ComposerTool[] {
  const [isLooking, setLooking] = useState(false)
  const isHere = useIsHere()
  // Has to stay below the hooks, which must run on every render. The empty list lets the caller
  // spread the result without a check.
  if (!onEnviar || !('geolocation' in navigator)) return []
  const share = async () => {
    setLooking(true)
    const answer = await readPosition(POSITION)
    setLooking(false)
    // An answer without a position leaves both undefined. The comparison with null matters: 0 is a
    // valid coordinate on the equator or the prime meridian, and a plain falsy check would refuse
    // it.
    const { latitude, longitude } = 'position' in answer ? answer.position : {}
    if (latitude == null || longitude == null) toast.error('No se pudo obtener tu ubicación')
    // Devices take their time, and another conversation may be open by then.
    else if (!isHere.current) toast.info('Tu ubicación no se envió: cambiaste de conversación')
    else void onEnviar(latitude, longitude)
  }
  return [
    {
      label: 'Enviar mi ubicación',
      icon: <MapPin />,
      disabled: isLooking,
      busy: isLooking,
      onClick: () => void share(),
    },
  ]
}

function caretTo(field: HTMLTextAreaElement | null, place: number) {
  field?.focus()
  field?.setSelectionRange(place, place)
}

type TextFieldProps = {
  composer: Composer
  field: React.RefObject<HTMLTextAreaElement | null>
  placeholder: string
}

/**
 * On each render, text and caret give the search, and the search gives the people to offer. As
 * long as there are some, the arrows, Enter, Tab and Escape serve the list instead of the text.
 */
function TextField({ composer, field, placeholder }: TextFieldProps) {
  const { text, participantes, respuestaA } = composer
  // Mirrors the field's caret in state, because the mention search depends on it and must run
  // again when it moves without any typing.
  const [caret, setCaret] = useState(0)
  const [chosen, setChosen] = useState(0)
  /** Where an "@" stands whose list was closed. */
  const [closed, setClosed] = useState<number>()
  const search = participantes.length > 0 ? mentionSearch(text, caret) : undefined
  const isSearching = search && search.start !== closed
  const people = isSearching ? candidates(search.query, participantes) : []

  useEffect(() => writeOn(field.current), [field])
  useEffect(() => {
    // Choosing a message to answer leads straight to writing; `preventScroll` keeps the view where
    // that message was chosen.
    if (respuestaA) field.current?.focus({ preventScroll: true })
  }, [field, respuestaA])

  const mention = (person: Mentionable | undefined) => {
    if (!person || !search) return
    // Puts the name in place of what was typed from the "@" to the caret, and returns where the
    // caret belongs afterwards.
    const end = composer.mention(person, search.start, caret)
    // The next letter may come before the next frame.
    flushSync(() => setCaret(end))
    // Only after the render above, since `end` counts in the text that already holds the whole
    // name.
    caretTo(field.current, end)
  }
  // Used only while `people` has entries, so the remainders never divide by zero. With three
  // people, up from 0 gives (0 + 3 - 1) % 3 = 2, and down from 2 gives 0.
  const keys: Record<string, () => void> = {
    ArrowDown: () => setChosen((chosen + 1) % people.length),
    ArrowUp: () => setChosen((chosen + people.length - 1) % people.length),
    // Moving the caret can shorten the list without resetting `chosen`; the first person then
    // stands in for a place past the end.
    Enter: () => mention(people[chosen] ?? people[0]),
    Tab: () => mention(people[chosen] ?? people[0]),
    Escape: () => setClosed(search?.start),
  }
  return (
    <>
      {people.length > 0 && <MentionList people={people} chosen={chosen} onChoose={mention} />}
      <GrowingField
        ref={field}
        value={text}
        onChange={({ target }) => {
          setCaret(target.selectionStart)
          setChosen(0)
          // Without this, a list closed at 0 would stay shut for a new "@" typed at 0 after the
          // text was cleared.
          if (!target.value.includes('@')) setClosed(undefined)
          composer.write(target.value)
        }}
        onSelect={({ currentTarget }) => setCaret(currentTarget.selectionStart)}
        onPaste={event => {
          const files = [...event.clipboardData.files]
          // Returning early leaves the paste to the browser, so plain text goes in as usual.
          if (files.length === 0 || !composer.canAttach) return
          event.preventDefault()
          composer.attach(files)
        }}
        onKeyDown={event => {
          // Shift keeps its own combinations, such as a line break or going back a field, and
          // input methods need these keys while composing a character.
          const isChoosing = people.length > 0 && !event.shiftKey && !event.nativeEvent.isComposing
          const key = isChoosing ? keys[event.key] : undefined
          if (!key) return
          // Otherwise the arrows would also move the caret, and Tab would leave the field.
          event.preventDefault()
          key()
        }}
        onEnter={composer.send}
        aria-label="Mensaje"
        placeholder={placeholder}
        className="mx-1 max-h-30 w-auto min-w-0 flex-1"
      />
    </>
  )
}

/**
 * Messages without text, such as a lone attachment, are shown by a label for their type.
 */
function Reply({ composer: { respuestaA, dropReply } }: { composer: Composer }) {
  if (!respuestaA) return null
  const { autor_nombre, contenido, tipo_mensaje } = respuestaA
  return (
    <div className="mx-3 mt-2.5 flex items-center gap-2 rounded-md border-primary border-l-2 bg-muted py-1 pr-1 pl-3">
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-primary-ink text-xs">
          Respondiendo a {autor_nombre || 'Usuario'}
        </p>
        <p className="truncate text-muted-foreground text-xs">
          {contenido || attachmentPreviewLabel(tipo_mensaje)}
        </p>
      </div>
      <Button variant="ghost" size="icon" aria-label="Cancelar respuesta" onClick={dropReply}>
        <X />
      </Button>
    </div>
  )
}

type NoWritingProps = { conversacionId: number; children: ReactNode }

/** In the composer's place where nobody may write, perhaps since a moment ago. */
export const NoWriting = ({ conversacionId, children }: NoWritingProps) => (
  <div className="flex shrink-0 flex-wrap items-center justify-center gap-2 border-border border-t bg-muted px-4 py-4 text-muted-foreground text-sm">
    <Lock className="size-4 shrink-0" aria-hidden /> {children}
    <UnsentText text={useChatDraft(conversacionId).text} />
  </div>
)
