export type Row = { id: number; [field: string]: unknown }

type EntryField = {
  name: string
  label: string
  kind?: 'text' | 'color'
  placeholder?: string
  /** For colours: the choices. */
  swatches?: readonly string[]
}

/** One catalogue: its words, its addresses, and the fields of an entry. */
export type Catalogue = {
  /** "Etiquetas" */
  title: string
  /** "Nueva etiqueta" */
  addText: string
  /** "Todavía no hay etiquetas." */
  emptyText: string
  /** The first one names the entry. */
  fields: [EntryField, ...EntryField[]]
  /** Answers with the entries, or with `{ data: [...] }`. */
  list: string
  /** What is missing here can't be done: some lists may only grow. */
  store?: string
  update?: (id: number) => string
  destroy?: (id: number) => string
  /** What goes with an entry: "Se quitará de 12 clientes." */
  deletionText?: (row: Row) => string | undefined
}

export const nameOf = ({ fields: [name] }: Catalogue, row: Row): string => String(row[name.name] ?? '')
