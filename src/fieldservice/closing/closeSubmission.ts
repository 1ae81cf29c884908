/*
 * Turns the closing form into the multipart body for the server, and such a body back into a form.
 * `resultado_cierre` decides both ways: it picks the entry of `FIELDS` that writes the rest, and
 * the branch of `closingFormOf` that reads it. A field name changed on one side has to change on
 * the other, or its value is lost on the way back.
 */
import {
  type ClosingForm,
  emptyClosing,
  isBlank,
  PROOFS,
  type Proof,
} from '@/fieldservice/closing/closingForm'
import { emptyDevice } from '@/shell/visits/closing/devices'
import { contactFields, handoverIn, signatureFields } from '@/shell/visits/closing/handover'
import type { VisitResult } from '@/shell/visits/closing/sendClosing'
import type { Coordinates } from '@/shell/visits/positionWithin'

/**
 * Text goes as a pair; a file needs a third part, the name it is sent under.
 */
type Field = [name: string, value: string] | [name: string, file: File, fileName: string]

/** The body that closes a visit: the fields of the chosen result alone, in the order that the server knows. */
export function closeSubmission(
  form: ClosingForm & { resultado: VisitResult },
  position: Coordinates | undefined,
): FormData {
  const body = new FormData()
  // Without a position, the spread over an empty object adds no coordinates at all, instead of
  // empty ones.
  const fields: Field[] = [
    ['resultado_cierre', form.resultado],
    ...Object.entries(position ?? {}).map(([name, value]): Field => [name, String(value)]),
    ...FIELDS[form.resultado](form),
  ]
  for (const [name, value, fileName] of fields) {
    // Tells the two shapes of `Field` apart, because `append` takes a file name only along with a
    // file.
    if (typeof value === 'string') body.append(name, value)
    else body.append(name, value, fileName)
  }
  return body
}

/**
 * Keyed by every `VisitResult`, so a new result doesn't compile until its fields are listed here.
 */
const FIELDS: Record<VisitResult, (form: ClosingForm) => Field[]> = {
  // The reason for waiting travels as `observaciones_asignacion`, the name that a failed visit
  // uses for its remarks. The body can therefore be read only once its result is known.
  en_espera: ({ motivo_espera, fotos_espera }) => [
    ['observaciones_asignacion', motivo_espera],
    ...fotos_espera.map(
      (photo, index): Field => ['fotos_espera[]', photo, photo.name || `foto_espera_${index}.jpg`],
    ),
  ],
  // Blank remarks, a blank name and photos not taken are left out. The contact fields go together
  // or not at all, so a kind of contact is never sent without its contact.
  sin_exito: ({ motivo_cierre_sin_exito, observaciones, pruebas, entrega: { sin_exito } }) => [
    ['motivo_cierre_sin_exito', motivo_cierre_sin_exito],
    ...unlessBlank('observaciones_asignacion', observaciones),
    ...Object.entries(pruebas).flatMap(([name, photo]): Field[] =>
      photo ? [[name, photo, `${name}.jpg`]] : [],
    ),
    ...unlessBlank('nombre_entrega', sin_exito.nombre),
    ...(isBlank(sin_exito.contacto) ? [] : contactFields(sin_exito)),
    ...signatureFields(sin_exito),
  ],
  // The index ties serial, model and photo of a device together. If the first of two devices has
  // no photo, the second still sends `fotos_serie[1]`.
  exitoso: ({ equipos, direccion_retiro, entrega: { exitoso } }) => [
    ['cantidad_equipos_retirados', String(equipos.length)],
    ['direccion_retiro', direccion_retiro],
    ['nombre_entrega', exitoso.nombre],
    ...contactFields(exitoso),
    ...signatureFields(exitoso),
    ...equipos.flatMap(({ serie, modelo, foto }, index): Field[] => [
      [`series_retiradas[${index}][serie]`, serie],
      [`series_retiradas[${index}][modelo]`, modelo],
      ...(foto ? [[`fotos_serie[${index}]`, foto, `foto_serie_${index}.jpg`] as Field] : []),
    ]),
  ],
}

const unlessBlank = (name: string, value: string): Field[] => (isBlank(value) ? [] : [[name, value]])

/** The form as it was when this body was made, for a closing that the server refused. */
export function closingFormOf(body: FormData): ClosingForm {
  // A field that was left out reads as an empty string, just as it stands in an empty form.
  const text = (name: string) => String(body.get(name) ?? '')
  const photo = (name: string) => {
    const file = body.get(name)
    return file instanceof File ? file : null
  }
  const resultado = text('resultado_cierre') as VisitResult
  // Starts from an empty form, so the fields of the other results come back empty: they were not
  // in the body.
  const form = { ...emptyClosing(), resultado }
  if (resultado === 'en_espera') {
    const fotos_espera = body.getAll('fotos_espera[]').filter(file => file instanceof File)
    return { ...form, motivo_espera: text('observaciones_asignacion'), fotos_espera }
  }

  // Waiting has returned above, so `resultado` is one of the two results that have a handover.
  form.entrega[resultado] = handoverIn(text)
  if (resultado === 'sin_exito') {
    // The keys of `PROOFS` are also the field names in the body; a proof that wasn't sent becomes
    // null.
    for (const name of Object.keys(PROOFS) as Proof[]) form.pruebas[name] = photo(name)
    return {
      ...form,
      motivo_cierre_sin_exito: text('motivo_cierre_sin_exito'),
      observaciones: text('observaciones_asignacion'),
    }
  }
  // The sent count decides how many rows there are: "2" reads indexes 0 and 1, and a missing count
  // gives none. `emptyDevice` supplies what the body doesn't carry, such as the key.
  return {
    ...form,
    direccion_retiro: text('direccion_retiro'),
    equipos: Array.from({ length: Number(text('cantidad_equipos_retirados')) }, (_, index) => ({
      ...emptyDevice(),
      serie: text(`series_retiradas[${index}][serie]`),
      modelo: text(`series_retiradas[${index}][modelo]`),
      foto: photo(`fotos_serie[${index}]`),
    })),
  }
}
