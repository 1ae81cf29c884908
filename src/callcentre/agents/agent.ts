/** A user's extension at the call centre. Its password never comes to a page. */
export type XcallyAgent = {
  id: number
  /** Nobody's yet, where the call centre had the extension first. */
  id_usuario: number | null
  usuario?: { nombre: string; apellido: string } | null
  xcally_user_id: number
  xcally_internal: string
  nombre: string
  webrtc_enabled: boolean
  estado: string
}
