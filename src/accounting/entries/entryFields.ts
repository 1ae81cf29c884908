/*
 * Converts journal entries between the record, the text typed in the form and the data that is
 * sent. entryFields fills the form, sentEntry drops unused lines and turns amounts into numbers,
 * and sidesOf adds up both sides from the same typed lines. Amounts stay text until they are sent
 * or added.
 */
import type { EntryLine, JournalEntryRecord } from '@/accounting/model/entries'
import { fromHundredths, hundredths } from '@/accounting/model/money'
import { today } from '@/lib/format'

/** A line as it is typed. */
export type TypedLine = {
  cuenta_id: number | ''
  descripcion: string
  /**
   * Text rather than a number, so that a half-typed amount such as "12." isn't rewritten under the
   * user's hands.
   */
  debe: string
  haber: string
  tercero: string
  centro_costo: string
  vencimiento: string
}

export const emptyLine = (): TypedLine => ({
  cuenta_id: '',
  descripcion: '',
  debe: '',
  haber: '',
  tercero: '',
  centro_costo: '',
  vencimiento: '',
})

/**
 * A stored 0 becomes empty text, which leaves the unused side of a line blank.
 */
const typed = (amount: number) => (amount ? String(amount) : '')

/**
 * A new entry, or one without lines, starts with two empty lines. The date keeps its first ten
 * characters, the length of yyyy-mm-dd.
 */
export const entryFields = (entry?: JournalEntryRecord) => ({
  diario_id: entry?.diario_id ?? ('' as number | ''),
  fecha: entry?.fecha.slice(0, 10) ?? today(),
  descripcion: entry?.descripcion ?? '',
  lineas: entry?.lineas?.length
    ? entry.lineas.map(line => ({
        cuenta_id: line.cuenta_id,
        descripcion: line.descripcion ?? '',
        debe: typed(line.debe),
        haber: typed(line.haber),
        tercero: line.tercero ?? '',
        centro_costo: line.centro_costo ?? '',
        vencimiento: line.vencimiento ?? '',
      }))
    : [emptyLine(), emptyLine()],
})

/** Nothing typed is 0; null is no amount. */
export const amountOf = (typed: string): number | null =>
  Number.isFinite(Number(typed)) ? Number(typed) : null

/**
 * Spaces alone don't count as use, but a typed "0" does.
 */
export const isUsed = (line: TypedLine) => Object.values(line).some(typed => String(typed).trim() !== '')

/** What goes out: lines that nobody touched stay behind, amounts are numbers. */
export const sentEntry = ({ lineas, ...entry }: ReturnType<typeof entryFields>) => ({
  ...entry,
  lineas: lineas.filter(isUsed).map(
    (line): EntryLine => ({
      ...line,
      cuenta_id: Number(line.cuenta_id),
      debe: amountOf(line.debe) ?? 0,
      haber: amountOf(line.haber) ?? 0,
    }),
  ),
})

/** Both sides and what they differ by. Amounts that can't be read count as nothing. */
export function sidesOf(lines: readonly TypedLine[]) {
  // Added up in hundredths and converted once at the end; as decimals, 0.1 + 0.2 would give
  // 0.30000000000000004. Debits of 100 against credits of 140 give a diferencia of -40.
  let [debe, haber] = [0, 0]
  for (const line of lines) {
    debe += hundredths(amountOf(line.debe))
    haber += hundredths(amountOf(line.haber))
  }
  return {
    debe: fromHundredths(debe),
    haber: fromHundredths(haber),
    diferencia: fromHundredths(debe - haber),
  }
}
