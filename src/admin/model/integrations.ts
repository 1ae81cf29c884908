/**
 * Holds the catalogue of outside services and the rules that judge their settings. Values are
 * looked up by service key in INTEGRATIONS, whose needs decide whether a service is complete and
 * whether it is ready to test; badgeState combines that with linked accounts and the last
 * connection status. Separate helpers count and group the entries of a page, and translate Google
 * permissions to and from the text that is stored. Everything is computed from the arguments and
 * constant tables, so no call depends on an earlier one.
 */
export type SettingValue = string | number | boolean | null | undefined

/** An outside service of the company, as the server sends it. Fields that begin with "_" are its state, not settings. */
export type IntegrationSetting = {
  nombre: string
  /**
   * Missing, null or empty puts the service under 'General' in agruparPorCategoria.
   */
  categoria_grupo?: string | null
  configuracion?: Record<string, SettingValue> | null
  /**
   * Outranks every other sign in badgeState, even a recorded connection error.
   */
  existente?: boolean
}

export type SettingsPermissions = { puede_gestionar_empresa?: boolean; puede_gestionar_globales?: boolean }
export type LinkedAccount = { connected?: boolean; email?: string | null }
/**
 * A provider may be absent, which isLinked treats as not linked.
 */
export type OauthInfo = Partial<Record<AccountProvider, LinkedAccount>>
export type AccountProvider = 'google' | 'microsoft'

/** What a page gets in place of a stored credential. */
export const MASK = '••••••••'

export type IntegrationField = {
  name: string
  label: string
  kind: 'text' | 'secret' | 'url' | 'switch' | 'number' | 'choice'
  placeholder?: string
  hint?: string
  /**
   * The values to pick from when kind is 'choice'.
   */
  options?: readonly { value: string; label: string }[]
  /** Asked for only while this holds. */
  when?: (values: Values) => boolean
  /** Has a control of its own on the page. */
  isOwn?: true
}
type Values = Record<string, SettingValue>

/**
 * The extras are spread last, so they can replace the default kind: secret relies on this to turn
 * a text field into a secret one.
 */
const text = (name: string, label: string, more: Partial<IntegrationField> = {}): IntegrationField => ({
  name,
  label,
  kind: 'text',
  ...more,
})
const secret = (name: string, label: string, more: Partial<IntegrationField> = {}) =>
  text(name, label, { kind: 'secret', ...more })
/**
 * For settings edited by a dedicated control, such as the switches of WhatsAppOficialConfig. The
 * name doubles as the label.
 */
const own = (name: string, kind: IntegrationField['kind'] = 'text') => text(name, name, { kind, isOwn: true })

/**
 * Any other auth_mode, including none yet, counts as access by API key.
 */
const isBasic = ({ auth_mode }: Values) => auth_mode === 'basic'
/**
 * Evaluated while INTEGRATIONS is being built, so client and meta must stay above it. Both OAuth
 * services use these same field objects; a change here affects the two.
 */
const client = [text('client_id', 'Client ID'), secret('client_secret', 'Client Secret')]
const meta = [
  secret('page_access_token', 'Token de acceso de la página'),
  text('app_id', 'ID de la aplicación'),
]

type Integration = {
  nombre: string
  grupo: string
  hint: string
  fields: readonly IntegrationField[]
  /** What makes it complete, and what lets its badge say so. Left out: any value does. */
  needs?: readonly string[] | ((values: Values) => boolean)
  /**
   * Leaving this out and setting it to undefined are different things. Left out, isReadyToTest
   * falls back to needs; present but undefined, it asks for any value at all. The explicit
   * undefined entries below are therefore not redundant.
   */
  badgeNeeds?: readonly string[] | ((values: Values) => boolean)
}

