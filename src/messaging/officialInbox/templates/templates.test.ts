/*
 * Checks the plain functions behind filling and sending a template, without rendering anything or
 * calling a server. One template with two variables serves all the cases, and those that need a
 * header add it to a copy.
 */
import { expect, it } from 'vitest'
import { requestOf } from '@/messaging/officialInbox/templates/sendTemplate'
import { obstacleTo, startFilling, withFound } from '@/messaging/officialInbox/templates/useFilling'
import { filledText, type WhatsAppTemplate } from '@/shell/templates/templates'

/**
 * The two variables are declared in different shapes, a plain string and an object with `text`;
 * both must yield a name. `{{1}}` stands twice in the body but is asked for once.
 */
const template: WhatsAppTemplate = {
  id: 1,
  name: 'visita',
  language: 'es',
  category: 'UTILITY',
  body: 'Hola {{1}}, el {{fecha}}. {{1}}',
  variables: ['1', { text: 'fecha' }],
}

it('puts values where their placeholders stand, and reads none out of them', () => {
  // The first and last `{{fecha}}` are the value of `1`, which must not be filled in again. The
  // middle one is the placeholder itself, left standing because its value is empty.
  expect(filledText(template, { 1: '{{fecha}}', fecha: '' })).toBe('Hola {{fecha}}, el {{fecha}}. {{fecha}}')
  // Every object inherits a `constructor`, which must not pass for a value.
  expect(filledText({ body: '{{constructor}}' }, {})).toBe('{{constructor}}')
})

it('says what is missing, one thing after the other', () => {
  const filling = startFilling({ ...template, header: { type: 'document' } })
  expect(obstacleTo(startFilling(), '10')).toBe('Por favor selecciona un template')
  expect(obstacleTo(filling, '')).toBe('Por favor selecciona un número de WhatsApp')
  expect(obstacleTo(filling, '10')).toBe('Por favor proporciona un documento para el header del template')
  const file = { url: '/storage/a.pdf', name: 'a.pdf' }
  // Spaces alone don't count as a value.
  expect(obstacleTo({ ...filling, file, values: { 1: 'Ana', fecha: '  ' } }, '10')).toBe(
    'Por favor completa todas las variables requeridas',
  )
  expect(obstacleTo({ ...filling, file, values: { 1: 'Ana', fecha: 'hoy' } }, '10')).toBeUndefined()
})

it('sends the values in their order, and a file only with a template that carries one', () => {
  const file = { url: '/storage/a.pdf', name: '' }
  const filling = { ...startFilling(template), values: { fecha: 'hoy', 1: 'Ana' }, file }
  // The template has no header here, so the file must leave no trace in the body.
  const body = requestOf(filling, { conversacion_id: 7 }, '10')
  expect(body).toEqual({
    conversacion_id: 7,
    template_name: 'visita',
    language_code: 'es',
    variables: ['Ana', 'hoy'],
    phone_number_id: '10',
  })
  // With a document header the file's address goes along, and the empty file name becomes
  // `document`.
  const withFile = { ...filling, template: { ...template, header: { type: 'document' } } }
  expect(requestOf(withFile, { conversacion_id: 7 }, '10', 3)).toEqual({
    ...body,
    flujo_id: 3,
    header_media_type: 'DOCUMENT',
    header_media_url: '/storage/a.pdf',
    header_media_filename: 'document',
  })
})

it('keeps what was typed while values were looked for', () => {
  const found = { 1: 'Rosa', fecha: 'mañana', otra: 'x' }
  // `Ana` was typed and stays, the empty `fecha` takes the found value, and `otra` is dropped
  // because the template has no such variable.
  expect(withFound({ 1: 'Ana', fecha: '' }, found)).toEqual({
    1: 'Ana',
    fecha: 'mañana',
  })
})
