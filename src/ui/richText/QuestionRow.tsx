/*
 * Draws the row that asks for what a tool needs before it can act, and hands the answer to the
 * editor through `surface`. `QuestionRow` picks one of four rows by the question, and each puts
 * its controls inside `Row`, where Escape calls `onDone`. A color or an accepted address also
 * calls `onDone` once it is applied, while signs and searches leave the row open for the next one.
 * What is typed stays in the state of that row until it is applied.
 */
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { webAddress } from '@/lib/webAddress'
import { Button } from '@/ui/Button'
import { linkAddress } from '@/ui/richText/linkAddress'
import { attribute, type Surface } from '@/ui/richText/surface'
import { COLORS, type Question, SYMBOLS } from '@/ui/richText/tools'
import { videoAddress } from '@/ui/richText/videos'

/**
 * `href` goes through the same reader as a typed address. It is also the React key of its option,
 * so no two choices should share one.
 */
export type LinkChoice = { label: string; href: string }

type QuestionRowProps = {
  question: Question
  surface: Surface
  /** Offered where a link is asked for. */
  links: LinkChoice[]
  onDone: () => void
}

/** What a tool has to know first: an address, a word, a sign. */
export function QuestionRow(props: QuestionRowProps) {
  const { question, surface, links, onDone } = props
  switch (question) {
    case 'symbol':
      return (
        <Row onDone={onDone}>
          {SYMBOLS.map(symbol => (
            <button
              key={symbol}
              type="button"
              onMouseDown={event => event.preventDefault()}
              onClick={() => surface.insertText(symbol)}
              className="flex size-7 items-center justify-center rounded-sm hover:bg-muted max-phone:size-10"
            >
              {symbol}
            </button>
          ))}
        </Row>
      )
    // The two share a row because the question itself is the name under which `surface.set` takes
    // the color.
    case 'color':
    case 'ground':
      return <ColorRow choice={question} surface={surface} onDone={onDone} />
    case 'search':
      return <SearchRow surface={surface} onDone={onDone} />
    // What remains are the questions that `Address` names. The narrowed `question` and `links`
    // come after the spread so that they win over the props, and an empty list keeps the choice of
    // links away from anchors, pictures and videos.
    default:
      return <AddressRow {...props} question={question} links={question === 'link' ? links : []} />
  }
}

const Row = ({ onDone, children }: { onDone: () => void; children: ReactNode }) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: Escape closes it from any of its controls
  <div
    className="flex max-h-40 flex-wrap items-center gap-2 overflow-y-auto border-border border-b p-2"
    onKeyDown={event => {
      // Other keys travel on to whatever listens outside the row.
      if (event.key !== 'Escape') return
      // Not the dialog around it.
      event.stopPropagation()
      onDone()
    }}
  >
    {children}
  </div>
)

/** Enter applies, and doesn't send the form around it. */
const onEnter = (apply: () => void) => (event: KeyboardEvent) => {
  // Escape passes through untouched and still reaches the handler in `Row`.
  if (event.key !== 'Enter') return
  event.preventDefault()
  apply()
}

/**
 * A question added here also needs an entry in `ADDRESSES`, which the `Record` type enforces.
 */
type Address = 'link' | 'anchor' | 'picture' | 'video'

/**
 * `read` turns what was typed into what gets inserted, or gives null to refuse it. Its result is
 * what reaches the text, not the words as typed.
 */
const ADDRESSES: Record<Address, { name: string; example: string; read: (text: string) => string | null }> = {
  link: { name: 'Dirección del enlace', example: 'www.empresa.cl', read: linkAddress },
  anchor: {
    name: 'Nombre del ancla',
    example: 'requisitos',
    // The whole name has to be unaccented letters, digits, underscores or hyphens. " requisitos "
    // becomes "requisitos", while "mis requisitos" and "sección" give null and are refused.
    read: text => text.trim().match(/^[\w-]+$/)?.[0] ?? null,
  },
  picture: { name: 'Dirección de la imagen', example: 'https://...', read: webAddress },
  video: { name: 'Dirección del video', example: 'https://youtu.be/...', read: videoAddress },
}

/**
 * Handles the questions answered with one line of text. The typed text and a choice from `links`
 * both end in `apply`, which either changes the editor and finishes, or marks the field as refused
 * and stays open.
 */
