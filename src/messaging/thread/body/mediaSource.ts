import { storageUrl } from '@/lib/storageUrl'
import { webAddress } from '@/lib/webAddress'
import { textOf } from '@/messaging/thread/body/payload'

/** Where a message's file is loaded from: on our own site or the web. No other address becomes a source. */
export function mediaSource(address: unknown): string | null {
  const text = textOf(address).trim()
  const isForeign = /^[a-z][\w+.-]*:/i.test(text) && !/^https?:/i.test(text)
  return text && !isForeign ? webAddress(storageUrl(text)) : null
}
