/*
 * Draws the bar under a conversation in one of three forms: a tool that takes the whole bar, a
 * shut conversation with the tools that still work, or the full composer. What is typed lives in
 * `drafts` under the `chatKey`, so it outlasts the change from one form to another. The mounted
 * text field puts its own `insertText` on the shared `composer`, through which the emoji button
 * writes at the cursor. `useIsShut` causes a render when the window runs out, and that render
 * picks the form anew.
 */
import { Plus, SendHorizontal } from 'lucide-react'
import { type ReactNode, useEffect, useReducer, useRef, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { AttachButton } from '@/messaging/engine/composer/AttachButton'
import { UnsentText } from '@/messaging/engine/composer/UnsentText'
import { EmojiButton } from '@/messaging/inbox/EmojiButton'
import { fileKindOf } from '@/messaging/model/messageKinds'
import {
  channelOf,
  chatKey,
  type InboxConversation,
  isTemporary,
  windowIsOpen,
} from '@/messaging/model/officialInbox'
import { drafts, useDraft } from '@/messaging/officialInbox/composer/drafts'
import { ShortcutPicker } from '@/messaging/officialInbox/composer/quickReplies/ShortcutPicker'
import { type ComposerTool, composerTools } from '@/messaging/officialInbox/composer/tools'
import { lineOf, sendVoice } from '@/messaging/officialInbox/state/sendMessage'
import { composer, useInbox } from '@/messaging/officialInbox/state/useInbox'
import { LeftVoiceNote } from '@/shell/voice/offeredVoice'
import { Button } from '@/ui/Button'
import { GrowingField, writeOn } from '@/ui/GrowingField'
import { Menu, MenuItem } from '@/ui/Menu'
import { toast } from '@/ui/toast'

const SHUT = 'La ventana de 24 horas ha expirado. Debes usar una plantilla aprobada.'

type MessageInputProps = { conversation: InboxConversation }

/** Where an agent answers. Mount anew for another conversation. */
export function MessageInput({ conversation }: MessageInputProps) {
  const { store } = useInbox()
  const isPhone = useMediaQuery('(width < 48rem)')
  const [tool, setTool] = useState<string | null>(null)
  const canal = channelOf(conversation)
  const isNew = isTemporary(conversation)
  // A temporary conversation counts as shut whatever its window says, because it has to begin with
  // a template. Its tools are then chosen by `worksWhenNew`, and those of other shut conversations
  // by `worksWhenShut`.
  const isShut = useIsShut(conversation) || isNew
  // Only an explicit `false` hides a button; without `buttons`, or without the key in it, the
  // button is shown.
  const isShown = (key: string) => store.options.buttons?.[key] !== false
  const tools = composerTools.filter(
    ({ key, channels, worksWhenShut, worksWhenNew }) =>
      isShown(key) && channels.includes(canal) && (!isShut || (isNew ? worksWhenNew : worksWhenShut)),
  )
  // Searched in all of `composerTools` and not in the filtered `tools`: otherwise an open dialog
  // would vanish with its content when the window shuts and its tool is no longer offered.
  const open = composerTools.find(({ key }) => key === tool)
  // The window may open or shut meanwhile: by its key the dialog stays as it was filled in.
  const dialog = open && <open.Part key="tool" conversation={conversation} onClose={() => setTool(null)} />

  // Comes before the test for a shut window, so a tool that fills the bar isn't replaced when the
  // window runs out.
  if (open?.takesOver) return <Bar>{dialog}</Bar>
  if (isShut) {
    return (
      <Bar>
        <p className="min-w-48 flex-1 self-center text-muted-foreground">
          {isNew ? 'Esta conversación comienza con una plantilla aprobada.' : SHUT}
        </p>
        {tools.map(({ key, label, icon: Icon }) => (
          <Button
            key={key}
            variant={key === 'templates' ? 'default' : 'outline'}
            onClick={() => setTool(key)}
          >
            <Icon /> {label}
          </Button>
        ))}
        <Unsent conversation={conversation} />
        {dialog}
      </Bar>
    )
  }
  return (
    <Bar>
      <LeftVoiceNote place={lineOf(conversation)} onSend={note => sendVoice(store, conversation, note)} />
      <Tools tools={tools} isPhone={isPhone} onOpen={setTool} />
      {isShown('adjuntar') && <InboxAttachButton conversation={conversation} />}
      {/* Phones have theirs on the keyboard. */}
      {isShown('emojis') && !isPhone && <EmojiButton onChoose={text => composer.insertText(text)} />}
      <TextField conversation={conversation} />
      {dialog}
    </Bar>
  )
}

/** The window may have shut in the middle of a sentence. */
const Unsent = ({ conversation }: MessageInputProps) => <UnsentText text={useDraft(chatKey(conversation))} />

const Bar = ({ children }: { children: ReactNode }) => (
  <div className="chat-composer relative flex flex-wrap items-end gap-1 border-border border-t bg-card px-3 py-2.5 max-phone:px-2">
    {children}
  </div>
)

/** The window can shut while somebody writes. */
function useIsShut(conversation: InboxConversation): boolean {
  // The count itself is not used. Raising it forces a render, in which `windowIsOpen` is asked
  // again.
  const [, look] = useReducer((looks: number) => looks + 1, 0)
  const isOpen = windowIsOpen(conversation)
  const { ventana_expira } = conversation
  // No timer is needed once the window is shut or when it has no end. If a new message moves
  // `ventana_expira`, the old timer is cleared and one for the new end is set.
  useEffect(() => {
    if (!isOpen || !ventana_expira) return
    // An end two seconds ahead gives 2050 ms, one already past gives 50. The extra 50 ms put the
    // look behind the end: if it still found the window open, nothing the effect depends on would
    // have changed and no further timer would follow.
    const timer = setTimeout(look, Math.max(0, Date.parse(ventana_expira) - Date.now()) + 50)
    return () => clearTimeout(timer)
  }, [isOpen, ventana_expira])
  return !isOpen
}

type ToolsProps = { tools: ComposerTool[]; isPhone: boolean; onOpen: (key: string) => void }

/** In a row at desks; behind one button on phones, where the text needs the room. */
function Tools({ tools, isPhone, onOpen }: ToolsProps) {
  if (tools.length === 0) return null
  if (!isPhone) {
    return tools.map(({ key, label, icon: Icon }) => (
      <Button
        key={key}
        size="icon"
        variant="ghost"
        aria-label={label}
        title={label}
        onClick={() => onOpen(key)}
      >
        <Icon />
      </Button>
    ))
  }
  return (
    <Menu
      align="start"
      trigger={
        <Button size="icon" variant="ghost" aria-label="Más formas de responder">
          <Plus />
        </Button>
      }
    >
      {tools.map(({ key, label, icon: Icon }) => (
        <MenuItem key={key} icon={<Icon />} onClick={() => onOpen(key)}>
          {label}
        </MenuItem>
      ))}
    </Menu>
  )
}

function InboxAttachButton({ conversation }: { conversation: InboxConversation }) {
  const { enviarMensaje } = useInbox()
  const pick = (file: File) => {
    // The picker may have stood open for a while.
    if (!windowIsOpen(conversation)) {
      toast.error(SHUT)
      return
    }
    // The file's name goes along as the text of the message, and its MIME type decides the kind.
    enviarMensaje(file.name, fileKindOf(file.type), file)
  }
  return <AttachButton onPick={pick} />
}

function TextField({ conversation }: MessageInputProps) {
  const { enviarMensaje, store } = useInbox()
  const key = chatKey(conversation)
  const text = useDraft(key)
  const [hasFocus, setFocus] = useState(false)
  const field = useRef<HTMLTextAreaElement>(null)

  // Depends on `key` because `insertText` closes over it: without that, text inserted after a
  // change of conversation would land in the draft of the former one.
  useEffect(() => {
    writeOn(field.current)
    composer.insertText = inserted => {
      // The cursor is known only to the DOM element. What is selected gets replaced; with nothing
      // selected, start and end are equal and the text goes in between.
      const { value = '', selectionStart = 0, selectionEnd = 0 } = field.current ?? {}
      const before = value.slice(0, selectionStart)
      // Keeps an inserted word from sticking to the one before: "Hola" and "Ana" give "Hola Ana".
      // There is no gap at the start, after white space, or before something that begins with
      // neither a letter, a digit nor an opening mark, such as an emoji.
      const gap = before && !/\s$/.test(before) && /^[\p{L}\p{N}¿¡]/u.test(inserted) ? ' ' : ''
      drafts.change(key, before + gap + inserted + value.slice(selectionEnd))
      // The cursor goes behind the inserted text and not to the end of the draft: for "Hola", the
      // gap and "Ana" that is 4 + 1 + 3 = 8.
      const end = before.length + gap.length + inserted.length
      field.current?.focus()
      field.current?.setSelectionRange(end, end)
    }
    return () => {
      // While no field is mounted, as in a shut window, inserting does nothing. React runs this
      // cleanup before the next effect, so it doesn't overwrite the function for a new key.
      composer.insertText = () => undefined
    }
  }, [key])

  const send = () => {
    // Read from the drafts at the moment of sending and not from the rendered `text`. Enter
    // reaches this without the button's `disabled`, so a blank draft is stopped below.
    const written = drafts.read(key).trim()
    if (!written) return
    enviarMensaje(written)
    // Emptied at once, without waiting for the sending to end, so that the next message can be
    // written meanwhile.
    drafts.change(key, '')
  }
  return (
    <>
      {store.options.buttons?.atajos !== false && (
        <ShortcutPicker conversation={conversation} hasFocus={hasFocus} />
      )}
      {/* Both stand below the tools, unless those leave half of the thread. */}
      <div className="flex min-w-1/2 flex-1 items-end max-phone:min-w-48">
        <GrowingField
          ref={field}
          value={text}
          onChange={event => drafts.change(key, event.target.value)}
          onFocus={() => setFocus(true)}
          onBlur={() => setFocus(false)}
          onEnter={send}
          aria-label="Mensaje"
          placeholder="Escribe un mensaje..."
          className="mx-1 max-h-40 w-auto min-w-0 flex-1"
        />
        <Button
          size="icon"
          aria-label="Enviar"
          disabled={!text.trim()}
          onClick={() => {
            send()
            // A click can take the focus to the button, which is disabled as soon as the draft is
            // empty. This lets the agent go on typing.
            field.current?.focus()
          }}
        >
          <SendHorizontal />
        </Button>
      </div>
    </>
  )
}
