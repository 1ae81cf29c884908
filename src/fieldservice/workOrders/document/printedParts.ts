/*
 * Replaces the preview's placeholders by what a printed order really has. renderizarBloque asks
 * this table first, and the answer decides: a text is used as the block, an empty text removes the
 * block, and undefined hands over to the usual drawing. Types that aren't listed are drawn as in
 * the preview code.
 */
import { columnsOf, type DrawTable, grid, labelled, section } from '@/fieldservice/workOrders/document/parts'
import { escaparHtml, sizeValue } from '@/fieldservice/workOrders/document/safeValues'
import { resolverVariable } from '@/fieldservice/workOrders/document/variables'
import { rowsOf } from '@/fieldservice/workOrders/template'

const picture = (path: string, width: number, height: number) =>
  `<img src="/storage/${escaparHtml(path)}" alt="" style="width:${width}px;height:${height}px;max-width:100%;object-fit:contain">`

/** What a printed order has where the preview shows that something will be there. */
export const printedParts: DrawTable = {
  // Without fields the usual drawing would print its hint for the designer.
  info_grid: ({ read }) => (rowsOf(read('campos')).length ? undefined : ''),

  // On paper unknown variables are filled with nothing, so a text made of them alone is blank here
  // and the block goes, title included.
  texto_libre: ({ read, fill }) => (fill(String(read('contenido') ?? '')).trim() ? undefined : ''),

  firmas: ({ read, title, colour, datos }) => {
    const width = sizeValue(read('ancho_firma'), 200)
    const height = sizeValue(read('alto_firma'), 80)
    const zones = rowsOf<{ label?: string; variable?: string }>(read('zonas')).map(({ label, variable }) => {
      const path = resolverVariable(variable, datos)
      // A zone without a signature keeps the same height, so the lines of the row stay level and
      // there is room to sign.
      const drawn = path ? picture(path, width, height) : `<div style="height:${height}px"></div>`
      return `<div class="signature">${drawn}<div class="signature-line" style="width:${width}px"></div><div class="signature-label">${escaparHtml(label)}</div></div>`
    })
    const row = `<div style="display:flex;justify-content:center;gap:20px;padding:12px 0">${zones.join('')}</div>`
    return section(colour, title('Firmas'), row)
  },

  evidencias: ({ read, title, colour, datos }) => {
    if (!datos.evidencias.length) return ''
    // Three columns give 33.3% each. Taking 8px off every photo makes room for the gaps of 8px
    // between them, so three still fit in a row.
    const share = (100 / columnsOf(read('columnas_grid'), 3)).toFixed(1)
    const photos = datos.evidencias.map(
      (path, index) =>
        `<div style="flex:0 0 calc(${share}% - 8px);text-align:center">${picture(path, sizeValue(read('ancho_foto'), 180), sizeValue(read('alto_foto'), 140))}<div style="font-size:9px">Foto #${index + 1}</div></div>`,
    )
    const content = `<div style="display:flex;flex-wrap:wrap;justify-content:center;gap:8px">${photos.join('')}</div>`
    // Only a stored `true` starts a new page; other truthy values don't.
    const start = read('salto_pagina') === true ? '<div style="break-before:page"></div>' : ''
    return `${start}${section(colour, title('Evidencias Fotográficas'), content)}`
  },

  campos_dinamicos: ({ read, title, colour, datos }) => {
    const stored = read('campos_seleccionados')
    // An empty choice, or one that isn't a list, means all fields. Ids are compared with their
    // type, so '3' doesn't choose the field 3.
    const chosen: unknown[] = Array.isArray(stored) ? stored : []
    const cells = Object.entries(datos.campos_dinamicos)
      .filter(([, { id }]) => chosen.length === 0 || chosen.includes(id))
      .map(([name, { etiqueta }]) => labelled(etiqueta, resolverVariable(`campos_dinamicos.${name}`, datos)))
    if (!cells.length) return ''
    return section(colour, title('Campos Adicionales'), grid(cells, columnsOf(read('columnas'), 2), ''))
  },
}
