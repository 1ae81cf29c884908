import {
  brandingPorDefecto,
  crearBloque,
  newBlockId,
  papelPorDefecto,
} from '@/fieldservice/workOrders/bloqueDefaults'
import {
  type BlockType,
  isRecord,
  type OtBlock,
  type OtBranding,
  type OtPageSetup,
  type OtTemplateRecord,
  rowsOf,
} from '@/fieldservice/workOrders/template'

/** A template between being opened and being saved. */
export type WorkingCopy = {
  nombre: string
  bloques: OtBlock[]
  papel: OtPageSetup
  branding: OtBranding
  /** What else stands in the stored template; it goes back as it came. */
  rest: Record<string, unknown>
}

export function copyOf(template: OtTemplateRecord | null | undefined): WorkingCopy {
  const { bloques, papel, branding, ...rest } = template?.configuracion ?? {}
  // An address of somebody's device means nothing here, and one of another site would be asked by everybody.
  const { _localPreview, ...known } = isRecord(branding) ? (branding as OtBranding) : {}
  return {
    nombre: template?.nombre ?? '',
    bloques: withOwnIds(rowsOf<OtBlock>(bloques).map(unfolded)),
    papel: { ...papelPorDefecto, ...(isRecord(papel) && papel) },
    branding: { ...brandingPorDefecto, ...known, ...(_localPreview && { logo_path: null }) },
    rest,
  }
}

export const toSave = ({ nombre, bloques, papel, branding, rest }: WorkingCopy) => ({
  nombre,
  configuracion: { ...rest, bloques, papel, branding },
})

const OF_ALL_TYPES = ['id', 'tipo', 'activo', 'ancho', 'padding', 'alineacion_vertical', 'min_height']

/**
 * Settings under `config` win over the block's own, and the panel writes the block's own: there a change would show
 * nowhere. So they move up, and the block looks as before.
 */
function unfolded(block: OtBlock): OtBlock {
  const { config, ...own } = block
  if (!isRecord(config)) return block
  const settings = Object.entries(config).filter(
    ([key, value]) => value !== null && value !== undefined && !OF_ALL_TYPES.includes(key),
  )
  const merged: OtBlock = { ...own, ...Object.fromEntries(settings), id: block.id, tipo: block.tipo }
  for (const key of ['titulo', 'color_fondo_titulo']) if (own[key]) merged[key] = own[key]
  return merged
}

/** Selection, order and ring go by the ids. */
function withOwnIds(blocks: OtBlock[]): OtBlock[] {
  const seen = new Set<unknown>()
  return blocks.map(block => {
    const isOwn = typeof block.id === 'string' && block.id !== '' && !seen.has(block.id)
    const id = isOwn ? block.id : newBlockId()
    seen.add(id)
    return isOwn ? block : { ...block, id }
  })
}

/** After the selected block, or at the end. */
export function added(blocks: OtBlock[], tipo: BlockType, after: string | null) {
  return inserted(blocks, crearBloque(tipo), after)
}

export function duplicated(blocks: OtBlock[], block: OtBlock) {
  return inserted(blocks, { ...structuredClone(block), id: newBlockId() }, block.id)
}

function inserted(blocks: OtBlock[], block: OtBlock, after: string | null) {
  const place = blocks.findIndex(({ id }) => id === after)
  return { bloques: blocks.toSpliced(place < 0 ? blocks.length : place + 1, 0, block), id: block.id }
}

export const changed = (blocks: OtBlock[], id: string, changes: Partial<OtBlock>): OtBlock[] =>
  blocks.map(block => (block.id === id ? { ...block, ...changes } : block))
