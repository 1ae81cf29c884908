import { wrapped } from './documents/letters'
import { INNER_WIDTH, Paper } from './documents/paper'
import { storePrivateBytes } from './storage'

type Document = {
  title: string
  subtitle?: string
  /** Labels with their values, such as the customer's data. */
  facts?: [label: string, value: string][]
  table?: Table
  /** Sums under the table, the last one the largest. */
  totals?: [label: string, value: string][]
  /** Paragraphs at the end. */
  notes?: string[]
}

type Table = {
  /** `share` is a column's part of the width, 1 unless said otherwise. Figures stand on the right. */
  columns: { title: string; share?: number; right?: boolean }[]
  rows: string[][]
}

/** A receipt, an order or a budget as a PDF; gives its path as `storePrivate` does. */
export const storePdf = (document: Document, folder: string) =>
  storePrivateBytes(pdf(document), folder, '.pdf')

export function pdf({ title, subtitle, facts = [], table, totals = [], notes = [] }: Document): Uint8Array {
  const paper = new Paper()
  // Bold letters are a little wider than those that are measured.
  for (const line of wrapped(title, 18, INNER_WIDTH * 0.92)) {
    paper.write(line, { size: 18, bold: true, height: 24 })
  }
  if (subtitle) paper.write(subtitle, { grey: true })
  paper.skip(10)
  for (const [label, value] of facts) drawFact(paper, label, value)
  if (table) drawTable(paper, table)
  for (const [index, [label, value]] of totals.entries()) {
    const isLast = index === totals.length - 1
    const look = { size: isLast ? 13 : 10, bold: isLast }
    paper.makeRoom(20)
    paper.write(label, { ...look, x: INNER_WIDTH - 230, grey: !isLast, height: 0 })
    paper.write(value, { ...look, x: INNER_WIDTH, right: true, height: 18 })
  }
  for (const note of notes) {
    paper.skip(8)
    for (const line of wrapped(note, 10, INNER_WIDTH)) paper.write(line)
  }
  return paper.file()
}

const LABEL = 130

function drawFact(paper: Paper, label: string, value: string) {
  const [first = '', ...rest] = wrapped(value, 10, INNER_WIDTH - LABEL)
  paper.makeRoom(15)
  paper.write(label, { grey: true, height: 0 })
  for (const line of [first, ...rest]) paper.write(line, { x: LABEL })
}

const GAP = 10

function drawTable(paper: Paper, { columns, rows }: Table) {
  const shares = columns.reduce((sum, { share = 1 }) => sum + share, 0)
  let left = 0
  const places = columns.map(({ title, share = 1, right }, index) => {
    const whole = (share / shares) * INNER_WIDTH
    const width = index === columns.length - 1 ? whole : whole - GAP
    const start = left
    left += whole
    return { title, right, width, x: right ? start + width : start }
  })
  const heading = () => {
    for (const { title, x, right } of places) paper.write(title, { x, right, grey: true, size: 9, height: 0 })
    paper.skip(15)
    paper.rule()
  }
  paper.skip(14)
  paper.makeRoom(60)
  heading()
  for (const row of rows) {
    const cells = places.map(({ width }, column) => wrapped(row[column] ?? '', 10, width))
    const height = Math.max(...cells.map(lines => lines.length))
    if (paper.makeRoom(height * 13 + 8)) heading()
    for (let line = 0; line < height; line++) {
      for (const [column, { x, right }] of places.entries()) {
        const text = cells[column]![line]
        if (text) paper.write(text, { x, right, height: 0 })
      }
      paper.skip(13)
    }
    paper.skip(3)
    paper.rule()
  }
  paper.skip(8)
}
