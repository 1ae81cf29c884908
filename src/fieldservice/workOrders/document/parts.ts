import type { OtDataContext } from '@/fieldservice/workOrders/document/data'
import { escaparHtml, sizeValue } from '@/fieldservice/workOrders/document/safeValues'
import type { BlockType, OtBranding } from '@/fieldservice/workOrders/template'

/** Everything that a type needs to draw itself. */
export type Drawing = {
  /** A setting of the block; undefined where it is missing. */
  read: (key: string) => unknown
  title: (fallback: string) => string
  colour: string
  primary: string
  branding: OtBranding
  datos: OtDataContext
  /** On paper nothing stands for what isn't there. */
  isPrinted: boolean
  /** Puts values into a text. */
  fill: (text: string) => string
}

export type Draw = (drawing: Drawing) => string
/** Of what looks otherwise on paper than in the preview; undefined where it looks the same. */
export type DrawTable = Partial<Record<BlockType, (drawing: Drawing) => string | undefined>>

export const isOn = (value: unknown) => value === undefined || Boolean(value)
export const columnsOf = (value: unknown, usual: number) => Math.max(1, Math.trunc(sizeValue(value, usual)))

export const titleBar = (colour: string, title: string) =>
  `<div class="module-header" style="background:${colour}">${escaparHtml(title)}</div>`
export const section = (colour: string, title: string, content: string) =>
  `${titleBar(colour, title)}<div class="module-body">${content}</div>`
export const labelled = (label: unknown, value: unknown) =>
  `<div class="data-label">${escaparHtml(label)}</div><div class="data-value">${escaparHtml(value || '—')}</div>`

/** Cells in rows of equal width; the last row may be short. */
export function grid(cells: string[], columns: number, empty: string): string {
  if (!cells.length) return `<table><tr><td colspan="${columns}" class="hint">${empty}</td></tr></table>`
  const width = (100 / columns).toFixed(1)
  const rows: string[] = []
  for (let start = 0; start < cells.length; start += columns) {
    const row = cells.slice(start, start + columns)
    rows.push(
      `<tr>${row.map(cell => `<td class="grid-cell" style="width:${width}%">${cell}</td>`).join('')}</tr>`,
    )
  }
  return `<table>${rows.join('')}</table>`
}
