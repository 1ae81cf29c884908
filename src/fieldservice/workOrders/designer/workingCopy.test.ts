/*
 * Opens stored templates with copyOf, saves them with toSave and looks at what is lost, filled in
 * or renamed on the way. Each case builds a record around one stored configuration, so only that
 * part varies.
 */
import { expect, test } from 'vitest'
import { copyOf, duplicated, toSave } from '@/fieldservice/workOrders/designer/workingCopy'
import type { OtTemplateRecord } from '@/fieldservice/workOrders/template'

const stored = (configuracion: unknown) =>
  ({ id: 1, nombre: 'OT', activo: true, es_default: true, configuracion }) as OtTemplateRecord

test('a template of another version is saved without loss', () => {
  const configuracion = {
    version: 7,
    bloques: [
      { id: 'x', tipo: 'mapa', ancho: 'enorme', zoom: 3 },
      { id: 'y', tipo: 'firmas' },
    ],
    papel: { tamano: 'A5', sangrado: 2 },
    branding: { color_primario: 'rojo', lema: 'Siempre' },
  }
  // Defaults may be added to paper and branding, so this asks for a match and not for equality.
  // `version` has no field of its own and travels in `rest`.
  expect(toSave(copyOf(stored(configuracion))).configuracion).toMatchObject(configuracion)
})

test.each([null, {}, { bloques: 'x', papel: [], branding: null }])('opens with %j in it', configuracion => {
  expect(copyOf(stored(configuracion))).toMatchObject({ bloques: [], papel: { tamano: 'letter' } })
})

test('blocks that share an id get their own; settings under `config` can be edited', () => {
  const { bloques } = copyOf(
    stored({
      bloques: [
        {
          id: 'a',
          tipo: 'firmas',
          titulo: 'Mío',
          config: { titulo: 'Otro', alto_firma: 90, id: 'z', ancho: 5 },
        },
        { id: 'a', tipo: 'header' },
      ],
    }),
  )
  // `alto_firma` moves up, the block's own title wins over the one in `config`, and `id` and
  // `ancho` in there are dropped.
  expect(bloques[0]).toEqual({ id: 'a', tipo: 'firmas', titulo: 'Mío', alto_firma: 90 })
  expect(bloques[1]!.id).not.toBe('a')
  const copied = duplicated(bloques, bloques[0]!)
  expect(copied.bloques[1]).toMatchObject({ id: copied.id, alto_firma: 90 })
})

test('an address that one device knew is no logo', () => {
  const branding = { logo_path: 'https://evil.test/x.png', _localPreview: true }
  expect(copyOf(stored({ bloques: [], branding })).branding).not.toMatchObject(branding)
})
