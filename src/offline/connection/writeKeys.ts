import { HttpNetworkError } from '@inertiajs/core'
import type { RequestStep } from '@/lib/requestSteps'

const KEY = 'Idempotency-Key'

/**
 * Gives every write a key by which the server knows a repetition: of the browser, which sends again when a
 * connection breaks off, and of the user who got no answer and tries once more.
 */
export const withKey: RequestStep = async (config, next) => {
  if (config.method.toLowerCase() === 'get' || config.headers?.[KEY]) return next(config)
  const content = contentOf(config)
  const key = unanswered?.content === content ? unanswered.key : newKey()
  unanswered = undefined
  try {
    return await next({ ...config, headers: { ...config.headers, [KEY]: key } })
  } catch (error) {
    if (error instanceof HttpNetworkError) unanswered = { content, key }
    throw error
  }
}

let unanswered: { content: string; key: string } | undefined

export const newKey = () => `${Date.now()}_${Math.random().toString(36).slice(2)}`

export function contentOf({ method, url, data }: { method: string; url: string; data?: unknown }): string {
  const fields = data instanceof FormData ? [...data].map(([name, value]) => [name, describe(value)]) : data
  return JSON.stringify([method, url, fields])
}

/** Short enough for a header, and as good as different for different contents. */
export function digestOf(text: string): string {
  let [one, other] = [0x811c9dc5, 0x9e3779b9]
  for (let place = 0; place < text.length; place++) {
    const code = text.charCodeAt(place)
    one = Math.imul(one ^ code, 0x01000193)
    other = Math.imul(other ^ code, 0x85ebca6b)
  }
  return [one, other].map(half => (half >>> 0).toString(36)).join('')
}

/** Two photos of the same name, size and time are the same photo. */
const describe = (value: FormDataEntryValue) =>
  typeof value === 'string' ? value : [value.name, value.size, value.lastModified]
