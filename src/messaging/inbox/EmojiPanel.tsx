/*
 * Shows a searchable emoji grid in Spanish and passes the picked emoji to the caller. Emojis and
 * group names are fetched as two JSON files, whose addresses the bundler supplies through ?url,
 * and reshaped into what frimousse expects. A promise shared by the whole module keeps the result,
 * so panels opened later reuse it.
 */
import dataAddress from 'emojibase-data/es/data.json?url'
import messagesAddress from 'emojibase-data/es/messages.json?url'
import {
  type EmojiData,
  EmojiPicker,
  type EmojiPickerListCategoryHeaderProps,
  type EmojiPickerListEmojiProps,
} from 'frimousse'
import type { ComponentProps } from 'react'
import { call } from '@/lib/http'
import { Loading } from '@/ui/Loading'

type SentEmoji = {
  emoji: string
  label: string
  group?: number
  order?: number
  version: number
  tags?: string[]
}
type SentMessages = { groups: { message: string; order: number }[] }

/** Every system in use draws these; what came later may be an empty box. */
const DRAWN_EVERYWHERE = 14
/** Skin and hair alone are no emojis. */
const COMPONENTS = 2
const TONES = {
  light: 'claro',
  'medium-light': 'claro medio',
  medium: 'medio',
  'medium-dark': 'oscuro medio',
  dark: 'oscuro',
}

/**
 * Holds the promise rather than its result, so a panel that asks while the first fetch still runs
 * joins it instead of starting another.
 */
let data: Promise<EmojiData> | undefined

/** From our own server, once. */
const emojiData = () => {
  // A rejected promise left here would fail every later call too, so it is cleared and the next
  // call fetches again. Throwing the error once more lets the present caller see it.
  data ??= load().catch(error => {
    data = undefined
    throw error
  })
  return data
}

async function load(): Promise<EmojiData> {
  const [emojis, { groups }] = await Promise.all([
    call<SentEmoji[]>('GET', dataAddress),
    call<SentMessages>('GET', messagesAddress),
  ])
  // An emoji's category is its group number and must equal the index of a category, which is that
  // group's order. The components are therefore dropped from both lists. Version 14 still passes,
  // 15 doesn't.
  return {
    locale: 'es',
    emojis: emojis
      .filter(
        ({ group, version }) => group !== undefined && group !== COMPONENTS && version <= DRAWN_EVERYWHERE,
      )
      .sort((one, other) => (one.order ?? 0) - (other.order ?? 0))
      .map(({ emoji, label, group, version, tags }) => ({
        ...{ emoji, label, version, tags: tags ?? [] },
        category: group ?? 0,
      })),
    categories: groups
      .filter(({ order }) => order !== COMPONENTS)
      .map(({ message, order }) => ({ index: order, label: message })),
    skinTones: TONES,
  }
}

const CategoryHeader = ({ category, ...rest }: EmojiPickerListCategoryHeaderProps) => (
  <div {...rest} className="bg-card py-1.5 font-medium text-muted-foreground text-xs first-letter:uppercase">
    {category.label}
  </div>
)
const Row = (props: ComponentProps<'div'>) => <div {...props} className="flex" />
/**
 * The library's props are spread first, so the type and classes set here win.
 */
const Emoji = ({ emoji, ...rest }: EmojiPickerListEmojiProps) => (
  <button
    {...rest}
    type="button"
    className="flex size-9 items-center justify-center rounded-sm text-xl data-[active]:bg-muted"
  >
    {emoji.emoji}
  </button>
)
/**
 * Stands outside the component so that the parts stay the same functions between renders; new ones
 * each time would make React mount the list's pieces again.
 */
const PARTS = { CategoryHeader, Row, Emoji }

export function EmojiPanel({ onChoose }: { onChoose: (emoji: string) => void }) {
  return (
    <EmojiPicker.Root
      locale="es"
      columns={8}
      resolveEmojiData={emojiData}
      onEmojiSelect={({ emoji }) => onChoose(emoji)}
      className="flex h-80 flex-col"
    >
      <div className="border-border border-b p-2">
        <EmojiPicker.Search
          autoFocus
          placeholder="Buscar emoji..."
          aria-label="Buscar emoji"
          className="control"
        />
      </div>
      <EmojiPicker.Viewport className="relative flex-1 overscroll-contain px-2 outline-none">
        <EmojiPicker.Loading>
          <Loading />
        </EmojiPicker.Loading>
        <EmojiPicker.Empty className="absolute inset-0 flex items-center justify-center text-muted-foreground">
          No se encontraron emojis
        </EmojiPicker.Empty>
        <EmojiPicker.List components={PARTS} />
      </EmojiPicker.Viewport>
    </EmojiPicker.Root>
  )
}
