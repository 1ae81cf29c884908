import { AsyncLocalStorage } from 'node:async_hooks'
import { type Db, inFile } from './data/database'

/** Whoever holds data keeps what a transaction writes apart from them, until all of it is stored. */
export type Keeper<Writes> = {
  nothing(): Writes
  /** An inner transaction's writes join those of the one around it. */
  join(around: Writes, inner: Writes): void
  /** The last thing within the transaction: it may still write. */
  end?(writes: Writes): void
  store?(writes: Writes, db: Db): void
  /** Takes over what the file has now. */
  settle?(writes: Writes): void
  /** Once everybody has taken over. */
  tell?(writes: Writes): void
  /** None of it came to be. */
  drop?(writes: Writes): void
}

class Transaction {
  private isOpen = true
  private readonly written = new Map<Keeper<unknown>, unknown>()

  constructor(private readonly outer: Transaction | undefined) {}

  /** Work that nobody waited for may outlive the transaction in which it began. */
  get going(): Transaction | undefined {
    return this.isOpen ? this : this.outer?.going
  }

  get around(): Transaction | undefined {
    return this.outer?.going
  }

  known<Writes>(keeper: Keeper<Writes>): Writes | undefined {
    return this.written.get(keeper as Keeper<unknown>) as Writes | undefined
  }

  writes<Writes>(keeper: Keeper<Writes>): Writes {
    if (!this.written.has(keeper as Keeper<unknown>))
      this.written.set(keeper as Keeper<unknown>, keeper.nothing())
    return this.known(keeper)!
  }

  finish() {
    const { around } = this
    if (around) {
      this.isOpen = false
      for (const [keeper, writes] of this.written) keeper.join(around.writes(keeper), writes)
      return
    }
    running.run(this, () => this.each((keeper, writes) => keeper.end?.(writes)))
    if ([...this.written.keys()].some(keeper => keeper.store))
      inFile(db => this.each((keeper, writes) => keeper.store?.(writes, db)))
    this.isOpen = false
    this.each((keeper, writes) => keeper.settle?.(writes))
    this.each((keeper, writes) => keeper.tell?.(writes))
    this.written.clear()
  }

  cancel() {
    this.isOpen = false
    this.each((keeper, writes) => keeper.drop?.(writes))
    this.written.clear()
  }

  private each(work: (keeper: Keeper<unknown>, writes: unknown) => void) {
    for (const [keeper, writes] of this.written) work(keeper, writes)
  }
}

const running = new AsyncLocalStorage<Transaction | undefined>()

/** The transaction in which this code runs, the innermost of several. */
export const currentTransaction = () => running.getStore()?.going

/**
 * Stores as one what `work` writes, once it's through; if it throws, none of it stays. Others see nothing of it
 * before. Each request is one already.
 */
export function transaction<Result>(work: () => Result): Result {
  const own = new Transaction(currentTransaction())
  const done = <Value>(value: Value): Value => {
    own.finish()
    return value
  }
  const failed = (error: unknown): never => {
    own.cancel()
    throw error
  }
  try {
    const result = running.run(own, work)
    return result instanceof Promise ? (result.then(done).catch(failed) as Result) : done(result)
  } catch (error) {
    return failed(error)
  }
}

/** What `work` writes stays whatever becomes of the request, such as a note of a refused sign-in. */
export const inAnyCase = <Result>(work: () => Result): Result =>
  running.run(undefined, () => transaction(work))

type Work = () => void
type Works = Keeper<Work[]>

const works = (keeper: Partial<Works>): Works => ({
  nothing: () => [],
  join: (around, inner) => void around.push(...inner),
  ...keeper,
})

const afterwards = works({ tell: all => all.forEach(soundly) })
const undoing = works({ drop: all => all.forEach(soundly) })
const statements: Keeper<((db: Db) => void)[]> = {
  nothing: () => [],
  join: (around, inner) => void around.push(...inner),
  store: (all, db) => {
    for (const write of all) write(db)
  },
}

/** For what can't be taken back, such as news to others: waits until the present transaction is stored. */
export function onceStored(work: Work) {
  const transaction = currentTransaction()
  if (transaction) transaction.writes(afterwards).push(work)
  else work()
}

/** Clears away what a transaction left outside of the records, such as files, if it comes to nothing. */
export const ifUndone = (work: Work) => void currentTransaction()?.writes(undoing).push(work)

/** Writes to the file with the records of the present transaction. */
export function storedWith(write: (db: Db) => void) {
  const transaction = currentTransaction()
  if (transaction) transaction.writes(statements).push(write)
  else inFile(write)
}

/** What is stored stays so, whoever else fails. */
function soundly(work: Work) {
  try {
    work()
  } catch (error) {
    console.error(error)
  }
}
