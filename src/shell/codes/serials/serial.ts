/** The server's word on one terminal serial at one merchant. */
export type SerialValidation = {
  /** It belongs here, nobody knows it, or it stands at another merchant. */
  estado: 'valida' | 'no_existe' | 'otro_comercio' | (string & {})
  ddll?: string | null
  /** It was already brought back. */
  retirada?: boolean
  /** The merchant where it stands now. */
  comercio_actual?: string | null
}

/** As labels and readers agree on it: capitals and figures alone. */
export const normaliseSerial = (text: string) => text.toUpperCase().replace(/[^A-Z0-9]/g, '')
