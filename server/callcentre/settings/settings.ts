/*
 * Shows, saves and tests the connection to the call centre. Saving updates the held connection or
 * creates the first one. The API key comes in but doesn't go back to the page, since shown puts
 * has_api_key in its place. The list also hands reach the telephone servers of the connections
 * that are active and have wss enabled.
 */
import { shownMoment } from '../../core/days'
import { reach } from '../../core/pages/policy'
import { page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { flag, integer, matches, max, min, type Rule, required, validate } from '../../core/validation'
import { connection, demandConnection, telephoneServer } from '../centre/connection'
import { REALM } from '../exchange/digest'
import { MAY } from '../permissions'
import { connections } from '../records'

const permission = MAY.configure

/** The key travels to that address with every question. */
const secureAddress: Rule = {
  // A check answers false for a good value and the message for a bad one. The order matters:
  // hasPlainHost is asked only about text that already parses as a URL.
  check: value =>
    !(/^https:\/\//i.test(String(value)) && URL.canParse(String(value)) && hasPlainHost(String(value))) &&
    'Escribe una dirección que empiece con https://',
}

/**
 * Only whether telephoneServer finds a server counts here, not which one.
 */
const hasPlainHost = (xcally_url: string) => telephoneServer({ xcally_url, wss_port: 1 }) !== undefined

export default [
  reach(() =>
    connections.everywhere
      .where({ activo: true, wss_enabled: true })
      .flatMap(held => telephoneServer(held) ?? []),
  ),

  get('admin.central.config.index', { permission }, () => {
    const held = connection()
    return page('callcentre/settings/CentralSettingsPage', { config: held ? shown(held) : null })
  }),

  post('admin.central.config.update', { path: '/admin/central/config', permission }, () => {
    const held = connection()
    // Takes the key out of the other values, because leaving it blank has a meaning of its own
    // when saving.
    const { api_key, ...values } = validate(
      {
        xcally_url: [required, max(255), secureAddress],
        api_key: [max(255)],
        wss_port: [required, integer, min(1), max(65_535)],
        wss_enabled: [required, flag],
        api_version: [max(20), matches(/^[\w.-]+$/)],
        activo: [required, flag],
      },
      {
        record: held,
        shown: held && shown(held),
        labels: { xcally_url: 'URL', api_key: 'API Key', wss_port: 'puerto' },
      },
    )
    const changes = { ...values, api_version: values.api_version ?? 'v2' }
    // A blank key keeps the stored one. The page never had it to send back, so writing the blank
    // would wipe the key whenever another field is saved. A first connection without a key stores
    // null.
    if (held) connections.update(held.id, api_key ? { ...changes, api_key } : changes)
    else connections.create({ ...changes, api_key: api_key ?? null, ultimo_sync: null })
    return redirect('admin.central.config.index')
  }),

  // Nothing leaves this machine: there is one call centre that answers, and any other address has none.
  post('admin.central.config.test', { permission }, () => {
    const { xcally_url, api_key, api_version } = demandConnection()
    // Compares the host name alone, so the port and the path of the address make no difference to
    // the test.
    if (new URL(xcally_url).hostname !== REALM)
      return { success: false, error: 'No responde ningún servidor xCALLY en esa dirección.' }
    if (!api_key) return { success: false, error: 'Falta la API Key.' }
    const version = { api: api_version, motion: '3.42' }
    return { success: true, message: 'Conexión exitosa con xCALLY MOTION.', data: { version } }
  }),
]

type Held = NonNullable<ReturnType<typeof connection>>

const shown = ({ xcally_url, api_key, wss_port, wss_enabled, api_version, activo, ultimo_sync }: Held) => ({
  ...{ xcally_url, wss_port, wss_enabled, api_version, activo },
  has_api_key: Boolean(api_key),
  ultimo_sync: ultimo_sync && shownMoment(ultimo_sync),
})
