import { now, whenClockMoves } from './clock'
import { asTenant, currentTenant } from './context'
import { untilClosed } from './data/database'
import { dayIn, momentOf, today } from './days'
import { collection } from './records'
import { companies, isActive } from './staff'
import { transaction } from './transaction'

type Job = { id: number; tipo: string; empresa: number | null; en: string; datos: object }
type Work = (data: never) => unknown

/** What waits for its time. It's kept with the records, so that a restart forgets nothing. */
const jobs = collection<Job>('por_hacer', { shared: true })
const works = new Map<string, Work>()
const times = new Map<string, string>()

type DueWork<Data> = {
  /** Gives the number by which it can be taken back. */
  at(moment: string, data: Data): number
  cancel(id: number | null | undefined): void
}

/**
 * Work that is done at its time in the name of the company that planned it, such as a message for tomorrow. What takes
 * longer gives its promise: it begins anew if the server ends before.
 */
export function due<Data extends object>(name: string, work: (data: Data) => unknown): DueWork<Data> {
  works.set(name, work)
  return {
    at: (moment, datos) => jobs.create({ tipo: name, empresa: currentTenant(), en: moment, datos }).id,
    cancel: id => {
      if (jobs.find(id)) jobs.remove(id!)
    },
  }
}

/**
 * Work of every day at a time of the company's clock, for each company. Days without a server are done once. Where it
 * fails, it takes back what it wrote there and goes on with the next company.
 */
export function daily(name: string, time: string, work: () => void) {
  times.set(name, time)
  works.set(name, () => {
    for (const { id } of companies.all().filter(({ id }) => isActive(id))) {
      try {
        asTenant(id, () => transaction(work))
      } catch (error) {
        console.error(`"${name}" failed for company ${id}:`, error)
      }
    }
  })
}

function planDays() {
  for (const [tipo, time] of times) {
    if (jobs.first({ tipo })) continue
    const [first, second] = [today(), dayIn(1)].map(day => momentOf(day, time)) as [string, string]
    jobs.create({ tipo, empresa: null, en: Date.parse(first) > now() ? first : second, datos: {} })
  }
}

/** The work of days begins with its next time. Tests go on after one, with a company that was filled before it. */
export function planAnew() {
  for (const { id } of jobs.where(({ tipo }) => times.has(tipo))) jobs.remove(id)
  planDays()
}

/** Does what is due by now, in the order of its times. What a full disk can't take stays for later. */
export function doDueWork() {
  try {
    doAll()
  } catch (error) {
    console.error(error)
  }
}

function doAll() {
  planDays()
  const isDue = ({ id, en, tipo, empresa }: Job) =>
    Date.parse(en) <= now() && works.has(tipo) && !underWay.has(id) && !rests(empresa)
  const waiting = jobs.where(isDue).sort((a, b) => Date.parse(a.en) - Date.parse(b.en))
  for (const job of waiting) {
    // One that was done may have taken back another.
    if (jobs.find(job.id)) doOne(job)
  }
  planDays()
}

/** What a deactivated company has planned waits until it is active again: conversations would sleep for ever. */
const rests = (company: number | null) =>
  company !== null && companies.find(company) !== undefined && !isActive(company)

/** Others see what takes longer as waiting until it is done. */
const underWay = new Set<number>()

function doOne({ id, tipo, empresa, datos }: Job) {
  const work = works.get(tipo) as (data: object) => unknown
  const giveUp = (error: unknown) => {
    console.error(`"${tipo}" failed and is not tried again:`, error)
    jobs.remove(id)
  }
  try {
    const done = transaction(() => {
      jobs.remove(id)
      // Nobody hears from a company that was deleted.
      if (empresa !== null && !companies.find(empresa)) return
      return empresa === null ? work(datos) : asTenant(empresa, () => work(datos))
    })
    if (!(done instanceof Promise)) return
    const isOpen = untilClosed()
    underWay.add(id)
    done
      .catch(error => isOpen() && giveUp(error))
      .catch(console.error)
      .finally(() => underWay.delete(id))
  } catch (error) {
    giveUp(error)
  }
}

const EVERY = 1000

/** Looks at the clock from now on; ends with the function that it gives. */
export function keepTime(): () => void {
  doDueWork()
  isRunning = true
  const timer = setInterval(doDueWork, EVERY).unref()
  return () => {
    isRunning = false
    clearInterval(timer)
  }
}

let isRunning = false
whenClockMoves(() => {
  if (isRunning) doDueWork()
})
