/** How wide Helvetica's letters from the blank to `~` are, in thousandths of their size. */
const WIDTHS = [
  278, 278, 355, 556, 556, 889, 667, 191, 333, 333, 389, 584, 278, 333, 278, 278, 556, 556, 556, 556, 556,
  556, 556, 556, 556, 556, 278, 278, 584, 584, 584, 556, 1015, 667, 667, 722, 722, 667, 611, 778, 722, 278,
  500, 667, 556, 833, 722, 778, 667, 778, 722, 667, 611, 722, 667, 944, 667, 667, 611, 278, 278, 278, 469,
  556, 333, 556, 556, 500, 556, 556, 278, 556, 556, 222, 222, 500, 222, 833, 556, 556, 556, 556, 333, 500,
  278, 556, 500, 722, 500, 500, 500, 334, 260, 334, 584,
]

/** Accents don't widen a letter. Figures are as wide in bold, so that sums stand in line. */
export function widthOf(text: string, size: number): number {
  const plain = text.normalize('NFD').replace(/\p{M}/gu, '')
  const widths = Array.from(plain, letter => WIDTHS[letter.charCodeAt(0) - 32] ?? 556)
  return (widths.reduce((sum, width) => sum + width, 0) * size) / 1000
}

/** The lines that fit a width. A word that is too long for any is cut. */
export function wrapped(text: string, size: number, width: number): string[] {
  const lines: string[] = []
  for (const paragraph of text.split('\n')) {
    let line = ''
    for (let word of paragraph.split(/\s+/)) {
      if (line && widthOf(`${line} ${word}`, size) > width) {
        lines.push(line)
        line = ''
      }
      while (widthOf(word, size) > width) {
        const fitting = fittingPart(word, size, width)
        lines.push(fitting)
        word = word.slice(fitting.length)
      }
      line = line ? `${line} ${word}` : word
    }
    lines.push(line)
  }
  return lines
}

function fittingPart(word: string, size: number, width: number): string {
  let length = word.length
  while (length > 1 && widthOf(word.slice(0, length), size) > width) length--
  return word.slice(0, length)
}

/** Signs that the fonts know under a byte of their own. */
const SIGNS: Record<string, string> = {
  '€': '\x80',
  '…': '\x85',
  '‘': '\x91',
  '’': '\x92',
  '“': '\x93',
  '”': '\x94',
  '•': '\x95',
  '–': '\x96',
  '—': '\x97',
}

/** One byte for each letter; those that the fonts lack become a question mark. */
export const inBytes = (text: string) =>
  text
    .normalize('NFC')
    .replace(/[^\x20-\x7e\xa0-\xff]/g, letter => SIGNS[letter] ?? '?')
    .replace(/[\\()]/g, sign => `\\${sign}`)