function AddressRow({ question, surface, links, onDone }: QuestionRowProps & { question: Address }) {
  const { name, example, read } = ADDRESSES[question]
  // The function runs on the first render only, so `surface` isn't asked again with each letter
  // typed.
  const [text, setText] = useState(() => (question === 'link' ? surface.linkAt() : ''))
  const [refused, setRefused] = useState(false)
  // The list passes its `href` directly, because `text` still holds what was typed. The button
  // wraps its call so that the click event doesn't arrive here as `written`.
  const apply = (written = text) => {
    // This has three outcomes: an empty string for blank input, which never reaches `read`, null
    // for a refused address, or the address to use.
    const address = written.trim() && read(written)
    // A blank answer is accepted for a link only and goes on to `surface.link` as an empty string.
    // For the others it counts as refused, just like null.
    if (address === null || (!address && question !== 'link')) return setRefused(true)
    // Links go through their own method, and the rest are inserted as HTML. There the address
    // stands between double quotes, so it has to pass through `attribute` first.
    if (question === 'link') surface.link(address)
    else if (question === 'anchor') surface.insertHtml(`<a id="${attribute(address)}"></a>`)
    else if (question === 'picture') surface.insertHtml(`<img src="${attribute(address)}" alt="">`)
    else surface.insertHtml(`<iframe src="${attribute(address)}" width="560" height="315"></iframe>`)
    // A refused address has returned before this, so the row stays open with the text still there
    // to correct.
    onDone()
  }
  return (
    <Row onDone={onDone}>
      <input
        // biome-ignore lint/a11y/noAutofocus: it was just asked for
        autoFocus
        type="text"
        inputMode={question === 'anchor' ? undefined : 'url'}
        aria-label={name}
        aria-invalid={refused}
        placeholder={example}
        value={text}
        onChange={event => {
          setText(event.target.value)
          // Any edit takes back the refusal, and with it the hint about videos, until the next
          // attempt.
          setRefused(false)
        }}
        onKeyDown={onEnter(apply)}
        className="control flex-1"
      />
      {links.length > 0 && (
        <select
          aria-label="Enlazar con"
          className="control w-auto max-w-56"
          value=""
          onChange={event => apply(event.target.value)}
        >
          <option value="">Enlazar con...</option>
          {links.map(({ label, href }) => (
            <option key={href} value={href}>
              {label}
            </option>
          ))}
        </select>
      )}
      <Button variant="outline" onClick={() => apply()}>
        Aplicar
      </Button>
      {refused && question === 'video' && (
        <p role="alert" className="w-full text-error-ink text-xs">
          Se pueden insertar videos de YouTube y Vimeo.
        </p>
      )}
    </Row>
  )
}

/**
 * Searches from the first field and replaces one match at a time. Both buttons stay disabled while
 * there is nothing to look for.
 */
function SearchRow({ surface, onDone }: { surface: Surface; onDone: () => void }) {
  const [words, setWords] = useState('')
  const [other, setOther] = useState('')
  const [isMissing, setMissing] = useState(false)
  const find = () => setMissing(!surface.find(words))
  // Compares without regard to case, so "Casa" chosen in the text counts as found for "casa".
  // Empty words never count, or an empty choice would match them.
  const isFound = () => words !== '' && surface.chosen().toLowerCase() === words.toLowerCase()
  return (
    <Row onDone={onDone}>
      <input
        // biome-ignore lint/a11y/noAutofocus: it was just asked for
        autoFocus
        aria-label="Buscar"
        placeholder="Buscar"
        aria-invalid={isMissing}
        value={words}
        onChange={event => setWords(event.target.value)}
        onKeyDown={onEnter(find)}
        className="control min-w-32 flex-1"
      />
      <Button variant="outline" disabled={!words} onClick={find}>
        Siguiente
      </Button>
      <input
        aria-label="Reemplazar por"
        placeholder="Reemplazar por"
        value={other}
        onChange={event => setOther(event.target.value)}
        onKeyDown={event => event.key === 'Enter' && event.preventDefault()}
        className="control min-w-32 flex-1"
      />
      <Button
        variant="outline"
        disabled={!words}
        onClick={() => {
          // Replaces only if the chosen text is already a match; otherwise the click merely
          // searches. With "casa" sought and "Casa" chosen, `other` takes its place and the search
          // goes on. The check comes first because it judges what is chosen before `find` runs.
          if (isFound()) surface.insertText(other)
          find()
        }}
      >
        Reemplazar
      </Button>
      {isMissing && (
        <p role="status" className="text-muted-foreground">
          No está en el texto.
        </p>
      )}
    </Row>
  )
}

type ColorRowProps = { choice: 'color' | 'ground'; surface: Surface; onDone: () => void }

/**
 * Offers fixed colors, a typed one and none at all. Each way ends in `take`, so each also finishes
 * the row.
 */
function ColorRow({ choice, surface, onDone }: ColorRowProps) {
  const [text, setText] = useState('')
  // Wants the hash and exactly six hex digits: "#1d4ed8" passes, "#fff" and "red" don't. It holds
  // back both Enter and the button.
  const isColor = /^#[0-9a-f]{6}$/i.test(text)
  // The button that removes a color passes an empty string, which doesn't go through `isColor`.
  const take = (color: string) => {
    surface.set(choice, color)
    onDone()
  }
  return (
    <Row onDone={onDone}>
      {COLORS.map(color => (
        <button
          key={color}
          type="button"
          aria-label={color}
          onMouseDown={event => event.preventDefault()}
          onClick={() => take(color)}
          style={{ background: color }}
          className="size-7 rounded-sm border border-input max-phone:size-10"
        />
      ))}
      <input
        aria-label="Otro color"
        placeholder="#1d4ed8"
        value={text}
        onChange={event => setText(event.target.value)}
        onKeyDown={onEnter(() => isColor && take(text))}
        className="control w-28"
      />
      <Button variant="outline" disabled={!isColor} onClick={() => take(text)}>
        Aplicar
      </Button>
      <Button variant="ghost" onClick={() => take('')}>
        Quitar
      </Button>
    </Row>
  )
}
