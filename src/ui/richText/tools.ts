/*
 * Names every tool of the editor and holds what it takes to show one: an icon and a name for a
 * button, or a name and options for a select. `Tool` joins the marks and acts of a surface with
 * tools that no surface knows, such as `date` or `preview`. The tables are typed by that union, so
 * a new tool won't compile until it has its button or select. `isSelect` tells which of the two
 * tables to look in; `|` is in neither and must be caught before.
 */
import {
  AlignCenter,
  AlignJustify,
  AlignLeft,
  AlignRight,
  Anchor,
  Bold,
  CalendarDays,
  CodeXml,
  Columns3,
  Eye,
  Film,
  Heading2,
  Heading3,
  Highlighter,
  ImagePlus,
  IndentDecrease,
  IndentIncrease,
  Italic,
  Link,
  List,
  ListOrdered,
  type LucideIcon,
  Maximize,
  Minus,
  Omega,
  Palette,
  Redo2,
  RemoveFormatting,
  Rows3,
  Search,
  SquareDashed,
  Strikethrough,
  Table,
  Trash2,
  Underline,
  Undo2,
} from 'lucide-react'
import type { Act, Choice, Mark } from '@/ui/richText/surface'

/** What opens a row for an address, a word or a sign below the tools. */
export type Question = 'link' | 'anchor' | 'picture' | 'video' | 'symbol' | 'search' | 'color' | 'ground'
export type View = 'source' | 'fullScreen' | 'preview' | 'blocks'
/**
 * Colours are choices of a surface too, but they open a row as a `Question`, so they have a button
 * and no options here.
 */
export type Select = Exclude<Choice, 'color' | 'ground'>

/** `|` parts groups. */
export type Tool = Mark | Act | Question | View | Select | 'date' | '|'
export type ToolMenu = { label: string; tools: Tool[] }

/**
 * Each of these has an entry in `BUTTONS`; none is a select.
 */
export const USUAL: Tool[] = [
  'title',
  'subtitle',
  'bold',
  'italic',
  'bullets',
  'numbers',
  'link',
  'picture',
  'table',
  'undo',
  'redo',
]

/**
 * The first of each pair is in the form that `Surface.set` takes, such as `h2`, `16px` or
 * `lower-alpha`; the second is what people read. An empty value goes back to the default, which
 * `textSurface` does by unsetting the font or size. `block` needs none, since `p` is its plain
 * state and is what both surfaces report outside a heading.
 */
export const SELECTS: Record<Select, { name: string; options: [value: string, label: string][] }> = {
  block: {
    name: 'Estilo',
    options: [
      ['p', 'Párrafo'],
      ['h1', 'Título 1'],
      ['h2', 'Título 2'],
      ['h3', 'Título 3'],
      ['h4', 'Título 4'],
    ],
  },
  font: {
    name: 'Letra',
    options: [
      ['', 'Letra'],
      ['arial, helvetica, sans-serif', 'Arial'],
      ['georgia, palatino', 'Georgia'],
      ['times new roman, times', 'Times New Roman'],
      ['verdana, geneva', 'Verdana'],
      ['courier new, courier', 'Courier New'],
      ['helvetica', 'Helvetica'],
    ],
  },
  size: {
    name: 'Tamaño',
    options: [
      ['', 'Tamaño'],
      ...[10, 12, 14, 16, 18, 20, 24, 30, 36].map((px): [string, string] => [`${px}px`, `${px} px`]),
    ],
  },
  // Only within a list.
  listStyle: {
    name: 'Estilo de lista',
    options: [
      ['', 'Normal'],
      ['disc', '● Puntos'],
      ['circle', '○ Círculos'],
      ['square', '■ Cuadrados'],
      ['decimal', '1, 2, 3'],
      ['lower-alpha', 'a, b, c'],
      ['upper-alpha', 'A, B, C'],
      ['lower-roman', 'i, ii, iii'],
      ['upper-roman', 'I, II, III'],
    ],
  },
}
/**
 * `hasOwn` looks only at the table's own keys: `size` is a select, while `bold` and `|` are not.
 */
export const isSelect = (tool: Tool): tool is Select => Object.hasOwn(SELECTS, tool)

/**
 * The names differ from those of the `block` select: `title` makes an `h2`, which is "Título 2"
 * there, and `subtitle` an `h3`.
 */
export const BUTTONS: Record<Exclude<Tool, Select | '|'>, [icon: LucideIcon, name: string]> = {
  title: [Heading2, 'Título'],
  subtitle: [Heading3, 'Subtítulo'],
  bold: [Bold, 'Negrita'],
  italic: [Italic, 'Cursiva'],
  underline: [Underline, 'Subrayado'],
  strike: [Strikethrough, 'Tachado'],
  color: [Palette, 'Color del texto'],
  ground: [Highlighter, 'Color de fondo'],
  left: [AlignLeft, 'Alinear a la izquierda'],
  center: [AlignCenter, 'Centrar'],
  right: [AlignRight, 'Alinear a la derecha'],
  justify: [AlignJustify, 'Justificar'],
  bullets: [List, 'Lista'],
  numbers: [ListOrdered, 'Lista numerada'],
  outdent: [IndentDecrease, 'Reducir sangría'],
  indent: [IndentIncrease, 'Aumentar sangría'],
  clear: [RemoveFormatting, 'Quitar formato'],
  link: [Link, 'Enlace'],
  anchor: [Anchor, 'Ancla'],
  picture: [ImagePlus, 'Imagen'],
  video: [Film, 'Video'],
  table: [Table, 'Tabla'],
  row: [Rows3, 'Agregar fila'],
  column: [Columns3, 'Agregar columna'],
  noTable: [Trash2, 'Quitar tabla'],
  rule: [Minus, 'Línea'],
  symbol: [Omega, 'Carácter especial'],
  date: [CalendarDays, 'Fecha y hora'],
  search: [Search, 'Buscar y reemplazar'],
  source: [CodeXml, 'Código HTML'],
  fullScreen: [Maximize, 'Pantalla completa'],
  preview: [Eye, 'Vista previa'],
  blocks: [SquareDashed, 'Mostrar bloques'],
  undo: [Undo2, 'Deshacer'],
  redo: [Redo2, 'Rehacer'],
}

/**
 * Spreading splits by code point, one entry for each sign. A sign made of several code points,
 * such as a letter with a separate accent, would fall apart into entries of its own.
 */
export const SYMBOLS = [...'“”«»‘’–—…•·¿¡ªº°§©®™€£¥¢½¼¾±×÷≠≈≤≥∞µ√←→↑↓✓✗★☆♥☎✉ÀÂÃÄÇÈÊËÎÏÔÕÖÛÜßàâãäçèêëîïôõöûü']
/**
 * Six digits in lower case, the same form that `hex` in the layout's surface gives: `rgb(220, 38,
 * 38)` is read back as `#dc2626`.
 */
export const COLORS = [
  '#0f172a',
  '#475569',
  '#94a3b8',
  '#ffffff',
  '#dc2626',
  '#ea580c',
  '#ca8a04',
  '#16a34a',
  '#0891b2',
  '#2563eb',
  '#7c3aed',
  '#db2777',
]
