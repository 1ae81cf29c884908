/*
 * Serves the agents' ticket list and what surrounds it: the export, the import with its template,
 * the form for a new ticket and the search for its customer. List and export run the same filters
 * over the same tickets, one cut into pages, the other whole. Import and form both end in
 * `createTicket` and a history entry, but check their input in different ways: the form by
 * validation rules, the import by `draftOf`, line by line.
 */
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { ticketStates } from '@/support/model/ticket'
import { localTime } from '../../core/days'
import { filtered, type ListOptions, paginated, sentFilters } from '../../core/lists'
import { readRows } from '../../core/readRows'
import type { Saved } from '../../core/records'
import { invalid } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { personName, users } from '../../core/staff'
import { transaction } from '../../core/transaction'
import {
  file,
  idOf,
  image,
  integer,
  list,
  max,
  oneOf,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { type SheetColumn, workbook } from '../../core/workbooks'
import { MAY } from '../permissions'
import { customers } from '../portal/customers'
import { assignableAgents } from './agents'
import { tellAgent } from './notices'
import {
  categories,
  changeTicket,
  createTicket,
  customerOf,
  freeNumbers,
  openTicket,
  shownCustomer,
  type Ticket,
  tickets,
} from './records'
import { badgesOf } from './shown'
import { checkedFiles } from './ticketPage'

const agentOf = ({ agente_asignado_id }: Ticket) => personName(agente_asignado_id)
/**
 * Null without a customer. For a deleted account it works on what the ticket remembers, so old
 * tickets can still be found by name, address or company.
 */
const customerText = (ticket: Ticket) => {
  const customer = customerOf(ticket)
  return customer && `${fullName(customer)} ${customer.email} ${customer.crm_empresa?.nombre_empresa ?? ''}`
}

/**
 * Shared by list and export, so the sheet holds what the agent filtered. The agent's id arrives as
 * text, hence `Number`: "95" would never equal 95.
 */
const LIST: ListOptions<Saved<Ticket>> = {
  search: ['numero_ticket', 'asunto', 'descripcion', customerText],
  filters: [
    'estado',
    'prioridad',
    'categoria_id',
    { agente_id: (ticket, id) => ticket.agente_asignado_id === Number(id) },
  ],
  sort: '-created_at',
}

/**
 * Runs for the tickets of the current page only, as each one costs several lookups.
 */
const row = (ticket: Saved<Ticket>) => ({
  id: ticket.id,
  numero_ticket: ticket.numero_ticket,
  asunto: ticket.asunto,
  estado: ticket.estado,
  prioridad: ticket.prioridad,
  ...badgesOf(ticket),
  categoria: categories.find(ticket.categoria_id) ?? null,
  usuario_cliente: customerOf(ticket),
  agente: agentOf(ticket),
  created_at: ticket.created_at,
  updated_at: ticket.updated_at,
})

/**
 * Empty text stands in for a missing customer, company, category, agent or rating. The creation
 * time is local and cut after the minutes, with a space in place of the T.
 */
const COLUMNS: SheetColumn<Saved<Ticket>>[] = [
  { title: 'Número', value: ticket => ticket.numero_ticket },
  { title: 'Asunto', value: ticket => ticket.asunto },
  { title: 'Cliente', value: ticket => fullName(customerOf(ticket) ?? { nombre: '' }) },
  { title: 'Empresa', value: ticket => customerOf(ticket)?.crm_empresa?.nombre_empresa ?? '' },
  { title: 'Estado', value: ticket => badgesOf(ticket).estado_badge.label },
  { title: 'Prioridad', value: ticket => badgesOf(ticket).prioridad_badge.label },
  { title: 'Categoría', value: ticket => categories.find(ticket.categoria_id)?.nombre ?? '' },
  { title: 'Agente', value: ticket => agentOf(ticket) ?? '' },
  { title: 'Creado', value: ticket => localTime(ticket.created_at).slice(0, 16).replace('T', ' ') },
  { title: 'Calificación', value: ticket => ticket.calificacion ?? '' },
]

/**
 * Order of the template's columns, and source of the row type: a name added here makes the
 * compiler ask for its titles and its example.
 */
const TEMPLATE = ['asunto', 'descripcion', 'prioridad', 'categoria', 'email_cliente'] as const
type ImportedRow = Record<(typeof TEMPLATE)[number], string>
/** As people call the columns in files of their own. */
const TITLES: Record<keyof ImportedRow, string[]> = {
  asunto: ['asunto', 'título'],
  descripcion: ['descripción', 'detalle'],
  prioridad: ['prioridad'],
  categoria: ['categoría'],
  email_cliente: [
    'email_cliente',
    'correo cliente',
    'correo del cliente',
    'email del cliente',
    'correo',
    'email',
  ],
}
const EXAMPLE: ImportedRow = {
  asunto: 'No imprime boletas',
  descripcion: 'La impresora de la caja 2 no responde desde ayer.',
  prioridad: 'media',
  categoria: 'Equipos',
  email_cliente: 'cliente@empresa.cl',
}

/** A file with more wrong lines than these has one mistake that repeats itself. */
const TOLD = 100

/** A category that still takes tickets. */
const inUse: Rule<number> = {
  // Gives the id, or undefined for a category that is unknown or switched off.
  read: sent => categories.first({ id: Number(sent), activo: true })?.id,
}

/**
 * Ignores case and outer spaces, not accents: " equipos " matches "Equipos", but "Facturacion"
 * doesn't match "Facturación".
 */
const same = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

/** What a line of the file says, or what is wrong with it. */
function draftOf({ asunto, descripcion, categoria, email_cliente, ...row }: ImportedRow) {
  // A string is a complaint, an object a draft; the caller tells them apart by that. The first
  // fault ends the check, so each line is reported once at most.
  if (!asunto) return 'falta el asunto'
  if (asunto.length > 255) return 'el asunto tiene más de 255 caracteres'
  if (!descripcion) return 'falta la descripción'
  // An empty priority counts as `media`. Both the stored value and the label are accepted.
  const wanted = row.prioridad || 'media'
  const prioridad = priorities.options.find(
    ({ value, label }) => same(value, wanted) || same(label, wanted),
  )?.value
  if (!prioridad) return `la prioridad "${wanted}" no existe`
  // An empty cell finds nothing and passes as no category; only a name that was written and not
  // found is refused. The customer's address below works the same way, so an imported ticket may
  // have no customer, while the form demands one.
  const category = categories.first(({ nombre }) => same(nombre, categoria))
  if (categoria && !category) return `la categoría "${categoria}" no existe`
  if (category && !category.activo) return `la categoría "${category.nombre}" está desactivada`
  const customer = customers.first(({ email }) => same(email, email_cliente))
  if (email_cliente && !customer) return `no hay un cliente con el correo ${email_cliente}`
  return {
    asunto,
    descripcion,
    prioridad,
    categoria_id: category?.id ?? null,
    usuario_cliente_id: customer?.id ?? null,
  }
}

/** Whoever has tickets can be looked for, even if the account takes no more. */
function agentChoices() {
  // An agent who left but still has a ticket is listed with `activo` false; one who may take
  // tickets has true. Unassigned tickets put a null among the holders, which matches no user.
  const able = new Set(assignableAgents().map(({ id }) => id))
  const holders = new Set(tickets.all().map(({ agente_asignado_id }) => agente_asignado_id))
  return assignableAgents(...holders).map(agent => ({ ...agent, activo: able.has(agent.id) }))
}

/**
 * Reading routes ask for `MAY.seeTickets`, the two that write for `MAY.editTickets`.
 */
export default [
  get('soporte.admin.tickets.index', { permission: MAY.seeTickets }, () => {
    const { data, ...place } = paginated(filtered(tickets.all(), LIST), { size: 25 })
    return page('support/agent/tickets/TicketList', {
      tickets: { ...place, data: data.map(row) },
      filters: sentFilters(),
      categorias: categories.all().map(({ id, nombre, activo }) => ({ id, nombre, activo })),
      agentes: agentChoices(),
    })
  }),

  get('soporte.admin.tickets.exportar', { permission: MAY.seeTickets }, () =>
    workbook('tickets', COLUMNS, filtered(tickets.all(), LIST)),
  ),

  get(
    'soporte.admin.tickets.importar.plantilla',
    { permission: MAY.seeTickets, path: '/soporte/admin/tickets/importar/plantilla' },
    () =>
      workbook(
        'plantilla_tickets',
        TEMPLATE.map(title => ({ title, value: (row: ImportedRow) => row[title] })),
        [EXAMPLE],
      ),
  ),

  // All lines or none: whoever mends the file sends it whole again.
  post('soporte.admin.tickets.importar', { permission: MAY.editTickets }, async ({ user }) => {
    const { archivo } = validate({ archivo: [required, file] })
    const rows = await readRows(archivo, TITLES, { needs: [], most: 20_000 })
    if (!rows.length) throw invalid({ archivo: 'El archivo no tiene filas.' })
    // Each line is checked before anything is written, and keeps its number for the message.
    const read = rows.map(({ line, fields }) => ({ line, draft: draftOf(fields) }))
    const wrong = read.flatMap(({ line, draft }) =>
      typeof draft === 'string' ? [`Línea ${line}: ${draft}`] : [],
    )
    if (wrong.length) {
      // With 130 wrong lines, 100 are listed and "… y 30 más" follows; with exactly 100 nothing is
      // added.
      const more = wrong.length > TOLD ? [`… y ${wrong.length - TOLD} más`] : []
      const lines = [
        'No se importó nada. Corrige estas líneas y envía el archivo otra vez:',
        ...wrong.slice(0, TOLD),
      ]
      throw invalid({ general: [...lines, ...more].join('\n') })
    }
    // Taken once for the whole file: `createTicket` without a number would go through all tickets
    // again for each line. The function counts on by itself, so two lines never get the same
    // number.
    const nextNumber = freeNumbers()
    transaction(() => {
      for (const { draft } of read) {
        // Only narrows the type: had a line been wrong, the request would have ended above.
        if (typeof draft === 'string') continue
        const ticket = createTicket(draft, nextNumber())
        // Empty changes: the call is there for the history entry, which `createTicket` doesn't
        // write.
        changeTicket(
          user,
          ticket,
          {},
          { accion: 'creado', descripcion: `${fullName(user)} importó el ticket` },
        )
      }
    })
    // The count of rows is the count of tickets, since one bad line stops them all.
    return back().with({ success: `${counted(rows.length, 'ticket importado', 'tickets importados')}.` })
  }),

  post('soporte.admin.tickets.store', { permission: MAY.editTickets }, async ({ user }) => {
    const { archivos, agente_asignado_id, ...draft } = validate(
      {
        usuario_cliente_id: [required, integer, idOf(customers)],
        asunto: [required, max(255)],
        descripcion: [required, max(10_000)],
        categoria_id: [optional, inUse],
        prioridad: [required, oneOf(...priorities.values)],
        agente_asignado_id: [optional, idOf(users)],
        archivos: [optional, list],
        'archivos.*': [image],
      },
      { labels: { usuario_cliente_id: 'cliente', descripcion: 'descripción' } },
    )
    // The rule above only asks that the user exists; this one asks for an active account with the
    // right to edit tickets.
    if (agente_asignado_id && !assignableAgents().some(({ id }) => id === agente_asignado_id))
      throw invalid({ agente_asignado_id: 'Ese agente no puede recibir tickets.' })
    // The files are checked while the arguments are built, so a refused file leaves no ticket
    // behind. With an agent the ticket starts as `abierto`, without one in the first of the listed
    // states.
    const ticket = await openTicket(user, {
      ...draft,
      agente_asignado_id: agente_asignado_id ?? null,
      estado: agente_asignado_id ? 'abierto' : ticketStates.options[0]!.value,
      archivos: checkedFiles((archivos ?? []) as File[]),
    })
    // Whoever takes the ticket herself gets no notice. Without an agent the call still happens,
    // and `tellAgent` returns at once.
    if (agente_asignado_id !== user.id)
      tellAgent(agente_asignado_id, ticket, `${fullName(user)} te asignó un ticket`)
    return redirect('soporte.admin.tickets.show', { ticket: ticket.id }).with({
      success: `Ticket #${ticket.numero_ticket} creado.`,
    })
  }),

  /** For the dialog of a new ticket: there may be thousands of customers. */
  get(
    'soporte.admin.clientes.buscar',
    { permission: MAY.seeTickets, path: '/soporte/admin/clientes/buscar' },
    () =>
      filtered(customers.where({ activo: true }), {
        search: ['nombre', 'apellido', 'email', one => shownCustomer(one).crm_empresa?.nombre_empresa],
        sort: 'nombre',
      })
        .slice(0, 30)
        .map(shownCustomer),
  ),
]
