/** The local readers agree: MUY_ALTA. Only the server says BAJA, and its other words pass through. */
export type Confidence = 'MUY_ALTA' | 'ALTA' | 'MEDIA' | 'BAJA' | (string & {})

export type BarcodeRead = {
  barcode: string
  /** Candidates, the chosen one first. */
  series: string[]
  /** The device model, where the server recognised it. */
  modelo: string | null
  confianza: Confidence | null
}

export function localRead(values: string[]): BarcodeRead | null {
  const barcode = longest(values)?.toUpperCase()
  return barcode ? { barcode, series: [barcode], modelo: null, confianza: 'ALTA' } : null
}

/** Labels carry short codes beside the serial, which is the longest. */
const longest = (values: string[]) =>
  values.reduce<string | undefined>(
    (best, value) => (value.length > (best?.length ?? 0) ? value : best),
    undefined,
  )

/** A code without the separators that labels print and readers leave out. */
export const bareCode = (barcode: string) => barcode.toUpperCase().replace(/[\s\-_.]/g, '')

export function sameCode(one: BarcodeRead, other: BarcodeRead): boolean {
  const code = bareCode(one.barcode)
  return code !== '' && code === bareCode(other.barcode)
}

/** Without a connection only codes can be read: printed serials need the server, whatever the light. */
export const nothingRead = (advice: string) =>
  navigator.onLine
    ? `No se detectó código de barras. ${advice}`
    : 'No se detectó código de barras. Sin conexión no se leen series impresas: escríbela.'
