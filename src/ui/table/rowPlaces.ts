type Key = string | number

/**
 * The React keys of a table's rows. A record that stays keeps its row, wherever it moves, with whatever is open in it.
 * Rows that nobody has touched change their words for those of new records: to build fifty rows for every page takes
 * twice as long. One that was touched goes with its record.
 */
export class RowPlaces {
  #places = new Map<Key, number>()
  #next = 0
  #touched = new Set<Key>()

  touch(row: Key): void {
    this.#touched.add(row)
  }

  of(rows: Key[]): number[] {
    const present = new Set(rows)
    const free = [...this.#places].filter(([row]) => !present.has(row) && !this.#touched.has(row))
    const left = free.map(([, place]) => place).reverse()
    const places = rows.map(row => this.#places.get(row) ?? left.pop() ?? this.#next++)
    this.#places = new Map(rows.map((row, index) => [row, places[index]!]))
    this.#touched = new Set([...this.#touched].filter(row => present.has(row)))
    return places
  }
}
