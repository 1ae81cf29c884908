import { storeBytes } from '../core/storage'

/** One sheet with a heading and lines beneath it, in the letters that every PDF reader has. */
export function storePdf(heading: string, lines: string[], folder: string): string {
  const text = [
    `BT /F1 18 Tf 56 780 Td ${written(heading)} Tj`,
    '/F1 11 Tf 0 -14 Td',
    ...lines.map(line => `0 -18 Td ${written(line)} Tj`),
    'ET',
  ].join('\n')
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    const start = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(start).padStart(10, '0')} 00000 n \n`
  })
  const size = objects.length + 1
  const index = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`
  const end = `trailer << /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`
  return storeBytes(Buffer.from(file + index + end, 'latin1'), folder, '.pdf')
}

/** The font knows one byte for each letter; others become a question mark. */
const written = (line: string) =>
  `(${line.replace(/[^\x20-\x7e\xa0-\xff]/g, '?').replace(/[\\()]/g, character => `\\${character}`)})`
