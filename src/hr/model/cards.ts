import { plainText } from '@/lib/plainText'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type IdCardRecord = {
  id: number
  numero_credencial: string
  nombre_colaborador?: Text
  tipo_documento?: Text
  documento_numero?: Text
  pais?: Text
  cargo?: Text
  departamento?: Text
  whatsapp?: Text
  mensaje_credencial?: Text
  foto_url?: Text
  /** The picture of the holder's account, for cards without one of their own. */
  foto_url_calculada?: Text
  /** Made by the server: where a stranger's phone asks whether the card is valid. */
  qr_data?: Text
  usuario_colaborador_id?: number | null
  /** JSON. */
  campos_custom?: Text
  datos_json?: Text
  estado: string
}

export const cardStates = defineVocabulary({
  activa: { label: 'Activa', tone: 'success' },
  inactiva: { label: 'Inactiva', tone: 'neutral' },
  revocada: { label: 'Revocada', tone: 'error' },
})

export const DEFAULT_MESSAGE = 'Si encuentra esta tarjeta, por favor devuélvala a Recursos Humanos.'
const DEFAULT_FOOTER = 'Proveedor Autorizado'

export const CARD_COUNTRIES: Record<string, { label: string; tipo: string }> = {
  chile: { label: 'Chile', tipo: 'RUT' },
  argentina: { label: 'Argentina', tipo: 'DNI' },
  bolivia: { label: 'Bolivia', tipo: 'CI' },
  colombia: { label: 'Colombia', tipo: 'CC' },
  mexico: { label: 'México', tipo: 'CURP' },
  peru: { label: 'Perú', tipo: 'DNI' },
  uruguay: { label: 'Uruguay', tipo: 'CI' },
  venezuela: { label: 'Venezuela', tipo: 'CI' },
}

/** Where we don't know a country's documents, they are called as in Chile. */
export const documentKind = (country: string | null | undefined): string =>
  ((country && Object.hasOwn(CARD_COUNTRIES, country) && CARD_COUNTRIES[country]) || CARD_COUNTRIES.chile!)
    .tipo

/** In millimetres, as printed. */
export const ORIENTATIONS: Record<string, { label: string; pdfW: number; pdfH: number }> = {
  horizontal: { label: 'Horizontal', pdfW: 85.6, pdfH: 54 },
  vertical: { label: 'Vertical', pdfW: 54, pdfH: 85.6 },
}
export const orientationOf = (name: string | null | undefined) =>
  (name && ORIENTATIONS[name]) || ORIENTATIONS.horizontal!

type CardTheme = { principal: string; acento: string; texto: string }
export type CustomField = { etiqueta: string; valor: string }

export type CardDesign = {
  theme: CardTheme
  bgPattern: string
  cardOrientation: string
  logoPreview: string | null
  footerLogoPreview: string | null
}

export const FIRST_DESIGN: CardDesign = {
  theme: { principal: '#1d4ed8', acento: '#f59e0b', texto: '#0f172a' },
  bgPattern: 'waveSoft',
  cardOrientation: 'horizontal',
  logoPreview: null,
  footerLogoPreview: null,
}

export type IdCardForm = {
  nombre: string
  pais: string
  documento: string
  cargo: string
  departamento: string
  whatsapp: string
  numeroCredencial: string
  qrData: string
  mensajeCredencial: string
  textoFooter: string
}

export const EMPTY_FORM: IdCardForm = {
  nombre: '',
  pais: 'chile',
  documento: '',
  cargo: '',
  departamento: '',
  whatsapp: '',
  numeroCredencial: '',
  qrData: '',
  mensajeCredencial: DEFAULT_MESSAGE,
  textoFooter: DEFAULT_FOOTER,
}

/** What both faces are drawn from. `photo`: an address that the page may draw. */
export type ShownCard = {
  form: IdCardForm
  design: CardDesign
  camposCustom: CustomField[]
  photo: string | null
}

export type IdCardEmployee = {
  id: number
  nombre_completo?: Text
  nombre?: Text
  documento_numero?: Text
  pais?: Text
  cargo?: Text
  departamento?: Text
  whatsapp?: Text
  foto_url?: Text
}

const parsed = (value: unknown, empty: unknown): unknown =>
  typeof value === 'string' ? JSON.parse(value) : (value ?? empty)

/** A stored card as the editor and both faces hold it. Fails where the design can't be read. */
export function openedCard(
  record: IdCardRecord,
  present: CardDesign = FIRST_DESIGN,
): Omit<ShownCard, 'photo'> {
  const held = parsed(record.datos_json, {}) as Partial<CardDesign> & { textoFooter?: string }
  const camposCustom = parsed(record.campos_custom, []) as CustomField[]
  return {
    form: {
      nombre: record.nombre_colaborador ?? '',
      pais: record.pais || 'chile',
      documento: record.documento_numero ?? '',
      cargo: record.cargo ?? '',
      departamento: record.departamento ?? '',
      whatsapp: record.whatsapp ?? '',
      numeroCredencial: record.numero_credencial,
      qrData: record.qr_data ?? '',
      mensajeCredencial: record.mensaje_credencial || DEFAULT_MESSAGE,
      textoFooter: held.textoFooter ?? DEFAULT_FOOTER,
    },
    camposCustom,
    design: {
      theme: held.theme ?? present.theme,
      bgPattern: held.bgPattern ?? present.bgPattern,
      cardOrientation: held.cardOrientation ?? present.cardOrientation,
      logoPreview: held.logoPreview === undefined ? present.logoPreview : held.logoPreview,
      footerLogoPreview:
        held.footerLogoPreview === undefined ? present.footerLogoPreview : held.footerLogoPreview,
    },
  }
}

/** "Perú" is "peru"; a country that we don't know stays as it was written. */
function countryIn(text = ''): string {
  const key = plainText(text)
  return Object.hasOwn(CARD_COUNTRIES, key) ? key : text || 'chile'
}

/** What a row of the batch file says of its card. */
export const batchRow = (row: Record<string, string>) => ({
  nombre: row.nombre ?? '',
  documento: row.documento || row.documento_numero || row.rut || '',
  cargo: row.cargo ?? '',
  departamento: row.departamento || row.area || '',
  whatsapp: row.whatsapp || row.telefono || '',
  pais: countryIn(row.pais),
})

/** The first number of a batch: "KVR-0041" begins at 41. */
export const startNumber = (next: string): number => Number.parseInt(next.replace('KVR-', ''), 10) || 1

const PAGE = { width: 210, last: 287, top: 20, gap: 15 }

/** Where both faces lie on paper, in millimetres: the back on a page of its own where the first has no room. */
export function placesOnPaper({ pdfW, pdfH }: { pdfW: number; pdfH: number }) {
  const x = (PAGE.width - pdfW) / 2
  const below = PAGE.top + pdfH + PAGE.gap
  const needsPage = below + pdfH > PAGE.last
  return { x, frontY: PAGE.top, backY: needsPage ? PAGE.top : below, needsPage }
}
