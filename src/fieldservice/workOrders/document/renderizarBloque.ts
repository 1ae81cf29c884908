/*
 * Turns one block into HTML. renderizarBloque looks up the type, gathers settings, colours and
 * data into a Drawing and hands it to the printed variant or to the function in DRAW. Those
 * functions take all they need from the Drawing and return text; they share no changing state.
 * Settings reach them unchecked, so each function escapes what it shows and passes sizes, colours
 * and keywords through a check or a list before they enter a style.
 */
import { datosEjemploOt, type OtDataContext } from '@/fieldservice/workOrders/document/data'
import {
  columnsOf,
  type Draw,
  type Drawing,
  type DrawTable,
  grid,
  isOn,
  labelled,
  section,
  titleBar,
} from '@/fieldservice/workOrders/document/parts'
import { escaparHtml, sizeValue, styleValue } from '@/fieldservice/workOrders/document/safeValues'
import { interpolarVariables, resolverVariable } from '@/fieldservice/workOrders/document/variables'
import {
  type BlockType,
  isRecord,
  type OtBlock,
  type OtBranding,
  rowsOf,
} from '@/fieldservice/workOrders/template'

/**
 * The Record type makes the compiler ask for an entry as soon as a block type is added.
 */
const DRAW: Record<BlockType, Draw> = {
  header: drawHeader,
  info_grid: drawInfoGrid,
  tabla_equipos: drawEquipment,
  campos_dinamicos: drawDynamicFields,
  tecnico: drawTechnician,
  firmas: drawSignatures,
  evidencias: drawPhotos,
  texto_libre: drawText,
  separador: drawSeparator,
}

/**
 * A block as a piece of the page; empty text for types that this version doesn't know. On paper `printed`
 * has the first word, and nothing stands for what isn't known.
 */
export function renderizarBloque(
  bloque: OtBlock,
  branding: OtBranding,
  primary: string,
  secondary: string,
  datos: OtDataContext = datosEjemploOt,
  printed?: DrawTable,
): string {
  // Asks for own keys because a stored type can be any text: `constructor` would otherwise be
  // found on the prototype of DRAW.
  if (!Object.hasOwn(DRAW, bloque.tipo)) return ''
  const tipo = bloque.tipo as BlockType
  const settings = isRecord(bloque.config) ? bloque.config : bloque
  const drawing: Drawing = {
    // `config` wins over the block. `??` lets false, 0 and an empty text through but turns null
    // into undefined, so the functions have one kind of missing to deal with.
    read: key => settings[key] ?? bloque[key] ?? undefined,
    // Here the block's own title comes first, and an empty one counts as missing; the colour below
    // follows the same order. The working copy of the designer moves these two settings by the
    // same rule.
    title: fallback => String(bloque.titulo || settings.titulo || fallback),
    colour:
      styleValue(bloque.color_fondo_titulo) ??
      styleValue(settings.color_fondo_titulo) ??
      (bloque.tipo === 'tecnico' ? secondary : primary),
    primary,
    branding,
    datos,
    isPrinted: printed !== undefined,
    // In the preview the last argument is undefined and unknown variables stay readable as
    // `{{…}}`; on paper it is an empty text, which stands in for them.
    fill: text => interpolarVariables(text, datos, printed && ''),
  }
  // It has to be `??`: an empty text from the printed variant means that nothing is to be drawn,
  // and `||` would bring the placeholder back.
  return printed?.[tipo]?.(drawing) ?? DRAW[tipo](drawing)
}

function drawHeader({ read, title, colour, branding, datos, fill, isPrinted }: Drawing): string {
  // Variables are filled in before the title is escaped, so the inserted values are escaped along
  // with it.
  const name = fill(title('ORDEN DE TRABAJO'))
  return (
    `<table><tr><td style="width:25%">${isOn(read('mostrar_logo')) ? logo(branding, isPrinted) : ''}</td>` +
    `<td style="width:50%;text-align:center"><div class="doc-title" style="color:${colour}">${escaparHtml(name)}</div>` +
    `<div class="doc-company">${escaparHtml(branding.nombre_empresa || 'Mi Empresa')}</div></td>` +
    `<td style="width:25%;text-align:right">${orderNumber({ read, colour, datos })}</td></tr></table>` +
    `<div style="height:3px;margin-top:8px;background:linear-gradient(90deg,${colour},${colour}88,${colour}22)"></div>`
  )
}

function logo({ logo_path, _localPreview }: OtBranding, isPrinted: boolean): string {
  if (!logo_path) return isPrinted ? '' : '<div class="no-logo">LOGO</div>'
  // A local preview already carries a complete address; a stored logo is a path below `/storage/`.
  const address = _localPreview ? logo_path : `/storage/${logo_path}`
  return `<img src="${escaparHtml(address)}" alt="" style="max-height:50px;max-width:160px">`
}

/**
 * Two layouts. With a barcode, number and date stand below it and can be switched off one by one.
 * Without it the number is larger, and the date appears only together with the number.
 */
