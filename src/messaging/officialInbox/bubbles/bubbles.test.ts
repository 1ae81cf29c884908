/*
 * Pins down the pure helpers behind the bubbles: the icon for a file, a template's filled text,
 * the addresses that may become sources, and a message's stage. The source test reads
 * `location.origin`, so it needs an environment that has a browser's `location`.
 */
import { expect, test } from 'vitest'
import { documentType } from '@/messaging/officialInbox/bubbles/documentType'
import { stageOf } from '@/messaging/officialInbox/bubbles/stage'
import { templateText } from '@/messaging/officialInbox/bubbles/templateText'
import { mediaSource } from '@/messaging/thread/body/mediaSource'

/**
 * This prefix itself contains 'document', so spreadsheets and presentations would pass for text
 * documents if `documentType` did not rule them out first.
 */
const OFFICE = 'application/vnd.openxmlformats-officedocument'

// 'Documento' has no ending, so there the MIME type alone decides. 'BOLETA.PDF' comes without a
// type and checks that capitals in the ending do not matter.
test.each([
  ['stock.xlsx', `${OFFICE}.spreadsheetml.sheet`, 'text-success'],
  ['Documento', `${OFFICE}.presentationml.presentation`, 'text-warning'],
  ['Documento', `${OFFICE}.wordprocessingml.document`, 'text-info'],
  ['BOLETA.PDF', '', 'text-error'],
  ['Documento', '', 'text-muted-foreground'],
])('the icon of %s (%s)', (name, mime, color) => expect(documentType(name, mime).color).toBe(color))

// A gap without a value stays visible as it is, and a payload that cannot be parsed falls back to
// `contenido`.
test.each([
  ['numbered gaps', { body: 'Hola {{1}}, el {{2}}', variables: ['Ana', 'martes'] }, 'Hola Ana, el martes'],
  ['one gap twice', { body: '{{1}} y {{1}}', variables: ['Ana'] }, 'Ana y Ana'],
  ['named gaps', { body: 'Hola {{nombre}}', variables: ['Ana'] }, 'Hola Ana'],
  ['missing values', { body: 'Hola {{1}}', variables: [] }, 'Hola {{1}}'],
  ['payload as JSON', '{"template_body":"Hola {{1}}","variables":["Ana"]}', 'Hola Ana'],
  ['a payload that is none', '{{{', 'Template: visita'],
])('a template’s text: %s', (_, webhook_payload, text) =>
  expect(templateText({ contenido: 'Template: visita', webhook_payload })).toBe(text),
)

test('only web addresses and our own files become sources', () => {
  // A bare path is taken as a file in this site's own storage.
  expect(mediaSource('inbox/foto.jpg')).toBe(`${location.origin}/storage/inbox/foto.jpg`)
  expect(mediaSource('https://cdn.example/a.jpg')).toBe('https://cdn.example/a.jpg')
  expect(mediaSource('data:text/html,<script>')).toBeNull()
  expect(mediaSource('javascript:alert(1)')).toBeNull()
  // An address without a scheme would take the page's own and lead to another host, so it is
  // refused like the foreign schemes above.
  expect(mediaSource('//evil.example/a')).toBeNull()
  expect(mediaSource({})).toBeNull()
})

test('a message is as far as its last time, whatever the channel calls that', () => {
  const at = '2025-03-03T12:00:00Z'
  expect(stageOf({ enviado_at: at, entregado_at: at })).toBe('delivered')
  // A failure outranks the sending, even when both carry the same time.
  expect(stageOf({ enviado_at: at, fallido_at: at })).toBe('failed')
  // Without any times, `estado` decides.
  expect(stageOf({ estado: 'pending' })).toBe('pending')
  expect(stageOf({ estado: 'read' })).toBe('read')
  expect(stageOf({})).toBeNull()
})
