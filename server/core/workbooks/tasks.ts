/** Dates as `2025-03-07`, moments of the day as `2025-03-07T14:30:00`, as the sheet shows them. */
export type Cell = string | number | boolean | null

/** Some of the rows below the heading, each with its line in the file. */
type Rows = { line: number; cells: Cell[] }[]
/** The heading as it's written in the file, or its columns' letters, and the rows. */
export type Sheet = { columns: string[]; rows: Rows }
export type Bounds = {
  most: number
  /** There is no heading: rows begin at this line, and columns are known by their letters. */
  fromLine?: number
}

export type NewSheet = {
  name: string
  columns: { title: string; width?: number; format?: string }[]
  cells: Cell[][]
  /** False for several tables below each other: nobody could filter them together. */
  isOneTable?: boolean
}

export type Task = ({ read: ArrayBuffer } & Bounds) | { write: NewSheet[] }
/** Rows come in many parts: taking over all of them at once would hold up the server. */
export type Part = { columns: string[] } | { rows: Rows } | { file: Uint8Array<ArrayBuffer> }
export type End = { ended: true; failure?: string }
