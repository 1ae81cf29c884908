/*
 * Tests the rules of a closing with uploaded photos without rendering anything: which complaint it
 * gets, how a phone is written, and what the body of the request holds. `filled` makes a complete
 * closing, and a faulty case spoils one thing in it, so that the expected text comes from that
 * fault. The last test turns a form into a body and back, as is needed to restore a refused
 * closing.
 */
import { describe, expect, it } from 'vitest'
import type { VisitResult } from '@/servicedesk/model/incident'
import { uploadedCloseForm, uploadedClosingOf } from '@/servicedesk/visit/uploadedCloseForm'
import {
  type CloserWords,
  closerComplaint,
  emptyUploadedClosing,
  formatearTelefonoEntrega,
  INCIDENT_WORDS,
  TASK_WORDS,
  type UploadedClosing,
} from '@/servicedesk/visit/uploadedClosing'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'

/**
 * Two photos of one place get the same key unless `more` brings another; in the round trip below
 * their paths tell them apart.
 */
const photo = (place: string, more: Partial<UploadedPhotoEntry> = {}): UploadedPhotoEntry => ({
  key: `${place}-foto`,
  place,
  name: 'a.jpg',
  state: 'uploaded',
  path: `visitas/${place}.jpg`,
  ...more,
})
/**
 * The undefined `path` has to be written out, since it must replace the one that `photo` sets by
 * default.
 */
const onItsWay = { state: 'sending', path: undefined } as const

/** A closing that nothing is missing from. */
function filled(resultado: VisitResult, contacto = '56 9 8123 4410') {
  const form = emptyUploadedClosing()
  // An empty closing comes with a device row, and its key is needed to place the photo.
  const [device] = form.equipos
  // The type follows from the text: with an "@" it is an email, otherwise a phone.
  const receiver = {
    nombre: 'Rosa',
    contacto,
    tipo: contacto.includes('@') ? ('email' as const) : ('telefono' as const),
    firma_entrega: 'data:a',
    firma_tecnico: 'data:b',
  }
  // Fields of every result are filled at once, so that one helper serves them all; the result
  // alone decides which of them count.
  return {
    form: {
      ...form,
      resultado,
      equipos: [{ ...device!, serie: 'PX1001' }],
      direccion_retiro: 'Irarrázaval 2401',
      entrega: { ...form.entrega, exitoso: receiver },
      motivo: { sin_exito: '', en_espera: 'Sin llaves' },
      motivo_cierre_sin_exito: 'cliente_ausente',
    } satisfies UploadedClosing,
    photos: [photo(device!.key), photo('sin_exito')],
  }
}

/**
 * The text is the complaint word for word, or undefined where the closing has to pass.
 */
type Case = [
  what: string,
  words: CloserWords,
  closing: { form: UploadedClosing; photos: UploadedPhotoEntry[] },
  text: string | undefined,
]

const whole = filled('exitoso')
/**
 * A photo belongs to the device whose key is its `place`, so the cases need the key of this very
 * row.
 */
const device = whole.form.equipos[0]!.key

// Two pairs run the same fault with both sets of words. The ten digits of "56 9 1234 567" are
// refused for an incident and pass for a task; a device photo on its way is refused for both, with
// different texts.
it.each<Case>([
  ['nothing', INCIDENT_WORDS, whole, undefined],
  [
    'a device photo on its way',
    INCIDENT_WORDS,
    { ...whole, photos: [photo(device, onItsWay)] },
    'Aún hay fotos de equipos subiendo. Espera a que terminen.',
  ],
  [
    'the same of a task',
    TASK_WORDS,
    { ...whole, photos: [photo(device, onItsWay)] },
    'Debes subir una foto de cada equipo',
  ],
  [
    'a device photo that found no connection',
    INCIDENT_WORDS,
    { ...whole, photos: [photo(device, { state: 'failed', path: undefined })] },
    'Debes subir una foto de cada equipo (puedes usar la del escaneo IA)',
  ],
  [
    'a photo of the pick-up that is not up yet',
    TASK_WORDS,
    { ...whole, photos: [...whole.photos, photo('exitoso', { state: 'failed', path: undefined })] },
    'Aún hay fotos sin subir. Espera a que terminen.',
  ],
  [
    'a photo of another result, which does not matter',
    TASK_WORDS,
    { ...whole, photos: [...whole.photos, photo('en_espera', onItsWay)] },
    undefined,
  ],
  [
    'ten digits of a phone',
    INCIDENT_WORDS,
    filled('exitoso', '56 9 1234 567'),
    'El teléfono debe tener 11 dígitos (56 9 XXXX XXXX)',
  ],
  ['the same of a task, which takes them', TASK_WORDS, filled('exitoso', '56 9 1234 567'), undefined],
  [
    'a mail address without a dot',
    INCIDENT_WORDS,
    filled('exitoso', 'rosa@sancamilo'),
    'Por favor ingresa un email válido',
  ],
  [
    'no photo of the place',
    INCIDENT_WORDS,
    { ...filled('sin_exito'), photos: [] },
    'Debes subir al menos 1 foto para el cierre sin éxito',
  ],
])('finds fault with %s', (_, words, { form, photos }, text) => {
  // Without a complaint `?.` gives undefined, which is what the passing cases expect.
  expect(closerComplaint(form, photos, words)?.text).toBe(text)
})

// Signs and spaces are dropped, the digits are grouped as 2, 1, 4 and 4, and those past the
// eleventh are cut: the thirteen of "5691234567890" end as "56 9 1234 5678".
it.each([
  ['+56 9 1234 5678', '56 9 1234 5678'],
  ['569', '56 9'],
  ['5691234567890', '56 9 1234 5678'],
  ['', ''],
])('writes the phone %s as "%s"', (typed, shown) => {
  expect(formatearTelefonoEntrega(typed)).toBe(shown)
})

describe('the body with uploaded photos', () => {
  it('holds a task without remarks, and an incident with empty ones', () => {
    const { form, photos } = whole
    // The names are compared in order, so a field that is added, dropped or moved in the body
    // fails the test.
    const task = uploadedCloseForm(form, photos, undefined, { isTask: true })
    expect([...task.keys()]).toEqual([
      'resultado_cierre',
      'cantidad_equipos_retirados',
      'direccion_retiro',
      'nombre_entrega',
      'contacto_entrega',
      'tipo_contacto',
      'firma_entrega',
      'firma_tecnico',
      'series_retiradas[0][serie]',
      'series_retiradas[0][modelo]',
      'series_retiradas[0][foto_path]',
    ])
    // Without a kind the body is that of an incident. `get` would give null if the field were
    // absent, so the empty string proves that it is sent.
    expect(uploadedCloseForm(form, photos, undefined).get('observaciones_asignacion')).toBe('')
  })

  it.each(['exitoso', 'sin_exito', 'en_espera'] as const)('gives a refused closing back: %s', resultado => {
    const { form } = filled(resultado)
    // Two photos under the result, with different paths, show that a list comes back whole and in
    // order.
    const photos = [
      photo(form.equipos[0]!.key),
      photo(resultado),
      photo(resultado, { path: 'visitas/2.jpg' }),
    ]
    // Bodies are compared, not forms, so that what is never sent can't cause a difference. The
    // position is the same both times for the same reason.
    const sent = uploadedCloseForm(form, photos, { latitud: -33, longitud: -70 })
    const back = uploadedClosingOf(sent)
    expect([
      ...uploadedCloseForm({ ...back.form, resultado }, back.photos, { latitud: -33, longitud: -70 }),
    ]).toEqual([...sent])
  })
})
