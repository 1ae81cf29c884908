/**
 * Picks the label and colour of the badge on an invoice, a quote or a proposal. Each exported
 * function first settles whether being overdue outweighs the state, then has lookUp find the state
 * in the table of its own kind of document. The tables are kept apart because the words differ in
 * gender, as in enviado and enviada.
 */
type StateBadge = { label: string; color: string }

const GREY = '#6b7280'
const OVERDUE: StateBadge = { label: 'Vencida', color: '#ef4444' }

const INVOICES: Record<string, StateBadge> = {
  pagado: { label: 'Pagado', color: '#22c55e' },
  pendiente: { label: 'Pendiente', color: '#f59e0b' },
  parcial: { label: 'Parcial', color: '#3b82f6' },
  vencido: { label: 'Vencido', color: '#ef4444' },
}
const QUOTES: Record<string, StateBadge> = {
  borrador: { label: 'Borrador', color: GREY },
  enviado: { label: 'Enviado', color: '#3b82f6' },
  aceptado: { label: 'Aceptado', color: '#22c55e' },
  rechazado: { label: 'Rechazado', color: '#ef4444' },
}
const PROPOSALS: Record<string, StateBadge> = {
  borrador: { label: 'Borrador', color: GREY },
  enviada: { label: 'Enviada', color: '#3b82f6' },
  revisada: { label: 'Revisada', color: '#8b5cf6' },
  aceptada: { label: 'Aceptada', color: '#22c55e' },
  rechazada: { label: 'Rechazada', color: '#ef4444' },
}

/**
 * Asks for an own key, since a plain index would also find what every object inherits, such as
 * constructor. A state missing from the table shows its raw text in grey instead of failing.
 */
const lookUp = (states: Record<string, StateBadge>, state: string): StateBadge =>
  Object.hasOwn(states, state) ? states[state]! : { label: state, color: GREY }

type Dated<State> = State & { vencida: boolean }

/** Paid is paid, however late. */
export const invoiceBadge = ({ estado_cobro, vencida }: Dated<{ estado_cobro: string }>) =>
  lookUp(INVOICES, vencida && estado_cobro !== 'pagado' ? 'vencido' : estado_cobro)

/** An offer that has expired says so, whatever became of it. */
export const quoteBadge = ({ estado, vencida }: Dated<{ estado: string }>) =>
  vencida ? OVERDUE : lookUp(QUOTES, estado)
/**
 * The flag wins over the state: aceptada with vencida true reads Vencida, and with vencida false
 * it reads Aceptada.
 */
export const proposalBadge = ({ estado, vencida }: Dated<{ estado: string }>) =>
  vencida ? OVERDUE : lookUp(PROPOSALS, estado)