/** Every service that can be connected, in the order of the page. */
export const INTEGRATIONS = {
  google_maps: {
    nombre: 'Google Maps',
    grupo: 'APIs Externas',
    hint: 'Mapas, direcciones y rutas',
    fields: [secret('api_key', 'Clave de la API')],
    needs: ['api_key'],
  },
  recaptcha: {
    nombre: 'reCAPTCHA',
    grupo: 'APIs Externas',
    hint: 'Protege el inicio de sesión de robots',
    fields: [text('site_key', 'Clave del sitio'), secret('secret_key', 'Clave secreta')],
    needs: ['site_key', 'secret_key'],
  },
  textmebot: {
    nombre: 'TextMeBot',
    grupo: 'Comunicaciones',
    hint: 'WhatsApp por un teléfono de la empresa',
    fields: [secret('api_key', 'Clave de la API')],
    needs: ['api_key'],
  },
  whatsapp_oficial: {
    nombre: 'WhatsApp Oficial',
    grupo: 'Comunicaciones',
    hint: 'Números de WhatsApp Business y su almacenamiento',
    fields: [
      text('phone_number_id', 'ID del número'),
      secret('access_token', 'Token de acceso'),
      own('usar_servicios_mejorados', 'number'),
      own('guardar_media_drive', 'number'),
      own('drive_folder_id'),
      own('drive_folder_name'),
      own('auto_retry_webhooks', 'number'),
      own('webhook_retry_max_age', 'number'),
    ],
    needs: ['access_token', 'phone_number_id'],
    badgeNeeds: undefined,
  },
  facebook_messenger: {
    nombre: 'Facebook Messenger',
    grupo: 'Comunicaciones',
    hint: 'Mensajes de la página de Facebook',
    fields: [text('page_id', 'ID de la página'), ...meta],
    needs: ['page_id', 'page_access_token'],
    badgeNeeds: ['page_id', 'page_access_token', 'app_id'],
  },
  instagram_messenger: {
    nombre: 'Instagram Direct',
    grupo: 'Comunicaciones',
    hint: 'Mensajes de la cuenta de Instagram',
    fields: [text('instagram_account_id', 'ID de la cuenta de Instagram'), ...meta],
    needs: ['instagram_account_id', 'page_access_token'],
    badgeNeeds: ['instagram_account_id', 'page_access_token', 'app_id'],
  },
  omnis: {
    nombre: 'Central telefónica',
    grupo: 'Comunicaciones',
    hint: 'Servidor del centro de llamados',
    fields: [
      text('base_url', 'Dirección del servidor', { kind: 'url', placeholder: 'https://central.empresa.cl' }),
      text('auth_mode', 'Acceso', {
        kind: 'choice',
        options: [
          { value: 'api_key', label: 'Clave de API' },
          { value: 'basic', label: 'Usuario y contraseña' },
        ],
      }),
      text('username', 'Usuario', { when: isBasic }),
      secret('password', 'Contraseña', { when: isBasic }),
      secret('api_key', 'Clave de la API', { when: values => !isBasic(values) }),
    ],
    needs: ['base_url'],
    // The credentials required follow the access mode: with 'basic', a username and password;
    // otherwise the API key. A leftover api_key doesn't help in basic mode. hasAll is defined
    // further down, which works because this runs only when called, after the module has loaded.
    badgeNeeds: values =>
      hasAll(values, isBasic(values) ? ['base_url', 'username', 'password'] : ['base_url', 'api_key']),
  },
  google_oauth: {
    nombre: 'Cuenta de Google',
    grupo: 'Correo Electrónico',
    hint: 'Gmail, Drive y Docs',
    fields: [...client, own('scopes')],
  },
  microsoft_oauth: {
    nombre: 'Cuenta de Microsoft',
    grupo: 'Correo Electrónico',
    hint: 'Correo de Outlook y Microsoft 365',
    fields: client,
  },
  gemini_ai: {
    nombre: 'Gemini',
    grupo: 'Inteligencia Artificial',
    hint: 'Sugerencias y lectura de documentos',
    fields: [secret('api_key', 'Clave de la API')],
    needs: ['api_key'],
  },
  tovix_flujos: {
    nombre: 'Asistente Tovix',
    grupo: 'Inteligencia Artificial',
    hint: 'Ayuda a armar los flujos del bot',
    fields: [text('enabled', 'Asistente activo en los flujos', { kind: 'switch' })],
    // Active unless explicitly false, so a service with no stored settings already counts as
    // complete.
    needs: ({ enabled }) => enabled !== false,
  },
  qpl: {
    nombre: 'Pavrel',
    grupo: 'Integraciones',
    hint: 'Recibe los incidentes de la mesa de ayuda',
    fields: [
      text('base_url', 'Dirección del servicio', { kind: 'url', placeholder: 'https://' }),
      secret('api_key', 'Clave de la API'),
    ],
    // Always complete, yet its badge still waits for some value, because badgeNeeds is present and
    // undefined.
    needs: () => true,
    badgeNeeds: undefined,
  },
  apollo: {
    nombre: 'Apollo',
    grupo: 'CRM',
    hint: 'Búsqueda de personas y empresas',
    fields: [secret('api_key', 'Clave de la API')],
    needs: ['api_key'],
  },
  prometeo: {
    nombre: 'Prometeo',
    grupo: 'Contabilidad',
    hint: 'Cartolas bancarias en línea',
    fields: [secret('api_key', 'Clave de la API')],
    needs: ['api_key'],
  },
  facturacion_electronica_chile: {
    nombre: 'Facturación Chile (SII)',
    grupo: 'Facturación Electrónica',
    hint: 'Emisión de documentos tributarios en Chile',
    fields: [
      text('rut_empresa', 'RUT de la empresa', { placeholder: '76.543.210-K' }),
      secret('hash', 'Hash de acceso'),
    ],
    needs: ['hash', 'rut_empresa'],
  },
  facturacion_electronica_argentina: {
    nombre: 'Facturación Argentina (AFIP)',
    grupo: 'Facturación Electrónica',
    hint: 'Emisión de comprobantes en Argentina',
    fields: [
      text('cuit', 'CUIT', { placeholder: '30-12345678-9' }),
      secret('usertoken', 'User token'),
      secret('apikey', 'API key'),
      secret('apitoken', 'API token'),
    ],
    needs: ['usertoken', 'apikey', 'apitoken'],
    badgeNeeds: ['usertoken', 'apikey', 'apitoken', 'cuit'],
  },
} as const satisfies Record<string, Integration>

