/** What the server sends with every page, whichever screen it names. */
export type FlashMessages = {
  success?: unknown
  error?: unknown
  warning?: unknown
  info?: unknown
  /** The key of the write that they are about: a second try brings them again. */
  escritura?: string
  /** Results that the screen shows which asked for them. */
  password_temporal?: string
  password_generada?: string
  formulario_url?: string
  import_result?: unknown
  sin_cambios?: unknown
  [key: string]: unknown
}

export type AuthUser = {
  id: number
  name: string
  full_name?: string
  nombre?: string
  apellido?: string
  email: string
  email_verified_at?: string | null
  id_empresa_pertenece?: number | null
  empresa_id?: number | null
  /** `pais` and `codigo_pais` tell whose taxes the company knows: "Argentina", "AR". */
  empresa?: { id: number; nombre_empresa: string; pais?: string | null; codigo_pais?: string | null } | null
  roles?: string[]
  /** A list of names; some servers send an object whose values are the names. */
  permissions?: string[] | Record<string, string>
  cargo?: { nombre_cargo: string } | null
  tieneCredencial?: boolean
  foto_perfil_url?: string | null
  google_linked?: boolean
}

/** Where a permission leads: one entry for each permission that opens a screen. */
export type PermissionRouteEntry = {
  group?: string
  route?: string
  routePattern?: string
  [field: string]: unknown
}
export type PermissionRouteMap = Record<string, PermissionRouteEntry>

export type BroadcastConfig = {
  key: string
  wsHost: string
  wsPort: number
  forceTLS: boolean
  authEndpoint: string
}

export type SoftphoneAgentConfig = {
  extension_id: string | number
  wss_url: string
  realm?: string
  sip_password?: string
}

export type BrandingSettings = {
  app_name?: string | null
  primary_color?: string | null
  font_family?: string | null
  logo_path?: string | null
  [setting: string]: unknown
}

export type SharedPageProps = {
  /** When the server made the page. Edits carry it back, so that they take back nobody's later change. */
  madeAt?: string
  /** The server knows a write by its `Idempotency-Key`, and takes it once however often it comes. */
  knowsRepeatedWrites?: boolean
  auth?: { user: AuthUser | null }
  permissionRouteMap?: PermissionRouteMap
  flash?: FlashMessages
  branding?: BrandingSettings | null
  googleMapsApiKey?: string | null
  broadcastConfig?: BroadcastConfig | null
  softphone?: SoftphoneAgentConfig | null
  gpsTracking?: boolean
  textmebotUrl?: string | null
  iceServers?: RTCIceServer[]
  /** What a kilometre of a trip is worth, for those who file what their trips cost. */
  valorKilometro?: number | null
}

/** A server list with its place in the whole. */
export type PaginatedData<Row> = {
  data: Row[]
  meta: {
    current_page: number
    last_page: number
    from: number | null
    to: number | null
    total: number
    path: string
    /** As the server read them: several values are lists, empty ones null. */
    query_params?: Record<string, unknown>
    per_page?: number
  }
}

/** The server's other list form, which carries ready-made links. */
export type LinkedData<Row> = {
  data: Row[]
  from: number | null
  to: number | null
  total: number
  last_page?: number
  current_page?: number
  prev_page_url?: string | null
  next_page_url?: string | null
  links?: { url: string | null; label: string; active: boolean }[]
}
