/*
 * Merges up to three reads of one photo into one, with a confidence that depends on who agreed.
 * Both local readers finish before the server is asked, and their agreement spares the request.
 * Otherwise two usable reads go to `arbitrate`, a single one goes to `confirm`, and with none the
 * server's read stands alone.
 */
import { readWithDetector, readWithImageLibrary } from '@/lib/device/barcode/localReaders'
import { type BarcodeRead, bareCode, sameCode } from '@/lib/device/barcode/read'

type ServerReader = (image: string) => Promise<BarcodeRead | null>

const ARBITER_MS = 3000
const LONE_READER_MS = 30_000

/** Reads a photo with two local readers; the server decides where they differ and reads alone where both fail. */
export async function readByConsensus(
  file: File | null,
  dataUrl: string,
  askServer: ServerReader,
): Promise<BarcodeRead | null> {
  // A function, so that the request starts only on the paths that need it. A rejected request
  // counts as no answer, and `within` relies on that because it handles no rejection.
  const ask = () => askServer(dataUrl).catch(() => null)
  const [detected, decoded] = await Promise.all([
    readWithDetector(file, dataUrl),
    readWithImageLibrary(file, dataUrl),
  ])

  // A text of separators only, such as '---', is empty once bare and can't take part in a
  // comparison.
  if (detected && decoded && bareCode(detected.barcode) && bareCode(decoded.barcode)) {
    if (sameCode(detected, decoded)) return { ...detected, confianza: 'MUY_ALTA' }
    return arbitrate(detected, decoded, await within(ARBITER_MS, ask()))
  }
  const local = detected ?? decoded
  if (local) return confirm(local, await ask())

  const read = await within(LONE_READER_MS, ask())
  return read && { ...read, confianza: read.confianza ?? 'MEDIA' }
}

function arbitrate(detected: BarcodeRead, decoded: BarcodeRead, server: BarcodeRead | null): BarcodeRead {
  const candidates = [detected.barcode, decoded.barcode]
  if (!server) return { ...detected, series: candidates, confianza: 'MEDIA' }
  const { barcode, modelo } = server
  if (sameCode(server, detected)) return { ...detected, series: candidates, modelo, confianza: 'ALTA' }
  // Reversing puts the chosen code first: AAA and BBB with the server on BBB give BBB, AAA.
  if (sameCode(server, decoded))
    return { ...decoded, series: candidates.reverse(), modelo, confianza: 'ALTA' }
  return { barcode, series: [barcode, ...candidates], modelo, confianza: 'MEDIA' }
}

function confirm(local: BarcodeRead, server: BarcodeRead | null): BarcodeRead {
  if (!server) return { ...local, confianza: 'MEDIA' }
  // The server's spelling, candidates and model replace the local ones even where both agree.
  return { ...server, confianza: sameCode(server, local) ? 'ALTA' : 'MEDIA' }
}

/** Stops waiting after so many milliseconds; what was asked goes on by itself. */
function within<Result>(ms: number, answer: Promise<Result | null>): Promise<Result | null> {
  return new Promise(resolve => {
    const timer = setTimeout(() => resolve(null), ms)
    void answer.then(result => {
      clearTimeout(timer)
      resolve(result)
    })
  })
}
