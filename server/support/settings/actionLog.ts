/*
 * Shows staff the log of actions taken on tickets, and sends the desk's dashboard address on to
 * the ticket list. The log starts from the stored actions, drops kinds without a title, applies
 * the filters that were sent, and joins number and subject of the ticket onto the rows of the
 * current page.
 */
import { ACTION_KINDS, type ActionKind } from '@/support/model/actionLog'
import { shownMoment } from '../../core/days'
import { filtered, linked, sentFilters } from '../../core/lists'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { MAY } from '../permissions'
import { assignableAgents } from '../tickets/agents'
import { actions, tickets } from '../tickets/records'

/**
 * `Object.hasOwn` rather than `in`, so that inherited names such as "toString" don't pass for a
 * kind.
 */
const isKind = (kind: string): kind is ActionKind => Object.hasOwn(ACTION_KINDS, kind)

export default [
  // The desk has no page of figures of its own: its work is the list.
  get('soporte.admin.dashboard', { permission: MAY.seeTickets }, () =>
    redirect('soporte.admin.tickets.index'),
  ),

  get('soporte.admin.acciones-admin.index', { permission: MAY.seeActions }, () => {
    // Dropping unknown kinds first is what makes the cast at `accion_label` hold. The agent's id
    // is turned into a number because the filter compares strictly.
    const rows = filtered(
      actions.where(({ accion }) => isKind(accion)),
      {
        filters: ['accion', { usuario_id: (action, id) => action.usuario_id === Number(id) }],
        days: { created_at: ['fecha_desde', 'fecha_hasta'] },
        sort: '-created_at',
      },
    )
    const { data, ...place } = linked(rows, { size: 25 })
    return page('support/agent/reports/ActionLog', {
      acciones: {
        ...place,
        data: data.map(({ accion, ticket_id, created_at, ...action }) => {
          // If no ticket is found the action still gets its row, with null for number and subject.
          const ticket = tickets.find(ticket_id)
          return {
            ...action,
            accion,
            accion_label: ACTION_KINDS[accion as ActionKind],
            created_at: shownMoment(created_at),
            ticket_id,
            numero_ticket: ticket?.numero_ticket ?? null,
            ticket_asunto: ticket?.asunto ?? null,
          }
        }),
      },
      // Those who have left did what they did.
      agentes: assignableAgents(...new Set(actions.all().map(({ usuario_id }) => usuario_id))),
      tiposAccion: ACTION_KINDS,
      filters: sentFilters(),
    })
  }),
]
