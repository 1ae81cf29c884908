/*
 * Picks one bench by the `show` parameter and renders it alone on the page, or a list of links
 * when there is none. The benches read further parameters, such as `count` or `empty`, from the
 * address themselves.
 */
import '@/ui/theme.css'
import type { ComponentType } from 'react'
import { createRoot } from 'react-dom/client'
import { BoardBench, ListBench } from './BoardBench'
import { BookingsBench, CalendarBench } from './CalendarBench'
import { ChartsBench } from './ChartsBench'
import { ChatBench } from './ChatBench'
import { CodesBench } from './CodesBench'
import { FieldsBench } from './FieldsBench'
import { FiguresBench } from './FiguresBench'
import { MailBench, RichTextBench } from './RichTextBench'

/**
 * The keys are the values of `show` and also the names in the list of links, so renaming one
 * breaks the tests that open it.
 */
const BENCHES: Record<string, ComponentType> = {
  board: BoardBench,
  list: ListBench,
  calendar: CalendarBench,
  bookings: BookingsBench,
  chat: ChatBench,
  text: RichTextBench,
  mail: MailBench,
  charts: ChartsBench,
  figures: FiguresBench,
  codes: CodesBench,
  fields: FieldsBench,
}

const Contents = () => (
  <ul>
    {Object.keys(BENCHES).map(name => (
      <li key={name}>
        <a href={`?show=${name}`} className="text-primary-ink hover:underline">
          {name}
        </a>
      </li>
    ))}
  </ul>
)

/** The heavier parts on a page of their own: an example of each, and what the browser tests and measurements use. */
const asked = new URLSearchParams(location.search)
// Set before the first render, so nothing is drawn in the light theme first.
document.documentElement.classList.toggle('dark', asked.has('dark'))
/**
 * A missing or unknown name ends up at the list.
 */
const Bench = BENCHES[asked.get('show') ?? ''] ?? Contents
createRoot(document.getElementById('app')!).render(
  <main className="p-4">
    <Bench />
  </main>,
)
