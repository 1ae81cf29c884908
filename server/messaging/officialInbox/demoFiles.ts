/*
 * Produces the files that the demo messages link to and puts them into private storage. Pictures
 * and the note are written out here, the video is read from beside this module, and the receipt is
 * a PDF put together by hand. demoFiles returns the paths under which the messages refer to them.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { storePrivateBytes } from '../../core/storage'

/** A terminal that shows an error. */
export const TERMINAL =
  '<svg xmlns="http://www.w3.org/2000/svg" width="480" height="360" viewBox="0 0 480 360"><rect width="480" height="360" fill="#c9d3d8"/><rect x="140" y="34" width="200" height="300" rx="24" fill="#27303f"/><rect x="164" y="62" width="152" height="98" rx="6" fill="#f0d9a8"/><path d="M208 92l64 40m0-40l-64 40" stroke="#b4442f" stroke-width="9" stroke-linecap="round"/><g fill="#55617a"><rect x="164" y="184" width="42" height="28" rx="5"/><rect x="219" y="184" width="42" height="28" rx="5"/><rect x="274" y="184" width="42" height="28" rx="5"/></g></svg>'
const STICKER =
  '<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 256 256"><circle cx="128" cy="128" r="112" fill="#ffd34d" stroke="#fff" stroke-width="12"/><circle cx="92" cy="108" r="12" fill="#402d00"/><circle cx="164" cy="108" r="12" fill="#402d00"/><path d="M76 148c22 40 82 40 104 0" fill="none" stroke="#402d00" stroke-width="12" stroke-linecap="round"/></svg>'

/** What customers and agents sent to each other. */
export function demoFiles() {
  const stored = (contents: string | Uint8Array, ending: string) =>
    `/storage/${storePrivateBytes(contents, 'inbox', ending)}`
  return {
    photo: stored(TERMINAL, '.svg'),
    sticker: stored(STICKER, '.svg'),
    note: stored('Lunes a viernes: 8:30 a 19:00\nSábado: 9:00 a 14:00\nDomingo: cerrado\n', '.txt'),
    receipt: stored(smallPdf('Comprobante de retiro: 2 terminales'), '.pdf'),
    video: stored(readFileSync(join(import.meta.dirname, 'demoVideo.webm')), '.webm'),
  }
}

/** One line on one page. */
export function smallPdf(line: string): string {
  // The line goes unescaped into a PDF string, so it has to be free of backslashes and unpaired
  // parentheses. Plain ASCII is needed too, because the lengths and offsets below count characters
  // where PDF counts bytes.
  const text = `BT /F1 18 Tf 40 240 Td (${line}) Tj ET`
  // The position gives the number: the first is object 1, and references such as "4 0 R" rely on
  // this order.
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 420 300]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // The offset is taken before the object is appended. The header has 9 characters, so object 1
    // starts at 9.
    const place = file.length
    file += `${index + 1} 0 obj${object}endobj\n`
    return place
  })
  // Each entry must be exactly 20 bytes, hence the padding and the space before the line break:
  // "0000000009 00000 n ".
  const table = places.map(place => `${String(place).padStart(10, '0')} 00000 n \n`).join('')
  // The 6 stands for the five objects and the free entry 0, so it has to change with their number.
  // The length of the file so far is where "xref" begins, which a reader looks up from the end.
  return `${file}xref\n0 6\n0000000000 65535 f \n${table}trailer<</Size 6/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF\n`
}
