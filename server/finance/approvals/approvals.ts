import type { Decision, FlujoAprobacion } from '@/finance/model/approvals'
import { roundMoney } from '@/finance/model/money'
import { product } from '@/lib/amounts'
import { fullName } from '@/lib/people'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { permissionsOf, personName, roles, type StaffUser, staffWith, users } from '../../core/staff'
import { notify } from '../../shell/notify'
import { homeCurrency } from '../rates'
import { approvalFlows, decisions } from '../records'

/** What has to be approved: an expense or an invoice, with its worth in pesos. */
type Subject = {
  id: number
  pesos: number
  estado: string
}

export const isUndecided = (estado: string) => ['pendiente', 'en_aprobacion'].includes(estado)

/**
 * In whole pesos: half a one would lie between a level up to 500.000 and one from 500.001, where neither decides. What
 * nobody can tell the worth of passes by no level that ends at some amount.
 */
export const worth = (amount: number, rate: number | undefined) =>
  rate ? roundMoney(product(amount, rate), homeCurrency()) : Number.POSITIVE_INFINITY

/** "Gasto aprobado", "Factura rechazada" */
type Title = readonly [name: string, ending: 'o' | 'a']
type Decided = { creador_id?: number | null; estado: string }
type News = { mensaje: string; url: string }

/** Whoever asked for it goes on from here, or puts it right. Nobody is told of their own decision. */
export function tellAuthor(user: StaffUser, [name, ending]: Title, decided: Decided, news: News): void {
  const { creador_id, estado } = decided
  if (!creador_id || creador_id === user.id || isUndecided(estado)) return
  const isApproved = estado === 'aprobado'
  notify({
    ...news,
    tipo: isApproved ? 'aprobacion' : 'rechazo',
    titulo: `${name} ${isApproved ? 'aprobad' : 'rechazad'}${ending}`,
    usuario_id: creador_id,
  })
}

type Options = {
  modulo: 'gastos' | 'facturaciones'
  /** Whoever holds it decides where no level says who does. */
  manager: string
  /** What the bells of the next level say: "Un gasto espera tu aprobación". */
  awaiting: string
  subject: Title
  /** The levels that say who may mark a document as paid or collected. */
  marking: 'marcar_pago' | 'marcar_cobro'
}

/** The active levels whose bounds hold the amount, in their order. */
function levelsOf(modulo: Options['modulo'], stage: string, pesos: number): Saved<FlujoAprobacion>[] {
  return approvalFlows
    .where(
      flow =>
        flow.activo &&
        flow.modulo === modulo &&
        flow.tipo_etapa === stage &&
        pesos >= (flow.monto_minimo || 0) &&
        pesos <= (flow.monto_maximo || Number.POSITIVE_INFINITY),
    )
    .sort((a, b) => a.orden - b.orden || a.id - b.id)
}

/** Whom a level names, as far as they can still sign in. */
export function peopleOf({ user_id, rol_id }: FlujoAprobacion): StaffUser[] {
  const role = user_id ? undefined : roles.find(rol_id)
  return users.where(
    user =>
      user.estado_usuario === 'Activo' &&
      (user_id ? user.id === user_id : role !== undefined && user.roles.includes(role.name)),
  )
}

/** For the history: what of a document its approvers saw otherwise. Undefined while they would still approve the same. */
export function changedSince(changes: Record<string, boolean>): string | undefined {
  const names = Object.keys(changes).filter(name => changes[name])
  return names.length > 0 ? `Cambió: ${names.join(', ')}` : undefined
}

type Sold = Partial<Record<(typeof WHAT_IS_SOLD)[number], unknown>>
const WHAT_IS_SOLD = [
  'descripcion',
  'unidad_medida',
  'cantidad',
  'precio_unitario',
  'descuento_porcentaje',
  'descuento_monto',
] as const

/** Whether two documents charge for the same. */
export function isSameSale(one: readonly Sold[], other: readonly Sold[]): boolean {
  const written = (lines: readonly Sold[]) =>
    JSON.stringify(lines.map(line => WHAT_IS_SOLD.map(name => String(line[name] || ''))))
  return written(one) === written(other)
}