function orderNumber({ read, colour, datos }: Pick<Drawing, 'read' | 'colour' | 'datos'>): string {
  const hasNumber = isOn(read('mostrar_numero_ot'))
  const number = escaparHtml(datos.ot.numero)
  const date = isOn(read('mostrar_fecha'))
    ? `<div style="font-size:9px">${escaparHtml(datos.ot.fecha_generacion_corta)}</div>`
    : ''
  if (isOn(read('mostrar_barcode'))) {
    // Decoration that holds no number: bars of 2px and 1px in a pattern of 8px, which fits 20
    // times into the width of 160px.
    const stripes = `repeating-linear-gradient(90deg,${colour} 0 2px,transparent 2px 4px,${colour} 4px 5px,transparent 5px 8px)`
    const bars = datos.ot.codigo_barras
      ? `<img src="${escaparHtml(datos.ot.codigo_barras)}" alt="" style="width:160px;height:36px">`
      : `<div style="width:160px;height:36px;margin-left:auto;background:${stripes}"></div>`
    return `${bars}${hasNumber ? `<div style="font-size:11px;font-weight:600">${number}</div>` : ''}${date}`
  }
  return hasNumber ? `<div style="font-size:14px;font-weight:700;color:${colour}">${number}</div>${date}` : ''
}

function drawInfoGrid({ read, title, colour, datos }: Drawing): string {
  // A field without a label is headed by its variable's path, so it can still be told apart in the
  // designer.
  const cells = rowsOf<{ variable?: string; etiqueta?: string }>(read('campos')).map(
    ({ variable, etiqueta }) => labelled(etiqueta || variable, resolverVariable(variable, datos)),
  )
  const content = grid(cells, columnsOf(read('columnas'), 2), 'Agrega campos para mostrar información aquí')
  return section(colour, title('Información'), content)
}

type Column = { key?: string; label?: string; width?: string }

/**
 * Used when no columns are stored at all. The widths add up to 100%.
 */
const USUAL_COLUMNS: Column[] = [
  { key: 'movimiento', label: 'MOV', width: '10%' },
  { key: 'modelo', label: 'MODELO', width: '30%' },
  { key: 'serie', label: 'SERIE', width: '30%' },
  { key: 'estado', label: 'ESTADO', width: '15%' },
  { key: 'observacion', label: 'OBS.', width: '15%' },
]

function drawEquipment({ read, title, colour, primary, datos }: Drawing): string {
  const stored = read('columnas')
  // An empty stored list is a choice and leaves the table without columns; only a missing setting
  // brings the usual ones.
  const columns = stored === undefined ? USUAL_COLUMNS : rowsOf<Column>(stored)
  const head = columns.map(
    ({ key, label, width }) =>
      `<th style="background:${primary};width:${styleValue(width) ?? 'auto'}">${escaparHtml(label || key)}</th>`,
  )
  const rows = datos.equipos.map(equipment => {
    const cells = columns.map(({ key = '' }) => {
      // The key is typed by people, so only the row's own keys count. A missing or unknown key
      // gives an empty text, which is shown as a dash.
      const value = Object.hasOwn(equipment, key) ? equipment[key as keyof typeof equipment] : ''
      return `<td>${escaparHtml(value || '—')}</td>`
    })
    return `<tr>${cells.join('')}</tr>`
  })
  // `colspan` must be at least 1, also when there are no columns.
  const body = rows.join('') || `<tr><td colspan="${columns.length || 1}">Sin equipos</td></tr>`
  return (
    titleBar(colour, title('Equipos')) +
    `<table class="equip-table"><thead><tr>${head.join('')}</tr></thead><tbody>${body}</tbody></table>`
  )
}

/**
 * Shows all dynamic fields; the choice in `campos_seleccionados` is applied by the printed
 * variant. Values go through resolverVariable because a field may hold a list and not a text.
 */
function drawDynamicFields({ read, title, colour, datos }: Drawing): string {
  const cells = Object.entries(datos.campos_dinamicos).map(([name, { etiqueta }]) =>
    labelled(etiqueta, resolverVariable(`campos_dinamicos.${name}`, datos)),
  )
  const empty = 'Los campos dinámicos del ticket aparecerán aquí'
  return section(colour, title('Campos Adicionales'), grid(cells, columnsOf(read('columnas'), 2), empty))
}

/**
 * A Map has no inherited keys, so a stored key that isn't listed finds nothing and is shown as its
 * own label.
 */
const TECHNICIAN_LABELS = new Map([
  ['nombre', 'Nombre'],
  ['rut', 'RUT'],
  ['telefono', 'Teléfono'],
  ['email', 'Email'],
  ['empresa', 'Empresa'],
])

