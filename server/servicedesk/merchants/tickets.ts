/*
 * Opens tickets straight from the merchants, for one or for many at once, and returns to the page
 * that asked. Both ways share the opening rules and end in openIncident. The single route accepts
 * a typed number; the bulk route generates its numbers and sorts the chosen merchants first into
 * free, busy and no longer existing.
 */
import { merchantTitle } from '@/servicedesk/model/merchant'
import { chosenOf } from '../../core/chosen'
import { refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { integer, list, required, validate } from '../../core/validation'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import {
  freeNumbers,
  numberFor,
  numberRules,
  openIncident,
  openingLabels,
  openingRules,
} from './openIncident'
import { merchants } from './records'

/** The dialogs word the outcome themselves: `success` only says that there is one. */
export default [
  post(
    'qpl.comercios.crear-ticket',
    { path: '/qpl/comercios/{comercio}/crear-ticket', permission: MAY.createIncidents },
    ({ params, user }) => {
      // Looked up by id here, whereas the merchant's page uses the code.
      const merchant = merchants.findOrFail(params.comercio)
      const opening = validate({ ...numberRules(), ...openingRules }, { labels: openingLabels })
      const { incidente } = openIncident(
        merchant,
        { ...opening, incidente: numberFor(opening.incidente) },
        user,
      )
      return back().with({ success: true, message: `Ticket ${incidente} creado exitosamente` })
    },
  ),

  post('qpl.comercios.crear-tickets-masivos', { permission: MAY.createIncidents }, ({ user }) => {
    const { comercios_ids, ...opening } = validate(
      { comercios_ids: [required, list], 'comercios_ids.*': [required, integer], ...openingRules },
      { labels: { ...openingLabels, comercios_ids: 'comercios' } },
    )
    // Collected before any ticket is created, so the check is one lookup per merchant instead of a
    // search through the incidents.
    const isBusy = new Set(
      incidents.where(({ estado }) => estado !== 'cerrado').map(({ codigo_comercio }) => codigo_comercio),
    )
    const { ready: free, sin_cambios } = chosenOf(merchants, comercios_ids, {
      name: merchantTitle,
      // A text is the reason to leave the merchant out; false lets it through.
      hindrance: ({ codigo_comercio }) => isBusy.has(codigo_comercio) && 'Ya tiene un ticket abierto.',
    })
    // sin_cambios mixes busy merchants with those that are gone. Splitting them lets the answer
    // count the first as omitidos and the rest as fallidos.
    const skipped = sin_cambios.filter(({ eliminado }) => !eliminado)
    if (!free.length) {
      throw refused(
        skipped.length
          ? 'Todos los comercios elegidos tienen ya un ticket abierto.'
          : 'Los comercios elegidos ya no existen.',
      )
    }

    // One generator serves the whole batch: it looks for the highest number once and then counts
    // on, so after TK-7 come TK-8 and TK-9. It must not be restarted for each merchant, as that
    // would search all incidents again.
    const numbers = freeNumbers()
    const created = free.map(merchant =>
      openIncident(merchant, { ...opening, incidente: numbers.next().value }, user),
    )
    return back().with({
      success: true,
      message:
        created.length === 1
          ? '1 ticket creado exitosamente'
          : `${created.length} tickets creados exitosamente`,
      incidentes: created.map(({ id, incidente }) => ({ id, incidente })),
      omitidos: skipped.length,
      comercios_omitidos: skipped.map(({ nombre }) => nombre),
      fallidos: sin_cambios.length - skipped.length,
      sin_cambios,
    })
  }),
]
