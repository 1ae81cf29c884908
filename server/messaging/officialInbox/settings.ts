/*
 * Shows the inbox settings page and saves which chat buttons are visible. Both routes work on the
 * first record of one collection, which shownButtons also exports for other modules to read.
 */
import { collection } from '../../core/records'
import { back, page } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { record, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { moduleIsOn } from './assignment/assignmentRules'

/** Which buttons the company's agents find beside the message field. */
const visibleButtons = collection<{ id: number; botones: Record<string, boolean> }>('inbox_botones')
/**
 * Null means that nothing has been saved yet, which differs from a saved record with every button
 * off.
 */
export const shownButtons = () => visibleButtons.all()[0]?.botones ?? null

export default [
  get('whatsapp.chat-oficial.configuracion', { permission: MAY.configure }, () =>
    page('messaging/officialInbox/settings/ChatOficialConfiguracion', {
      moduleConfig: { crm_enabled: moduleIsOn('crm'), qpl_enabled: moduleIsOn('qpl') },
      url_admin_panel: urlOf('admin.configuraciones.index'),
      puedeConfigurarBotones: true,
      botonesVisiblesConfig: shownButtons(),
    }),
  ),

  post('whatsapp.chat-oficial.configuracion.botones.store', { permission: MAY.configure }, () => {
    // The first record is looked up before saving, so later saves update it and only the first one
    // creates it.
    const known = visibleButtons.all()[0]
    const { botones: sent } = validate({ botones: [required, record] }, { record: known })
    // Only a literal false hides a button: { a: false, b: 0, c: null } is stored as a false, b
    // true and c true.
    const botones = Object.fromEntries(Object.entries(sent).map(([key, value]) => [key, value !== false]))
    if (known) visibleButtons.update(known.id, { botones })
    else visibleButtons.create({ botones })
    return back().with({ success: 'Botones del chat guardados' })
  }),
]