function drawTechnician({ read, title, colour, datos, isPrinted }: Drawing): string {
  const stored = read('campos')
  // A stored list decides both which facts appear and in what order, and an empty one shows none.
  // `empresa` has a label but has to be asked for.
  const keys = Array.isArray(stored) ? stored.map(String) : ['nombre', 'rut', 'telefono', 'email']
  const facts = keys.map(key => {
    const value = resolverVariable(`tecnico.${key}`, datos)
    return `<div style="margin-bottom:5px">${labelled(TECHNICIAN_LABELS.get(key) ?? key, value)}</div>`
  })
  const photo = isOn(read('mostrar_foto')) ? portrait(datos.tecnico.foto_url, isPrinted) : ''
  const card = `<div style="display:flex;gap:14px;align-items:flex-start">${photo}<div style="min-width:0">${facts.join('')}</div></div>`
  return section(colour, title('Técnico Asignado'), card)
}

/**
 * The preview shows a figure even if there is a photo. On paper an empty address comes back as it
 * is, so no broken picture is printed.
 */
function portrait(address: string, isPrinted: boolean): string {
  if (!isPrinted) return '<div class="no-photo">👤</div>'
  return address && `<img src="${escaparHtml(address)}" alt="" class="no-photo" style="object-fit:cover">`
}

const USUAL_ZONES = [{ label: 'Firma Técnico' }, { label: 'Firma Cliente' }]

/**
 * Draws boxes that stand for signatures and doesn't look at the data. The sizes default to 200 by
 * 80, the same as in the printed variant, so a zone takes the same room in both.
 */
function drawSignatures({ read, title, colour }: Drawing): string {
  const stored = read('zonas')
  const zones = stored === undefined ? USUAL_ZONES : rowsOf<{ label?: string }>(stored)
  const width = sizeValue(read('ancho_firma'), 200)
  const height = sizeValue(read('alto_firma'), 80)
  const boxes = zones.map(
    ({ label }) =>
      `<div class="signature"><div class="signature-box" style="width:${width}px;height:${height}px">✍ Firma</div>` +
      `<div class="signature-label">${escaparHtml(label)}</div><div class="signature-line" style="width:${width}px"></div></div>`,
  )
  const row = `<div style="display:flex;justify-content:center;gap:20px;padding:12px 0">${boxes.join('')}</div>`
  return section(colour, title('Firmas'), row)
}

const MOST_PLACEHOLDERS = 6

function drawPhotos({ read, title, colour }: Drawing): string {
  const columns = columnsOf(read('columnas_grid'), 3)
  const width = sizeValue(read('ancho_foto'), 180)
  const height = sizeValue(read('alto_foto'), 140)
  // Two rows of placeholders, but no more than six: two columns give 4, three give 6, and four
  // give 6 and not 8.
  const cells = Array.from(
    { length: Math.min(MOST_PLACEHOLDERS, columns * 2) },
    (_, index) =>
      `<div style="flex:0 0 calc(${(100 / columns).toFixed(1)}% - 8px);text-align:center">` +
      `<div class="photo" style="width:${width}px;height:${height}px">📷</div>` +
      `<div style="font-size:9px">Foto #${index + 1}</div></div>`,
  )
  const photos = `<div style="display:flex;flex-wrap:wrap;justify-content:center;gap:8px">${cells.join('')}</div>`
  return section(colour, title('Evidencias Fotográficas'), photos)
}

const ALIGNMENTS = ['left', 'center', 'right']

function drawText({ read, title, colour, fill }: Drawing): string {
  // The usual title is empty, so a text without a title of its own gets no bar, just a thin line
  // above it.
  const name = title('')
  // Without `?? ''` a missing content would be written out as the word undefined.
  const text = fill(String(read('contenido') ?? ''))
  const stored = String(read('alineacion'))
  // The value ends in a style, so only the listed words get there; a missing one arrives as the
  // text 'undefined' and becomes `left`.
  const align = ALIGNMENTS.includes(stored) ? stored : 'left'
  const size = sizeValue(read('tamano_fuente'), 10)
  // Trimming only decides whether there is something to show. The text itself is drawn untrimmed,
  // and `pre-wrap` keeps its spaces and line breaks.
  const content = text.trim()
    ? `<div style="text-align:${align};font-size:${size}px;line-height:1.6;white-space:pre-wrap">${escaparHtml(text)}</div>`
    : '<div class="hint">Escribe texto libre aquí. Usa {{variable}} para insertar datos.</div>'
  return name
    ? section(colour, name, content)
    : `<div class="module-body" style="border-top:1px solid #e5e7eb">${content}</div>`
}

const LINES = ['solid', 'dashed', 'dotted']

/**
 * Each setting has a fallback of its own, so a separator with no settings is a solid grey line of
 * 1px with 10px above and below.
 */
function drawSeparator({ read }: Drawing): string {
  const stored = String(read('estilo'))
  const line = LINES.includes(stored) ? stored : 'solid'
  const colour = styleValue(read('color')) ?? '#cccccc'
  return `<hr style="border:0;border-top:${sizeValue(read('grosor'), 1)}px ${line} ${colour};margin:${sizeValue(read('margen'), 10)}px 0">`
}
