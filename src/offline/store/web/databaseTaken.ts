/** Somebody opened the database after us: what we hold in memory is out of date and must not be stored. */
export class DatabaseTaken extends Error {
  override name = 'DatabaseTaken'
  constructor() {
    super('Otra pestaña usa la base de datos local')
  }
}

/** By name, since errors from a worker arrive as copies. A closed connection means the same: an upgrade elsewhere. */
export const isTaken = (error: unknown) =>
  error instanceof Error && (error.name === 'DatabaseTaken' || error.name === 'InvalidStateError')
