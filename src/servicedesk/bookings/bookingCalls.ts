import { cookieToken } from '@/lib/csrf'
import { call } from '@/lib/http'

/** These addresses know the browser by its cookie. */
export const byCookie = () => ({ 'X-XSRF-TOKEN': cookieToken() })

export const read = <Data>(url: string, signal?: AbortSignal): Promise<Data> =>
  call<Data>('GET', url, { signal, headers: byCookie() })