/**
 * The exact keys survive because the table is declared with as const satisfies; a plain type
 * annotation would widen them to string.
 */
export type IntegrationKey = keyof typeof INTEGRATIONS
/**
 * The own-property check keeps an inherited name such as 'toString' from being taken for a
 * service. Unknown keys give undefined, which callers then judge by whether any value is set.
 */
export const integrationOf = (key: string): Integration | undefined =>
  Object.hasOwn(INTEGRATIONS, key) ? INTEGRATIONS[key as IntegrationKey] : undefined

/**
 * Presence is truthiness: null, false, 0 and an empty string all count as missing. The MASK shown
 * for a stored credential is a non-empty string, so it counts as present.
 */
const hasAll = (values: Values, names: readonly string[]) => names.every(name => Boolean(values[name]))
/**
 * Names starting with an underscore are skipped, or a service with nothing but a recorded status
 * would look configured: { _connection_status: 'error' } gives false, { site_key: 'abc' } gives
 * true.
 */
const hasAnyValue = (values: Values) =>
  Object.entries(values).some(([name, value]) => !name.startsWith('_') && Boolean(value))

/**
 * Handles the three forms of needs: nothing, a list of names that must all be filled in, or a
 * function that decides for itself.
 */
function fulfils(needs: Integration['needs'], values: Values): boolean {
  if (!needs) return hasAnyValue(values)
  return typeof needs === 'function' ? needs(values) : hasAll(values, needs)
}

/** Everything that the service can't do without. */
export const configuracionCompleta = (key: string, values: Values) =>
  fulfils(integrationOf(key)?.needs, values)

/** The same as the badge sees it, which asks for more of some services. */
export function isReadyToTest(key: string, values: Values): boolean {
  const known = integrationOf(key)
  // Tests for the key with in, not for its value, to respect an explicit undefined. For
  // whatsapp_oficial with only drive_folder_id set, this returns true while configuracionCompleta
  // returns false.
  return fulfils(known && 'badgeNeeds' in known ? known.badgeNeeds : known?.needs, values)
}

/**
 * A connected flag without an email address isn't enough.
 */
export const isLinked = (account: LinkedAccount | undefined) => Boolean(account?.connected && account.email)
/**
 * Only these two services are linked through an account; for the rest, undefined sends badgeState
 * on to the connection status.
 */
export const providerOf = (key: string): AccountProvider | undefined =>
  key === 'google_oauth' ? 'google' : key === 'microsoft_oauth' ? 'microsoft' : undefined

/**
 * EstadoBadge has an entry for each of these, so a new state needs a label, tone and icon there
 * too.
 */
export type BadgeState =
  'existente' | 'vinculado' | 'por_vincular' | 'conectado' | 'error' | 'pendiente' | 'sin_configurar'

