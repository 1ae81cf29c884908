import { useEffect, useState } from 'react'
import { webAddress } from '@/lib/webAddress'

type LoginResponse = { authResponse?: { code?: string } | null }

/** The part of the platform's kit that the sign-up needs. */
export type FacebookSdk = {
  init(options: object): void
  /** An async callback would be turned down. */
  login(callback: (response: LoginResponse) => void, options: object): void
}
declare global {
  interface Window {
    FB?: FacebookSdk
    /** The kit calls it once it is whole: its first script fetches the rest. */
    fbAsyncInit?: () => void
  }
}

/** The account that somebody chose in the sign-up's window. */
export type EmbeddedSignupSession = {
  waba_id?: string | null
  phone_number_id?: string | null
  business_id?: string | null
}

/** Loads the kit for an app; true once it can be used. */
export function useFacebookSdk(address: string, appId: string): boolean {
  const [loaded, setLoaded] = useState(false)
  useEffect(() => {
    if (window.FB) return setLoaded(true)
    window.fbAsyncInit = () => setLoaded(true)
    const script = document.createElement('script')
    script.src = address
    script.async = true
    script.crossOrigin = 'anonymous'
    document.head.append(script)
    return () => {
      window.fbAsyncInit = undefined
    }
  }, [address])
  useEffect(() => {
    if (loaded && appId) window.FB?.init({ appId, xfbml: false, version: 'v21.0' })
  }, [loaded, appId])
  return loaded
}

/** Any page can send this window a message: only the sign-up's own may name an account. */
export function isOfSignup(origin: string, sdk: string): boolean {
  // Pages without an address call themselves "null".
  if (!webAddress(origin)) return false
  const { protocol, hostname } = new URL(origin)
  const isFacebook = hostname === 'facebook.com' || hostname.endsWith('.facebook.com')
  const own = new URL(sdk, location.href).origin
  // A kit that our own server has speaks from there.
  return (protocol === 'https:' && isFacebook) || (own === location.origin && origin === own)
}

/** What the window tells of the chosen account; nothing for all its other messages. */
export function sessionIn(message: unknown): EmbeddedSignupSession | undefined {
  try {
    const { type, data } = typeof message === 'string' ? JSON.parse(message) : (message as { type?: string })
    if (type !== 'WA_EMBEDDED_SIGNUP' || typeof data !== 'object' || data === null) return undefined
    const { waba_id, phone_number_id, business_id } = data
    return { waba_id, phone_number_id, business_id }
  } catch {
    return undefined
  }
}