/** The rules by which documents of one kind are approved, rejected and marked as paid. */
export function approvalsOf({ modulo, manager, marking, awaiting, subject }: Options) {
  const manages = (user: StaffUser) => permissionsOf(user).includes(manager)

  /** Where a level's people have left, whoever manages these documents decides, as where there is no level. */
  const actsOn = (level: FlujoAprobacion, user: StaffUser): boolean => {
    const people = peopleOf(level)
    return people.length > 0 ? people.some(({ id }) => id === user.id) : manages(user)
  }

  /** What was decided since the document was last put before everybody again. */
  const inForce = (id: number, known?: Saved<Decision>[]): Saved<Decision>[] => {
    const all = known ?? decisions.where({ modulo, registro_id: id })
    return all.slice(all.findLastIndex(({ accion }) => accion === 'reabierto') + 1)
  }

  const nextLevel = ({ id, pesos }: Subject, known?: Saved<Decision>[]) => {
    const done = new Set(
      inForce(id, known).flatMap(({ accion, flujo_id }) => (accion === 'aprobado' ? flujo_id : [])),
    )
    return levelsOf(modulo, 'aprobacion', pesos).find(level => !done.has(level.id))
  }

  const mayDecide = (user: StaffUser, subject: Subject, known?: Saved<Decision>[]): boolean => {
    if (!isUndecided(subject.estado)) return false
    const level = nextLevel(subject, known)
    return level ? actsOn(level, user) : manages(user)
  }

  /** No level above or beside has a say in an amount of so many pesos. */
  const decidesAlone = (user: StaffUser, pesos: number): boolean => {
    const levels = levelsOf(modulo, 'aprobacion', pesos)
    return levels.length > 0 ? levels.every(level => actsOn(level, user)) : manages(user)
  }

  const requireDecider = (user: StaffUser, subject: Subject) => {
    if (!isUndecided(subject.estado))
      throw refused('Ya no está pendiente de aprobación: alguien decidió antes.')
    if (!mayDecide(user, subject)) throw refused('Este nivel de aprobación le corresponde a otra persona.')
  }

  const note = (
    user: StaffUser,
    id: number,
    accion: Decision['accion'],
    comentario?: string | null,
    flujo_id?: number | null,
  ) => decisions.create({ modulo, registro_id: id, accion, comentario, flujo_id, user_id: user.id })

  return {
    mayDecide,
    /** The same of many documents, for lists: what was decided about them is read once. */
    waitingFor(user: StaffUser): (subject: Subject) => boolean {
      const known = new Map<number, Saved<Decision>[]>()
      for (const decision of decisions.where({ modulo })) {
        const others = known.get(decision.registro_id)
        if (others) others.push(decision)
        else known.set(decision.registro_id, [decision])
      }
      return subject => mayDecide(user, subject, known.get(subject.id) ?? [])
    },
    decidesAlone,
    /** Whose turn it is, for those who wait. */
    turnOf(subject: Subject): string | null {
      if (!isUndecided(subject.estado)) return null
      const level = nextLevel(subject)
      const people = level ? peopleOf(level) : []
      const names = (people.length > 0 ? people : staffWith(manager)).map(fullName)
      const few = names.length > 3 ? [...names.slice(0, 2), `${names.length - 2} más`] : names
      return few.join(', ') || null
    },
    /** Gives the state that follows: approved after the last level. */
    approve(user: StaffUser, subject: Subject, comment?: string | null): 'en_aprobacion' | 'aprobado' {
      requireDecider(user, subject)
      note(user, subject.id, 'aprobado', comment, nextLevel(subject)?.id)
      return nextLevel(subject) ? 'en_aprobacion' : 'aprobado'
    },
    reject(user: StaffUser, subject: Subject, reason: string): 'rechazado' {
      requireDecider(user, subject)
      note(user, subject.id, 'rechazado', reason, nextLevel(subject)?.id)
      return 'rechazado'
    },
    /** Tells the people of the next level. Whoever manages all of them has the list. */
    tellNext(user: StaffUser, subject: Subject, { mensaje, url }: { mensaje: string; url: string }): void {
      const level = nextLevel(subject)
      if (!level) return
      for (const { id } of peopleOf(level))
        if (id !== user.id) notify({ tipo: 'info', titulo: awaiting, mensaje, url, usuario_id: id })
    },
    /** Whoever manages all of them has the list, and hears only of what has to be put right. */
    tellAuthor(user: StaffUser, decided: Decided, news: News): void {
      const author = users.find(decided.creador_id)
      if (author && (decided.estado !== 'aprobado' || !manages(author)))
        tellAuthor(user, subject, decided, news)
    },
    /** Who may say that the money has moved. */
    mayMark(user: StaffUser, { pesos }: Pick<Subject, 'pesos'>): boolean {
      const levels = levelsOf(modulo, marking, pesos)
      return levels.length > 0 ? levels.some(level => actsOn(level, user)) : manages(user)
    },
    hasActed: (user: StaffUser, id: number): boolean =>
      decisions.first({ modulo, registro_id: id, user_id: user.id }) !== undefined,
    note,
    /** For a document that was changed after somebody had decided about it. */
    reopen: (user: StaffUser, id: number, what = 'El documento cambió') =>
      void note(user, id, 'reabierto', what),
    /** Who decided what and why, the newest first. */
    history: (id: number) =>
      decisions
        .where({ modulo, registro_id: id })
        .reverse()
        .map(({ id, accion, comentario, flujo_id, user_id, created_at }) => ({
          id,
          accion,
          comentario,
          nivel: approvalFlows.find(flujo_id)?.nombre ?? null,
          usuario: personName(user_id),
          created_at,
        })),
  }
}
