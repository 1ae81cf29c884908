/*
 * Pins how flowBody names fields for the answers: a stored name stays, a new one comes from the
 * label, and clashes get a number.
 */
import { expect, it } from 'vitest'
import { emptyField, flowBody, flowFields } from './flowFields'

it('names what clients will answer after its first label, and never anew', () => {
  const stored = {
    nombre: 'trato',
    tipo: 'TextInput',
    etiqueta: 'Otra',
    requerido: true,
    opciones: [],
  } as const
  const flow = flowFields({
    id: 1,
    name: 'Encuesta',
    status: 'DRAFT',
    pantallas: [{ titulo: 'Una', campos: [{ ...stored, opciones: [] }] }],
  })
  // In turn: a plain label, its repeat, a clash with the stored `trato`, a leading digit, and
  // nothing usable, where `campo_` loses its underscore.
  const labels = ['¿Llegó a la hora?', '¿Llegó a la hora?', 'Trato', '2.º teléfono', '¿?']
  const added = labels.map(etiqueta => ({ ...emptyField('TextInput'), etiqueta }))
  const { pantallas } = flowBody({
    ...flow,
    pantallas: [...flow.pantallas, { id: 'x', titulo: 'Dos', campos: added }],
  })
  expect(pantallas.flatMap(({ campos }) => campos.map(({ nombre }) => nombre))).toEqual([
    'trato',
    'llego_a_la_hora',
    'llego_a_la_hora_2',
    'trato_2',
    'campo_2_telefono',
    'campo',
  ])
})
