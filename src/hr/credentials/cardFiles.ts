import { drawFace } from '@/hr/credentials/cardPictures'
import type { Face } from '@/hr/credentials/IdCardFace'
import { orientationOf, placesOnPaper } from '@/hr/model/cards'
import { toDataUrl } from '@/lib/device/image'
import { saveFile } from '@/lib/saveFile'

const SCREEN = 2
const PRINT = 4

export async function savePngs(faces: HTMLElement | null, number: string, wanted: Face | 'both' = 'both') {
  for (const face of wanted === 'both' ? (['frente', 'dorso'] as const) : [wanted]) {
    const picture = await drawFace(faces, face, SCREEN)
    if (picture) saveFile(picture, `credencial_${face}_${number}.png`)
  }
}

/** Both sides on paper, in their true size. */
export async function savePdf(faces: HTMLElement | null, number: string, orientation: string) {
  const { jsPDF } = await import('jspdf')
  const { pdfW, pdfH } = orientationOf(orientation)
  const { x, frontY, backY, needsPage } = placesOnPaper({ pdfW, pdfH })
  const paper = new jsPDF({ unit: 'mm', format: 'a4', compress: true })
  const front = await drawFace(faces, 'frente', PRINT)
  if (front) paper.addImage(await toDataUrl(front), 'PNG', x, frontY, pdfW, pdfH)
  const back = await drawFace(faces, 'dorso', PRINT)
  if (needsPage) paper.addPage()
  if (back) paper.addImage(await toDataUrl(back), 'PNG', x, backY, pdfW, pdfH)
  saveFile(paper.output('blob'), `credencial_${number}.pdf`)
}

/** Collects the pictures of a batch, and saves them as one archive. */
export function cardArchive() {
  const files: Record<string, Uint8Array> = {}
  return {
    async add(faces: HTMLElement | null, number: string) {
      const sides = ['frente', 'dorso'] as const
      // Most of the time is the browser's own, beside the page: both together take little more than one.
      const pictures = await Promise.all(sides.map(face => drawFace(faces, face, SCREEN)))
      for (const [index, picture] of pictures.entries())
        if (picture) files[`${number}_${sides[index]}.png`] = new Uint8Array(await picture.arrayBuffer())
    },
    async save() {
      const { zipSync } = await import('fflate')
      // Pictures are as small as they get.
      const archive = zipSync(files, { level: 0 })
      saveFile(
        new Blob([archive as Uint8Array<ArrayBuffer>], { type: 'application/zip' }),
        `credenciales_lote_${Date.now()}.zip`,
      )
    },
  }
}
