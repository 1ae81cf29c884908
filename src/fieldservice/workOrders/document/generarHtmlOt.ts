/*
 * Builds the complete HTML of a work order, for the designer's preview and for paper. Blocks are
 * grouped into rows, each block is drawn by renderizarBloque and wrapped with its width, spacing
 * and alignment, and the rows are joined below a style sheet made from the main colour and the
 * margins. Passing `printed` switches the blocks to their paper form; without data the sample
 * order is used. Nothing is kept between calls.
 */
import {
  agruparBloquesEnFilas,
  anchoBloquePct,
  brandingPorDefecto,
  paddingsBloque,
  tamanosPapel,
} from '@/fieldservice/workOrders/bloqueDefaults'
import { datosEjemploOt } from '@/fieldservice/workOrders/document/data'
import type { DrawTable } from '@/fieldservice/workOrders/document/parts'
import { renderizarBloque } from '@/fieldservice/workOrders/document/renderizarBloque'
import { escaparHtml, sizeValue, styleValue } from '@/fieldservice/workOrders/document/safeValues'
import { styleSheet } from '@/fieldservice/workOrders/document/styleSheet'
import type { OtBlock, OtBranding, OtPageSetup } from '@/fieldservice/workOrders/template'

const EMPTY = `<div style="padding:120px 24px;text-align:center;color:#9ca3af">
<div style="font-size:48px">📄</div>
<div style="font-size:16px;font-weight:600">Tu Orden de Trabajo aparecerá aquí</div>
<div style="font-size:13px">Agrega bloques desde el panel izquierdo para comenzar a diseñar</div></div>`

/** A work order as one page that needs nothing but its logo. The selected block is ringed. */
export function generarHtmlOt(
  bloques: OtBlock[],
  branding: OtBranding = {},
  papel: OtPageSetup = {},
  selectedBloqueId?: string | null,
  datos = datosEjemploOt,
  printed?: DrawTable,
): string {
  // The colours are checked once here and handed to the blocks, so a value that styleValue turns
  // down ends as the usual colour everywhere.
  const primary = styleValue(branding.color_primario) ?? brandingPorDefecto.color_primario
  const secondary = styleValue(branding.color_secundario) ?? brandingPorDefecto.color_secundario

  const wrapped = (block: OtBlock, styles: string[]) => {
    const content = renderizarBloque(block, branding, primary, secondary, datos, printed)
    // A block that draws nothing gets no wrapper either; its padding and minimum height would
    // otherwise leave a gap.
    if (!content) return ''
    const ring = selectedBloqueId && block.id === selectedBloqueId ? ' bloque-selected' : ''
    const style = styles.length ? ` style="${styles.join(';')}"` : ''
    return `<div class="bloque-wrapper${ring}" data-tipo="${escaparHtml(block.tipo)}"${style}>${content}</div>`
  }
  const row = (blocks: OtBlock[]) => {
    const [first] = blocks
    // A block that fills the width stands without a flex row. A narrower one goes through the grid
    // even when it is alone, or it would lose its width.
    if (blocks.length === 1 && anchoBloquePct(first!.ancho) >= 100) return wrapped(first!, spaceOf(first!))
    // The order of the list is the order of strength: one `stretch` in the row beats any number of
    // `center`.
    const rowAlignment = ['stretch', 'center'].find(one => blocks.some(block => alignmentOf(block) === one))
    const alignment = rowAlignment ?? 'flex-start'
    const cells = blocks.map(block => {
      const own = alignmentOf(block)
      return wrapped(block, [
        `flex:0 0 calc(${anchoBloquePct(block.ancho).toFixed(2)}% - 6px)`,
        'min-width:0',
        ...spaceOf(block),
        ...(own === alignment ? [] : [`align-self:${own}`]),
      ])
    })
    const content = cells.join('')
    // If each cell is empty the row is empty too, so that EMPTY can take over when no row has
    // content.
    return content && `<div class="fila-grid" style="align-items:${alignment}">${content}</div>`
  }

  const margins = [papel.margen_superior, papel.margen_derecho, papel.margen_inferior, papel.margen_izquierdo]
  // 15 mm stands in for a missing margin, while 0 is kept: 0 above and 5 at the left give `0mm
  // 15mm 15mm 5mm`.
  const padding = margins.map(margin => `${sizeValue(margin, 15)}mm`).join(' ')
  const body = agruparBloquesEnFilas(bloques).map(row).join('') || EMPTY
  return `<!DOCTYPE html><html lang="es"><head><meta charset="UTF-8"><style>${styleSheet(primary, padding)}${paper(papel, padding)}</style></head><body>${body}</body></html>`
}

/** On paper the margins belong to every sheet, not to the ends of the whole. */
function paper({ tamano, orientacion }: OtPageSetup, margins: string): string {
  // What goes into the style sheet is a value from the list or `letter`, not the stored text
  // itself.
  const size = tamanosPapel.find(({ value }) => value === tamano)?.value ?? 'letter'
  const side = orientacion === 'landscape' ? 'landscape' : 'portrait'
  // The body has the same margins as padding on the screen. Print sets that to 0, or they would
  // count twice on the first and last sheet.
  return `@page{size:${size} ${side};margin:${margins}}@media print{body{padding:0}.bloque-wrapper{break-inside:avoid}}`
}

/**
 * `??` and not `||`, so a listed padding of 0 stays 0; only an unknown one becomes 8.
 */
export const paddingPx = (padding: unknown): number =>
  paddingsBloque.find(({ value }) => value === padding)?.px ?? 8

function spaceOf({ padding, min_height }: OtBlock): string[] {
  const inner = paddingPx(padding)
  const height = sizeValue(min_height, 0)
  return [...(inner ? [`padding:${inner}px`] : []), ...(height ? [`min-height:${height}px`] : [])]
}

/**
 * Whatever isn't `stretch` or `center`, a missing value included, counts as `flex-start`.
 */
const alignmentOf = ({ alineacion_vertical }: OtBlock): string =>
  ['stretch', 'center'].find(known => known === alineacion_vertical) ?? 'flex-start'
