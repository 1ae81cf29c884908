/*
 * Checks the closing form without rendering anything: which complaints `validarCierre` gives, how
 * a phone is grouped, and which fields each body carries. The helpers build a form with a complete
 * handover for a success, so each case states only what differs. The last test sends a success
 * through `closeSubmission` and `closingFormOf` to see that both agree on the names.
 */
import { expect, it, test } from 'vitest'
import { closeSubmission, closingFormOf } from '@/fieldservice/closing/closeSubmission'
import { type ClosingForm, emptyClosing, validarCierre } from '@/fieldservice/closing/closingForm'
import { formatearTelefono } from '@/shell/visits/closing/handover'

const photo = (name = 'IMG_1.jpg') => new File(['bytes'], name, { type: 'image/jpeg' })
/**
 * Has one signature and lacks the other, so the round trip covers both a sent and an absent one.
 */
const person = {
  nombre: 'Rosa',
  contacto: '56 9 8123 4410',
  tipo: 'telefono',
  firma_entrega: 'data:image/jpeg;base64,AA',
  firma_tecnico: null,
} as const

/**
 * `changes` replaces whole fields. A case that passes `entrega` must therefore bring its own
 * `exitoso`, or `person` is gone.
 */
function form(changes: Partial<ClosingForm>) {
  const empty = emptyClosing()
  return { ...empty, entrega: { ...empty.entrega, exitoso: person }, ...changes }
}
/**
 * The serial doubles as key, so devices that need distinct keys need distinct serials.
 */
const device = (serie = 'FS1', foto: File | null = photo()) => ({ key: serie, serie, modelo: '', foto })

// Each row holds a title, the changes to the form and the exact complaints in their order. In the
// row with three devices, two blank serials and three missing photos still give one complaint
// each.
test.each<[string, Partial<ClosingForm>, string[]]>([
  ['nothing chosen', {}, ['Selecciona el resultado del cierre']],
  ['a reason of blanks', { resultado: 'en_espera', motivo_espera: '  ' }, ['Ingresa el motivo de la espera']],
  [
    'a failed visit without proof',
    { resultado: 'sin_exito' },
    [
      'Selecciona el motivo',
      'Sube la foto del lugar',
      'Sube la foto de Google Maps',
      'Sube la foto de la esquina',
    ],
  ],
  [
    'devices without serial or photo, once each',
    { resultado: 'exitoso', equipos: [device('A', null), device('', null), device(' ', null)] },
    ['Completa todas las series de equipos', 'Cada equipo debe tener una foto'],
  ],
  [
    'a phone that reaches nobody',
    {
      resultado: 'exitoso',
      equipos: [device()],
      entrega: { ...emptyClosing().entrega, exitoso: { ...person, contacto: '56 9 123' } },
    },
    ['El telefono debe tener 11 digitos (56 9 XXXX XXXX)'],
  ],
  ['a whole success', { resultado: 'exitoso', equipos: [device()] }, []],
])('says what is missing: %s', (_, changes, complaints) => {
  expect(validarCierre(form(changes))).toEqual(complaints)
})

it('groups a phone as far as it goes', () => {
  // The second has twelve digits, 569812344109; the last one is dropped and eleven remain. The
  // fourth has none and ends up empty.
  const typed = ['569123', '+56 (9) 8123-4410 9', '5', 'x']
  expect(typed.map(formatearTelefono)).toEqual(['56 9 123', '56 9 8123 4410', '5', ''])
})

it('sends the fields of the chosen result alone, and reads them back', () => {
  const success = form({ resultado: 'exitoso', equipos: [device('A'), device('B')] })
  const body = closeSubmission({ ...success, resultado: 'exitoso' }, { latitud: -33.4, longitud: -70.6 })
  // Compares the order as well as the names. `firma_tecnico` is missing because `person` has null
  // there.
  expect([...body.keys()]).toEqual([
    'resultado_cierre',
    'latitud',
    'longitud',
    'cantidad_equipos_retirados',
    'direccion_retiro',
    'nombre_entrega',
    'contacto_entrega',
    'tipo_contacto',
    'firma_entrega',
    'series_retiradas[0][serie]',
    'series_retiradas[0][modelo]',
    'fotos_serie[0]',
    'series_retiradas[1][serie]',
    'series_retiradas[1][modelo]',
    'fotos_serie[1]',
  ])
  // The photo went in as IMG_1.jpg, but is sent under a name made from its index.
  expect((body.get('fotos_serie[1]') as File).name).toBe('foto_serie_1.jpg')
  const back = closingFormOf(body)
  expect(back.entrega.exitoso).toEqual(person)
  expect(back.equipos.map(({ serie, foto }) => [serie, foto?.name])).toEqual([
    ['A', 'foto_serie_0.jpg'],
    ['B', 'foto_serie_1.jpg'],
  ])

  // The handover of a failed visit stays empty here, since `form` fills in only the one for a
  // success.
  const failure = form({ resultado: 'sin_exito', motivo_cierre_sin_exito: 'otro' })
  failure.pruebas.foto_lugar = photo()
  const failed = closeSubmission({ ...failure, resultado: 'sin_exito' }, undefined)
  // Two missing proofs, blank remarks, the empty handover and the absent position leave no trace
  // in the body.
  expect([...failed.keys()]).toEqual(['resultado_cierre', 'motivo_cierre_sin_exito', 'foto_lugar'])
})
