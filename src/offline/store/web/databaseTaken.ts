/** Somebody opened the database after us: what we hold in memory is out of date and must not be stored. */
export class DatabaseTaken extends Error {
  override name = 'DatabaseTaken'
  constructor() {
    super('Otra pestaña usa la base de datos local')
  }
}

const TAKEN = ['DatabaseTaken', 'InvalidStateError', 'AbortError']

/**
 * By name, since errors from a worker arrive as copies. A closed connection means the same, and a write that was taken
 * back as it closed: an upgrade elsewhere, or a page that was left.
 */
export const isTaken = (error: unknown) => error instanceof Error && TAKEN.includes(error.name)
