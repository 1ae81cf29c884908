/*
 * Shows and saves the one record of settings for ticket numbers and the sender of mails. Saving
 * validates the form, fills in what was left out, and then updates the record or creates it on the
 * first save.
 */
import { back, page } from '../../core/replies'
import { get, put } from '../../core/routes'
import { email, flag, integer, matches, max, min, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { numbering, numberingSettings } from '../tickets/records'

export default [
  get('soporte.admin.configuracion.index', { permission: MAY.configure }, () =>
    page('support/agent/settings/Configuracion', { config: numbering() }),
  ),
  put(
    'soporte.admin.configuracion.update',
    { permission: MAY.configure, path: '/soporte/admin/configuracion' },
    () => {
      // Undefined until the settings have been saved for the first time.
      const known = numberingSettings.all()[0]
      // The prefix pattern also accepts no characters at all; the fallback below takes care of
      // that. Padding may be 0 to 10, and numbers start at 1 or higher.
      const sent = validate(
        {
          ticket_prefijo: [optional, max(10), matches(/^[A-Za-z0-9]*$/)],
          ticket_separador: [optional, max(5)],
          ticket_incluir_anio: [flag],
          ticket_padding: [required, integer, min(0), max(10)],
          ticket_numero_inicio: [required, integer, min(1)],
          email_remitente: [optional, email],
          nombre_remitente: [optional, max(100)],
        },
        {
          record: known,
          labels: {
            ticket_prefijo: 'prefijo',
            ticket_padding: 'dígitos del número',
            ticket_numero_inicio: 'número inicial',
          },
        },
      )
      // The prefix uses `||`, so one that was emptied becomes "ST" as well. The others use `??`,
      // which replaces only a missing value and keeps an emptied separator or a `false` as sent.
      const values = {
        ...sent,
        ticket_prefijo: sent.ticket_prefijo || 'ST',
        ticket_separador: sent.ticket_separador ?? '',
        ticket_incluir_anio: sent.ticket_incluir_anio ?? false,
        email_remitente: sent.email_remitente ?? '',
        nombre_remitente: sent.nombre_remitente ?? '',
      }
      // Updating by id keeps it at one record, which the lookup of the first entry relies on.
      if (known) numberingSettings.update(known.id, values)
      else numberingSettings.create(values)
      return back().with({ success: 'Configuración guardada.' })
    },
  ),
]
