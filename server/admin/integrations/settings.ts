/*
 * Shows, saves, clears and tests the settings of the outside services, one stored record for a key
 * of `INTEGRATIONS`. `fieldsOf` decides which fields a key has and refuses unknown keys;
 * validation, display and testing all build on it. Credentials are reduced on saving to a verdict,
 * `Kept`, and pages see `MASK` in their place. A test reads those verdicts and writes its result
 * into the same record, where it stays until a changed value wipes it. `linkedAccounts` and
 * `storedIntegration` give other modules a view of these records.
 */
import {
  INTEGRATIONS,
  type IntegrationField,
  type IntegrationKey,
  type IntegrationSetting,
  integrationOf,
  isReadyToTest,
  MASK,
  type SettingValue,
} from '@/admin/model/integrations'
import { isPlatformOwner } from '../../accounts/companies/records'
import { nowIso } from '../../core/clock'
import { changedMeanwhile } from '../../core/headers/edits'
import { forbidden, invalid, notFound } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { flag, max, number, optional, type Rule, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { integrations, type StoredIntegration } from '../records'
import { isSuperAdmin } from '../superAdmin'

/** A credential with this ending is accepted by no service: for trying what a refusal looks like. */
const WRONG = '-mal'
/**
 * All that is kept of a credential: whether a test will accept or refuse it. The typed text is not
 * stored, so it can be neither shown nor compared later.
 */
type Kept = 'buena' | 'mala'

export const storedIntegration = (clave: string): StoredIntegration | undefined =>
  integrations.first({ clave })

/**
 * Throws for an unknown key, so the routes call it before they read or write a record under a key
 * taken from the address.
 */
function fieldsOf(key: string): readonly IntegrationField[] {
  const known = integrationOf(key)
  if (!known) throw notFound()
  return known.fields
}

/** As pages get it: no credential leaves the server. */
function shownValues(key: string): Record<string, SettingValue> {
  // A key that was never saved has no record; the empty object lets it pass with no values and no
  // test result.
  const { valores = {}, estado, mensaje, probada_at } = storedIntegration(key) ?? {}
  const values: Record<string, SettingValue> = {}
  for (const { name, kind } of fieldsOf(key)) {
    // A kept secret becomes the mask, while an empty one stays empty, so the form can tell the two
    // apart. Values that were never set are left out.
    if (valores[name] !== undefined) values[name] = kind === 'secret' ? valores[name] && MASK : valores[name]
  }
  // `estado` is null after a save that changed something, and then no trace of the former test is
  // shown.
  if (estado)
    Object.assign(values, {
      _connection_status: estado,
      _connection_message: mensaje,
      _connection_tested_at: probada_at,
    })
  return values
}

function shown(key: IntegrationKey): IntegrationSetting {
  const { nombre, grupo } = INTEGRATIONS[key]
  // A Maps key from the environment makes the service count as existing even without a record.
  const isGiven = key === 'google_maps' && Boolean(process.env.GOOGLE_MAPS_API_KEY)
  return {
    nombre,
    categoria_grupo: grupo,
    configuracion: shownValues(key),
    existente: isGiven || storedIntegration(key)?.existente === true,
  }
}

export const linkedAccounts = () => {
  // An account is linked as soon as its record has a `cuenta`; a missing record and a null
  // `cuenta` both mean that it is not.
  const account = (key: string) => {
    const email = storedIntegration(key)?.cuenta ?? null
    return { connected: email !== null, email }
  }
  return { google: account('google_oauth'), microsoft: account('microsoft_oauth') }
}

const rightsOf = (user: StaffUser) => {
  const held = permissionsOf(user)
  return {
    puede_gestionar_empresa: held.includes(MAY.configureCompany),
    puede_gestionar_globales: held.includes(MAY.configureAll) && isPlatformOwner(),
  }
}

function demandRight(user: StaffUser) {
  // One of the two rights is enough. Holding `MAY.configureAll` alone helps only where
  // `isPlatformOwner()` is true, a condition that the routes' own `permission` cannot express.
  if (!Object.values(rightsOf(user)).some(Boolean)) throw forbidden()
}

/**
 * The record may not exist yet, for example when a service is tested before its first save.
 * `changes` come last, so they win over the empty `valores`.
 */
export const save = (clave: string, changes: Partial<StoredIntegration>) => {
  const known = storedIntegration(clave)
  return known
    ? integrations.update(known.id, changes)
    : integrations.create({ clave, valores: {}, ...changes })
}

function ruleOf({ kind, name }: IntegrationField): Rule<unknown>[] {
  if (kind === 'switch') return [optional, flag]
  if (kind === 'number') return [optional, name === 'webhook_retry_max_age' ? age : number]
  return [optional, max(kind === 'secret' ? 4000 : 500), ...(kind === 'url' ? [webAddress] : [])]
}
/**
 * A `check` answers false for a good value and the complaint itself for a bad one.
 */
const webAddress: Rule = {
  check: value =>
    !/^https?:\/\/\S+$/.test(String(value)) && 'Escribe una dirección que comience con https://',
}
const age: Rule<number> = {
  ...number,
  // Both ends are allowed: 1 and 120 pass, 0 and 121 get the complaint.
  check: value => (Number(value) < 1 || Number(value) > 120) && 'La edad va de 1 a 120 minutos.',
}

const writing = (path: string) => ({
  path: `/admin/configuraciones/${path}`,
  permission: [MAY.configureCompany, MAY.configureAll],
})

export default [
  get('admin.configuraciones.index', { permission: MAY.seeSettings }, ({ user }) =>
    page('admin/integrations/ConfiguracionesIndex', {
      configuraciones: Object.fromEntries(
        (Object.keys(INTEGRATIONS) as IntegrationKey[]).map(key => [key, shown(key)]),
      ),
      permisos: rightsOf(user),
      isGlobal: isPlatformOwner(),
      oauthInfo: linkedAccounts(),
      esSuperAdmin: isSuperAdmin(user),
    }).confidential(),
  ),

  put('admin.configuraciones.update', writing('{categoria}'), ({ user, params }) => {
    demandRight(user)
    const key = params.categoria!
    const fields = fieldsOf(key)
    const held = storedIntegration(key)
    const before = held?.valores ?? {}
    const sent = validate(Object.fromEntries(fields.map(field => [field.name, ruleOf(field)])), {
      labels: Object.fromEntries(fields.map(({ name, label }) => [name, label])),
      record: held ?? { id: 0 },
      shown: shownValues(key),
    }) as Record<string, SettingValue>

    // They lie one level deeper in the record than in the form. A key that nobody typed anew is no change.
    const typed = Object.entries(sent).filter(([, value]) => value !== MASK)
    // On the first save there is no record that somebody else could have changed, so the
    // comparison is skipped.
    const news = held ? changedMeanwhile(held, { valores: Object.fromEntries(typed) }) : {}
    // Complaints may be named after the place in the record. The prefix goes, so that `valores.x`
    // is reported at the form's field `x`.
    const complaints = Object.entries(news).map(([field, text]) => [field.replace(/^valores\./, ''), text])
    if (complaints.length) throw invalid(Object.fromEntries(complaints))

    // Starting from the old values keeps those of fields that the form did not send.
    const valores = { ...before }
    let isChanged = false
    for (const { name, kind, label } of fields) {
      if (!(name in sent)) continue
      const value = sent[name]
      if (kind !== 'secret') {
        // Undefined, null and an empty text count as the same here. Otherwise saving an untouched
        // empty field would throw away the last test result.
        isChanged ||= (before[name] ?? '') !== (value ?? '')
        valores[name] = value
        continue
      }
      // The mask came back, so the earlier verdict stays in `valores` and nothing counts as
      // changed.
      if (value === MASK) continue
      const text = String(value ?? '')
      if (text.includes('•')) throw invalid({ [name]: `Escribe el valor completo de ${label}.` })
      // `abc-mal` is kept as 'mala', `abc` as 'buena', and an emptied field as undefined, which
      // removes the credential.
      valores[name] = text ? ((text.endsWith(WRONG) ? 'mala' : 'buena') satisfies Kept) : undefined
      // Any secret that was typed counts as a change, even if its verdict is the same as before,
      // because there is no old text to compare it with.
      isChanged = true
    }
    // What was found out about the old values says nothing about the new ones.
    save(key, { valores, ...(isChanged && { estado: null, mensaje: null, probada_at: null }) })
    return back().with({ success: 'Configuración guardada.' })
  }),

  del('admin.configuraciones.clear', writing('{categoria}'), ({ user, params }) => {
    demandRight(user)
    const key = params.categoria!
    // Called for its refusal of unknown keys; the fields are not needed.
    fieldsOf(key)
    const held = storedIntegration(key)
    if (held) integrations.remove(held.id)
    return back().with({ success: 'Configuración eliminada.' })
  }),

  post(
    'admin.configuraciones.test',
    { path: '/admin/configuraciones/{categoria}/probar', permission: MAY.seeSettings },
    ({ params }) => {
      const key = params.categoria!
      const fields = fieldsOf(key)
      const held = storedIntegration(key)
      const valores = held?.valores ?? {}
      // A single refused secret settles the result, before anyone asks whether the other fields
      // are complete.
      const isWrong = fields.some(({ name, kind }) => kind === 'secret' && valores[name] === 'mala')
      const message = isWrong
        ? 'El servicio rechazó las credenciales.'
        : isReadyToTest(key, valores)
          ? 'Conexión exitosa'
          : 'Faltan datos para conectar con el servicio.'
      // Success is read from the text, so this must stay the same, letter for letter, as the
      // message above.
      const success = message === 'Conexión exitosa'
      save(key, { estado: success ? 'connected' : 'error', mensaje: message, probada_at: nowIso() })
      return { success, message }
    },
  ),
]
