/*
 * Draws whole pages from small block lists and reads them back through DOMParser, so the cases see
 * what a browser would make of the text; they need an environment with a DOM. No data is passed,
 * so the values expected here come from datosEjemploOt and change with it. Variables are also
 * tried alone, without a page around them.
 */
import { expect, test } from 'vitest'
import { catalogoBloques } from '@/fieldservice/workOrders/bloqueDefaults'
import { generarHtmlOt } from '@/fieldservice/workOrders/document/generarHtmlOt'
import { interpolarVariables, resolverVariable } from '@/fieldservice/workOrders/document/variables'
import type { OtBlock, OtBranding, OtPageSetup } from '@/fieldservice/workOrders/template'

/**
 * Given settings come last, so a case can replace the id and the type too.
 */
const block = (settings: Partial<OtBlock>): OtBlock => ({ id: 'a', tipo: 'texto_libre', ...settings })

function draw(blocks: OtBlock[], branding?: OtBranding, papel?: OtPageSetup, selected?: string) {
  const html = generarHtmlOt(blocks, branding, papel, selected)
  return new DOMParser().parseFromString(html, 'text/html')
}
const textOf = (settings: Partial<OtBlock>) => draw([block(settings)]).body.textContent

// A name that leads to no value stays in the text, without the spaces inside its braces. That goes
// for a signature that is null and for `constructor`, which objects inherit but the data doesn't
// hold.
test.each([
  ['{{ ticket.numero_ticket }}', 'KVR-1284'],
  ['{{no.existe }}', '{{no.existe}}'],
  ['{{}}', '{{}}'],
  ['{{campos_dinamicos.caja}}', 'Caja 2'],
  ['{{firmas.tecnico}}', '{{firmas.tecnico}}'],
  ['{{ot.constructor}}', '{{ot.constructor}}'],
  ['{{cliente.nombre}} y {{servicio.id}}', 'Comercial Los Aromos SpA y 1'],
])('fills %s', (text, filled) => {
  expect(interpolarVariables(text)).toBe(filled)
})

test('a list reads as its JSON', () => {
  expect(JSON.parse(resolverVariable('equipos'))).toHaveLength(2)
})

/**
 * Two kinds of input: this one tries to leave an attribute and add elements, the next one tries to
 * leave a style value.
 */
const HOSTILE = '"><img src=x onerror=alert(1)><script>alert(2)</script>'
const FOREIGN = 'red;background:url(https://evil.test/x)"><b id="out">'

test('what people type stands in the page as text, wherever they typed it', () => {
  const everywhere = {
    titulo: HOSTILE,
    contenido: HOSTILE,
    campos: [{ variable: HOSTILE, etiqueta: HOSTILE }],
    columnas: [{ key: HOSTILE, label: HOSTILE, width: FOREIGN }],
    zonas: [{ label: HOSTILE }],
    color_fondo_titulo: FOREIGN,
    color: FOREIGN,
    estilo: FOREIGN,
    alineacion: FOREIGN,
    alineacion_vertical: FOREIGN,
    grosor: FOREIGN,
    ancho_firma: FOREIGN,
    ancho_foto: FOREIGN,
    min_height: FOREIGN as unknown as number,
  }
  // One block for each type in the catalogue, each with all the settings, so a type is tried with
  // whatever it happens to read.
  const blocks = catalogoBloques.map(({ tipo }) => block({ ...everywhere, tipo, id: tipo }))
  const branding = {
    nombre_empresa: HOSTILE,
    color_primario: FOREIGN,
    color_secundario: FOREIGN,
    logo_path: HOSTILE,
  }
  const page = draw(blocks, branding, { margen_superior: FOREIGN as unknown as number })
  expect(page.querySelectorAll('script, #out, [onerror]')).toHaveLength(0)
  // The one picture is the logo. In the preview signatures, photos and portrait are placeholders,
  // and the sample has no barcode picture, so a second `img` would have come from typed text.
  expect(page.querySelectorAll('img')).toHaveLength(1)
  expect(page.documentElement.outerHTML).not.toMatch(/url\(https/)
  expect(page.body.textContent).toContain(HOSTILE)
  // A colour that is none counts as missing.
  expect(page.querySelector('th')?.getAttribute('style')).toContain('#1a56db')
})

test.each<[string, OtBlock[]]>([
  ['no blocks', []],
  ['only inactive ones', [block({ activo: false })]],
  ['only unknown types', [block({ tipo: 'mapa' }), block({ tipo: 'constructor' })]],
])('says what to do with %s', (_, blocks) => {
  expect(draw(blocks).body.textContent).toContain('Tu Orden de Trabajo aparecerá aquí')
})

// Two thirds and one third share a row. The row takes `stretch`, so the block that wants `center`
// has to say so itself, while the other needs no `align-self`.
test('rows take the strongest alignment, and blocks keep their own', () => {
  const page = draw([
    block({ id: 'a', ancho: 'tercio', alineacion_vertical: 'center' }),
    block({ id: 'b', ancho: 'dos_tercios', alineacion_vertical: 'stretch', min_height: 40 }),
  ])
  const [one, other] = page.querySelectorAll('.fila-grid > .bloque-wrapper')
  expect(page.querySelector('.fila-grid')?.getAttribute('style')).toBe('align-items:stretch')
  expect(one?.getAttribute('style')).toBe(
    'flex:0 0 calc(33.33% - 6px);min-width:0;padding:8px;align-self:center',
  )
  expect(other?.getAttribute('style')).toBe(
    'flex:0 0 calc(66.66% - 6px);min-width:0;padding:8px;min-height:40px',
  )
})

test('rings the selected block alone', () => {
  const page = draw([block({ id: 'a' }), block({ id: 'b', tipo: 'firmas' })], {}, {}, 'b')
  const ringed = [...page.querySelectorAll('.bloque-selected')]
  expect(ringed.map(element => element.getAttribute('data-tipo'))).toEqual(['firmas'])
})

test('settings come from the block’s `config` first; missing ones have their usual values', () => {
  const config = { titulo: 'De antes', columnas_grid: 2 }
  // The empty title counts as missing, and the 2 under `config` beats the block's 4: two columns
  // in two rows end at photo 4.
  expect(textOf({ tipo: 'evidencias', titulo: '', columnas_grid: 4, config })).toMatch(/De antes.*Foto #4$/)
  expect(textOf({ tipo: 'evidencias' })).toMatch(/Foto #6$/)
  expect(textOf({ tipo: 'tabla_equipos' })).toContain('OBS.')
  // The column has no label, so its key is the heading; the sample's two rows know no such key and
  // give two dashes.
  expect(textOf({ tipo: 'tabla_equipos', columnas: [{ key: 'marca' }] })).toMatch(/marca——$/)
  // With barcode and number both off the date goes as well, though it wasn't switched off.
  expect(textOf({ tipo: 'header', mostrar_barcode: false, mostrar_numero_ot: false })).not.toMatch(/2025/)
  expect(textOf({ contenido: '   ' })).toContain('Escribe texto libre aquí')
  expect(textOf({ contenido: '{{nada}}' })).toBe('{{nada}}')
})

test('margins of zero give none, missing ones 15 mm', () => {
  const html = generarHtmlOt([], {}, { margen_superior: 0, margen_izquierdo: 5 })
  // The order is that of CSS: top, right, bottom, left.
  expect(html).toContain('padding:0mm 15mm 15mm 5mm')
})
