/** A browser in which the account is signed in. */
export type SessionRecord = {
  id: number | string
  is_current_device: boolean
  device: { device_type: string; browser: string; platform: string }
  ip_address?: string | null
  /** Ready to show: "hace 5 minutos". */
  last_active: string
}
