/*
 * Checks the closing of a visit from the entered form to the body that is sent: which fields go
 * out and in what order, whether a body can be turned back into a form, and which complaint comes
 * first. It also pins the arithmetic for photo size and JPEG quality. `filled` builds a form with
 * data under several results at once, so the tests can show that only the chosen result's data
 * leaves.
 */
import { describe, expect, it } from 'vitest'
import { type ClosingForm, closingComplaint, emptyClosing } from '@/servicedesk/closing/closingForm'
import { closingPhotoSize, encodeClosingPhoto } from '@/servicedesk/closing/comprimirFotoCierre'
import { closingFormOf, visitCloseForm } from '@/servicedesk/closing/visitCloseForm'
import { emptyDevice, resized } from '@/shell/visits/closing/devices'

const photo = (name = 'IMG_1.jpg') => new File(['bytes'], name, { type: 'image/jpeg' })

/**
 * The gaps are deliberate test data: one photo has an empty name, the technician's signature is
 * null, and the failed visit has a name but no contact.
 */
function filled(resultado: NonNullable<ClosingForm['resultado']>) {
  const form = emptyClosing()
  const handover = {
    nombre: 'Rosa',
    contacto: 'rosa@sancamilo.cl',
    tipo: 'email',
    firma_entrega: 'data:image/jpeg;base64,AA',
    firma_tecnico: null,
  } as const
  return {
    ...form,
    resultado,
    equipos: resized(form.equipos, 2, emptyDevice).map((row, index) => ({ ...row, serie: `px-${index}` })),
    fotos: { exitoso: [photo(), photo('')], sin_exito: [photo()], en_espera: [] },
    entrega: { exitoso: handover, sin_exito: { ...form.entrega.sin_exito, nombre: 'Luis' } },
    motivo: { sin_exito: 'Local cerrado', en_espera: 'Sin llaves' },
  }
}

const namesIn = (body: FormData) => [...body.keys()]

describe('the body that closes a visit', () => {
  // Order matters because the names are compared as a list. `firma_tecnico` is null in the form
  // and has no entry, while the empty `direccion_retiro` is still sent.
  it('holds the fields of a success in their order', () => {
    const body = visitCloseForm(filled('exitoso'), { latitud: -33.4, longitud: -70.6 }, 1700)
    expect(namesIn(body)).toEqual([
      'latitud',
      'longitud',
      'resultado_cierre',
      'cantidad_equipos_retirados',
      'direccion_retiro',
      'nombre_entrega',
      'contacto_entrega',
      'tipo_contacto',
      'observaciones_asignacion',
      'firma_entrega',
      'series_retiradas[0][serie]',
      'series_retiradas[0][modelo]',
      'series_retiradas[1][serie]',
      'series_retiradas[1][modelo]',
      'fotos_retiro[]',
      'fotos_retiro[]',
    ])
    // A photo without a name gets one made from the time passed in and its position: 1700 and
    // index 1 give `foto_retiro_1700_1.jpg`.
    expect(body.getAll('fotos_retiro[]').map(file => (file as File).name)).toEqual([
      'IMG_1.jpg',
      'foto_retiro_1700_1.jpg',
    ])
    expect(body.get('observaciones_asignacion')).toBe('')
  })

  // The form also holds two devices and the handover of a success, and none of that may appear
  // here. The empty contact of the failed visit is left out too.
  it('leaves out what a failed or waiting visit does not have', () => {
    expect(namesIn(visitCloseForm(filled('sin_exito'), undefined, 0))).toEqual([
      'resultado_cierre',
      'observaciones_asignacion',
      'fotos_sin_exito[]',
      'nombre_entrega',
    ])
    expect([...visitCloseForm(filled('en_espera'), undefined, 0)]).toEqual([
      ['resultado_cierre', 'en_espera'],
      ['observaciones_asignacion', 'Sin llaves'],
    ])
  })

  // Builds a body, reads it back into a form and builds it again. The second build gets 0 as its
  // time, yet the bodies match, because the made-up photo name from the first build is already
  // part of the file.
  it.each(['exitoso', 'sin_exito', 'en_espera'] as const)('gives the form of "%s" back', result => {
    const body = visitCloseForm(filled(result), undefined, 1700)
    expect([...visitCloseForm({ ...closingFormOf(body), resultado: result }, undefined, 0)]).toEqual([
      ...body,
    ])
  })
})

// Each fix changes the same form in place, and the complaint is read just before it, so each step
// uncovers the next one. The values show how lenient the checks are: `sin_serie` counts as a
// serial and `sin correo` as a contact, since only blank text is refused.
it('names the first thing that is missing, in the order of the form', () => {
  const complaints: unknown[] = []
  const form = { ...emptyClosing(), resultado: 'exitoso' as const }
  const receiver = form.entrega.exitoso
  const fixes = [
    () => Object.assign(form.equipos[0]!, { serie: 'sin_serie' }),
    () => form.fotos.exitoso.push(photo()),
    () => Object.assign(receiver, { nombre: 'Rosa' }),
    () => Object.assign(receiver, { contacto: 'sin correo' }),
  ]
  for (const fix of fixes) {
    complaints.push(closingComplaint(form)?.text)
    fix()
  }
  expect([...complaints, closingComplaint(form)?.text]).toEqual([
    'Debes ingresar el número de serie de todos los equipos',
    'Debes subir al menos 1 foto del retiro',
    'Por favor ingresa el nombre de quien entrega',
    'Por favor ingresa el teléfono o email de quien entrega',
    undefined,
  ])
})

// In the second row 2 MB means a scale of 0.6, giving 2400 × 1800, which is then cut to 1600 on
// the longer side. In the third, 0.8 gives 800 × 400 and the minimum of 600 lifts the height, so
// the proportions change.
it.each([
  [4000, 3000, 12, 1200, 900],
  [4000, 3000, 2, 1600, 1200],
  [1000, 500, 0.5, 800, 600],
  [3000, 4000, 2, 1200, 1600],
])('draws a photo of %i × %i with %s MB at %i × %i', (width, height, megabytes, wide, high) => {
  expect(closingPhotoSize({ width, height }, megabytes * 1024 * 1024)).toEqual({ width: wide, height: high })
})

it('lowers the quality until a photo is light, and takes the lightest one there is', async () => {
  const tried: number[] = []
  const encode = (kilobytes: (quality: number) => number) => (quality: number) => {
    tried.push(quality)
    return Promise.resolve({ size: kilobytes(quality) * 1024 } as Blob)
  }
  // At 1300 KB times the quality, the sizes are 910, 845 and 780 KB. The third is the first within
  // the target of 800 KB, so the search stops there.
  await encodeClosingPhoto(encode(quality => quality * 1300))
  expect(tried).toEqual([0.7, 0.65, 0.6])
  tried.length = 0
  // A constant 900 KB never meets the target, so the quality falls to its floor of 0.1 on the 13th
  // try. That picture is still accepted, being under the hard limit of 9500 KB.
  expect((await encodeClosingPhoto(encode(() => 900))).size).toBe(900 * 1024)
  expect([tried.length, tried.at(-1)]).toEqual([13, 0.1])
})