/** How a service stands, the first case that holds. */
export function badgeState(
  key: string,
  { existente }: Pick<IntegrationSetting, 'existente'>,
  values: Values,
  accounts: OauthInfo = {},
): BadgeState {
  if (existente) return 'existente'
  const provider = providerOf(key)
  // Account services return inside this block, so their _connection_status is never consulted. A
  // linked account wins even if the client fields are empty; without one, client_id alone still
  // gives sin_configurar, and both fields give por_vincular.
  if (provider) {
    if (isLinked(accounts[provider])) return 'vinculado'
    return hasAll(values, ['client_id', 'client_secret']) ? 'por_vincular' : 'sin_configurar'
  }
  // A recorded result comes before the check of the fields, so a service marked connected stays
  // conectado even where a needed field is missing.
  if (values._connection_status === 'connected') return 'conectado'
  if (values._connection_status === 'error') return 'error'
  return isReadyToTest(key, values) ? 'pendiente' : 'sin_configurar'
}

export type IntegrationEntry = readonly [key: string, setting: IntegrationSetting]

/**
 * Sorts each entry into exactly one of four counters, so together they add up to total. It uses a
 * simpler rule than badgeState: existente, linked accounts and needs play no part, and any value
 * without a recorded status makes an entry pending.
 */
export function contarEstados(entries: readonly IntegrationEntry[]) {
  const counts = { connected: 0, pending: 0, error: 0, unconfigured: 0, total: entries.length }
  for (const [, { configuracion }] of entries) {
    const values = configuracion ?? {}
    if (values._connection_status === 'connected') counts.connected++
    else if (values._connection_status === 'error') counts.error++
    else if (hasAnyValue(values)) counts.pending++
    else counts.unconfigured++
  }
  return counts
}

/**
 * Sets both the order of the groups and which ones exist. An entry whose categoria_grupo isn't
 * listed here lands in no group, so a new category has to be added to this list as well.
 */
const GROUPS = [
  'APIs Externas',
  'Comunicaciones',
  'Correo Electrónico',
  'Inteligencia Artificial',
  'Integraciones',
  'CRM',
  'Contabilidad',
  'Facturación Electrónica',
  'General',
]

/**
 * Entries keep their incoming order within a group, and groups left empty are dropped.
 */
export const agruparPorCategoria = (entries: readonly IntegrationEntry[]) =>
  GROUPS.map(nombre => ({
    nombre,
    entries: entries.filter(([, { categoria_grupo }]) => (categoria_grupo || 'General') === nombre),
  })).filter(({ entries }) => entries.length > 0)

export type GoogleScopes = {
  gmail_send: boolean
  gmail_read: boolean
  drive_file: boolean
  documents: boolean
}
const GOOGLE = 'https://www.googleapis.com/auth/'
/**
 * The first scope of each list is the one scopesIn looks for, so order matters: stored text with
 * gmail.compose but without gmail.send reads as gmail_send false.
 */
const SCOPES: Record<keyof GoogleScopes, string[]> = {
  gmail_send: ['gmail.send', 'gmail.compose'],
  gmail_read: ['gmail.readonly'],
  drive_file: ['drive.file', 'drive.readonly'],
  documents: ['documents'],
}
/**
 * Object.keys is typed as string[], hence the cast. The order of SCOPES carries over to the text
 * that scopesText writes.
 */
const SCOPE_NAMES = Object.keys(SCOPES) as (keyof GoogleScopes)[]

/** The choice as Google reads it. */
export const scopesText = (choice: GoogleScopes) =>
  [
    'openid',
    ...SCOPE_NAMES.flatMap(name => (choice[name] ? SCOPES[name].map(scope => GOOGLE + scope) : [])),
  ].join(',')

/**
 * The way back from scopesText. Choosing only gmail_send writes three parts, openid, gmail.send
 * and gmail.compose; reading them finds gmail.send and returns true for gmail_send and false for
 * the other three.
 */
export function scopesIn(text: SettingValue): GoogleScopes {
  // Null or undefined becomes empty text and so no permissions. Parts are compared whole and
  // untrimmed, which fits the bare commas that scopesText writes.
  const held = String(text ?? '').split(',')
  const has = (name: keyof GoogleScopes) => held.includes(GOOGLE + SCOPES[name][0])
  return Object.fromEntries(SCOPE_NAMES.map(name => [name, has(name)])) as GoogleScopes
}

export type DriveFolder = { id: string; name: string; createdTime?: string | null }
