import { storePrivateBytes } from '../../core/storage'

/** Code 39 of the figures and letters that the demo's serials have: thin and wide bars and gaps, in turn. */
const CODE_39: Record<string, string> = {
  '*': 'nwnnwnwnn',
  0: 'nnnwwnwnn',
  1: 'wnnwnnnnw',
  2: 'nnwwnnnnw',
  3: 'wnwwnnnnn',
  4: 'nnnwwnnnw',
  5: 'wnnwwnnnn',
  6: 'nnwwwnnnn',
  7: 'nnnwnnwnw',
  8: 'wnnwnnwnn',
  9: 'nnwwnnwnn',
  P: 'nnwnwnnwn',
  X: 'nwnnwnnnw',
}

function bars(text: string, left: number, top: number): string {
  const widths = [...`*${text}*`]
    .flatMap(sign => [...CODE_39[sign]!, 'n'])
    .map(kind => (kind === 'w' ? 5 : 2))
  let at = left
  return widths
    .map((width, index) => {
      const bar = index % 2 ? '' : `<rect x="${at}" y="${top}" width="${width}" height="70"/>`
      at += width
      return bar
    })
    .join('')
}

/** The back of a terminal with its label, whose code can be read. Without a serial it is the merchant's counter. */
export function demoPhoto(serial?: string): string {
  const label = serial
    ? `<rect x="60" y="130" width="360" height="150" rx="6" fill="#fff"/>${bars(serial, 90, 155)}
       <text x="240" y="262" font-family="monospace" font-size="26" text-anchor="middle">${serial}</text>`
    : '<rect x="40" y="210" width="400" height="150" fill="#8b6b4a"/><rect x="190" y="120" width="90" height="130" rx="12" fill="#27303f"/>'
  const back = serial ? '#4b5563' : '#d8cfc2'
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="720" viewBox="0 0 480 360"><rect width="480" height="360" fill="${back}"/>${label}</svg>`
  return storePrivateBytes(picture, 'tareas', '.svg')
}
