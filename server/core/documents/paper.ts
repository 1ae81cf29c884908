import { inBytes, widthOf } from './letters'

const WIDTH = 595
const HEIGHT = 842
const MARGIN = 56
export const INNER_WIDTH = WIDTH - 2 * MARGIN

type Look = {
  /** From the left edge of the text; with `right` the place where it ends. */
  x?: number
  right?: boolean
  size?: number
  bold?: boolean
  grey?: boolean
  /** How far the next text stands below; 0 for the same line. */
  height?: number
}

/** A document that is written from top to bottom and goes on on the next page by itself. */
export class Paper {
  private pages: string[][] = [[]]
  private y = HEIGHT - MARGIN

  write(text: string, { x = 0, right, size = 10, bold, grey, height = 15 }: Look = {}) {
    this.makeRoom(Math.max(height, size))
    const start = MARGIN + x - (right ? widthOf(text, size) : 0)
    const font = `${bold ? '/F2' : '/F1'} ${size} Tf`
    this.draw(
      `BT ${grey ? '0.42' : '0'} g ${font} ${place(start, this.y - size)} Td (${inBytes(text)}) Tj ET`,
    )
    this.y -= height
  }

  skip(height: number) {
    this.y -= height
  }

  rule() {
    this.draw(`0.82 G 0.6 w ${place(MARGIN, this.y)} m ${place(WIDTH - MARGIN, this.y)} l S`)
    this.y -= 5
  }

  /** Begins a page where what follows wouldn't fit, and tells so. */
  makeRoom(height: number): boolean {
    if (this.y - height > MARGIN) return false
    this.pages.push([])
    this.y = HEIGHT - MARGIN
    return true
  }

  file(): Uint8Array {
    const count = this.pages.length
    const firstPage = 5
    const numbers = this.pages.map((_, index) => firstPage + 2 * index)
    const objects = [
      '<< /Type /Catalog /Pages 2 0 R >>',
      `<< /Type /Pages /Kids [${numbers.map(number => `${number} 0 R`).join(' ')}] /Count ${count} >>`,
      '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
      '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica-Bold /Encoding /WinAnsiEncoding >>',
      ...this.pages.flatMap((page, index) => {
        const lines = [...page, ...(count > 1 ? [footer(`Página ${index + 1} de ${count}`)] : [])].join('\n')
        const fonts = '/Resources << /Font << /F1 3 0 R /F2 4 0 R >> >>'
        return [
          `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${WIDTH} ${HEIGHT}] /Contents ${numbers[index]! + 1} 0 R ${fonts} >>`,
          `<< /Length ${lines.length} >>\nstream\n${lines}\nendstream`,
        ]
      }),
    ]
    return Buffer.from(numbered(objects), 'latin1')
  }

  private draw(command: string) {
    this.pages.at(-1)!.push(command)
  }
}

const place = (x: number, y: number) => `${x.toFixed(2)} ${y.toFixed(2)}`

const footer = (text: string) =>
  `BT 0.42 g /F1 8 Tf ${place(WIDTH - MARGIN - widthOf(text, 8), MARGIN - 20)} Td (${inBytes(text)}) Tj ET`

/** The objects with the index that says where each begins. */
function numbered(objects: string[]): string {
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    const start = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(start).padStart(10, '0')} 00000 n \n`
  })
  const size = objects.length + 1
  const index = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`
  return `${file}${index}trailer << /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`
}
