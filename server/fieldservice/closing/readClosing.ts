/*
 * Turns the form that closes a visit into one Closing, whichever of the three results it reports.
 * readClosing checks the result first and hands over to the reader for it, which validates its own
 * fields and brings them into the common shape. Signatures arrive as text and become files on the
 * way, while photos are files from the start. Anything missing or unreadable throws, so a caller
 * that gets a Closing can store it without checking it again.
 */
import { MOST_DEVICES, MOST_WAITING_PHOTOS } from '@/fieldservice/closing/closingForm'
import { failureReasons } from '@/servicedesk/model/fieldTask'
import type { VisitResult } from '@/shell/visits/closing/sendClosing'
import { honest } from '../../core/fileKinds'
import { type FieldErrors, invalid } from '../../core/refusals'
import { image, integer, list, max, min, oneOf, optional, required, validate } from '../../core/validation'

const PHOTO = [required, image, max(4096)] as const
/**
 * Nothing here is required by itself, as a failed visit may have nobody to sign. The signatures
 * have no rule for their content, since pictureOf checks it later.
 */
const PERSON = {
  nombre_entrega: [max(255)],
  contacto_entrega: [max(255)],
  tipo_contacto: [oneOf('telefono', 'email')],
  firma_entrega: [optional],
  firma_tecnico: [optional],
} as const

const labels = {
  observaciones_asignacion: 'motivo de la espera',
  motivo_cierre_sin_exito: 'motivo',
  foto_google_maps: 'foto de Google Maps',
  nombre_entrega: 'nombre de quien entrega',
  contacto_entrega: 'contacto de quien entrega',
  'series_retiradas.*.serie': 'serie del equipo',
  'fotos_serie.*': 'foto del equipo',
}

/**
 * The results fill this shape to different degrees: a visit on hold has no devices, person or
 * signatures, but still gives empty values, so callers need not ask which result it is.
 */
export type Closing = {
  result: VisitResult
  reason?: string
  notes?: string | null
  photos: File[]
  devices: { serie: string; modelo?: string | null }[]
  pickupAddress?: string | null
  person: { nombre?: string | null; contacto?: string | null; tipo?: 'telefono' | 'email' | null }
  signatures: { firma_entrega?: File; firma_tecnico?: File }
}

/** How a visit ended, as it was sent. Ends the request when something is missing. */
export async function readClosing(): Promise<Closing> {
  // Validated alone, because the rules for all other fields depend on it.
  const { resultado_cierre: result } = validate(
    { resultado_cierre: [required, oneOf('exitoso', 'sin_exito', 'en_espera')] },
    { labels: { resultado_cierre: 'resultado del cierre' } },
  )
  return READERS[result]()
}

/**
 * The Record type makes the compiler ask for a reader as soon as VisitResult gains a value.
 */
const READERS: Record<VisitResult, () => Closing | Promise<Closing>> = {
  en_espera: () => {
    const sent = validate(
      {
        observaciones_asignacion: [required, max(2000)],
        fotos_espera: [list, max(MOST_WAITING_PHOTOS)],
        'fotos_espera.*': PHOTO,
      },
      { labels },
    )
    return {
      result: 'en_espera',
      notes: sent.observaciones_asignacion,
      photos: sent.fotos_espera ?? [],
      devices: [],
      person: {},
      signatures: {},
    }
  },

  sin_exito: async () => {
    const sent = validate(
      {
        motivo_cierre_sin_exito: [required, oneOf(...failureReasons.values)],
        observaciones_asignacion: [max(2000)],
        foto_lugar: PHOTO,
        foto_google_maps: PHOTO,
        foto_esquina: PHOTO,
        ...PERSON,
      },
      { labels },
    )
    // The reason is kept as its readable label, not as the value sent, so later readers need no
    // lookup. The three required photos go in a fixed order.
    return {
      result: 'sin_exito',
      reason: failureReasons.label(sent.motivo_cierre_sin_exito),
      notes: sent.observaciones_asignacion,
      photos: [sent.foto_lugar, sent.foto_google_maps, sent.foto_esquina],
      devices: [],
      person: personIn(sent),
      signatures: await signaturesIn(sent),
    }
  },

  exitoso: async () => {
    // The required contact fields must come after ...PERSON: the later key wins, and in the other
    // order a successful visit could be closed without saying who handed over the equipment.
    const sent = validate(
      {
        cantidad_equipos_retirados: [required, integer, min(1), max(MOST_DEVICES)],
        direccion_retiro: [max(255)],
        ...PERSON,
        nombre_entrega: [required, max(255)],
        contacto_entrega: [required, max(255)],
        tipo_contacto: [required, oneOf('telefono', 'email')],
        'series_retiradas.*.serie': [required, max(100)],
        'series_retiradas.*.modelo': [max(100)],
        'fotos_serie.*': PHOTO,
      },
      { labels },
    )
    // The rules with * apply to entries that were sent, so an absent list passes them. It counts
    // as empty here and then fails the comparison, as count is at least 1.
    const devices = sent.series_retiradas ?? []
    const photos = sent.fotos_serie ?? []
    const count = sent.cantidad_equipos_retirados
    const errors: FieldErrors = {}
    // Both lists must be as long as the number declared. With 3 declared, 3 serials and 2 photos,
    // only fotos_serie gets an error; when both lists are short, both errors go out in one answer.
    if (devices.length !== count) errors.series_retiradas = 'Completa todas las series de equipos'
    if (photos.length !== count) errors.fotos_serie = 'Cada equipo debe tener una foto'
    if (Object.keys(errors).length) throw invalid(errors)
    return {
      result: 'exitoso',
      photos,
      devices,
      pickupAddress: sent.direccion_retiro,
      person: personIn(sent),
      signatures: await signaturesIn(sent),
    }
  },
}

type SentPerson = {
  nombre_entrega?: string | null
  contacto_entrega?: string | null
  tipo_contacto?: 'telefono' | 'email' | null
}
const personIn = ({ nombre_entrega, contacto_entrega, tipo_contacto }: SentPerson) => ({
  nombre: nombre_entrega,
  contacto: contacto_entrega,
  tipo: tipo_contacto,
})

type SentSignatures = { firma_entrega?: string | null; firma_tecnico?: string | null }

async function signaturesIn({ firma_entrega, firma_tecnico }: SentSignatures) {
  return {
    firma_entrega: await pictureOf('firma_entrega', firma_entrega),
    firma_tecnico: await pictureOf('firma_tecnico', firma_tecnico),
  }
}

/** Signatures come as the text of a picture. */
async function pictureOf(field: string, text: string | null | undefined): Promise<File | undefined> {
  // No text means that nobody signed, which is allowed. Only text that is present but can't be
  // read is an error.
  if (!text) return undefined
  // Accepts a base64 data URL of a JPEG or PNG and nothing around it. The first group holds the
  // encoded part alone, which Buffer then decodes.
  const bytes = /^data:image\/(?:jpeg|png);base64,([\w+/]+=*)$/.exec(text)?.[1]
  // The file is named firma.jpg for a PNG as well, so the name says nothing sure about the
  // content. The check below goes by the type of the file that honest returns.
  const picture = bytes ? await honest(new File([Buffer.from(bytes, 'base64')], 'firma.jpg')) : undefined
  if (picture?.type.startsWith('image/')) return picture
  // The error goes under the name of the field, so the form can tell which of the two signatures
  // has to be repeated.
  throw invalid({ [field]: 'La firma no se pudo leer. Fírmala de nuevo.' })
}
