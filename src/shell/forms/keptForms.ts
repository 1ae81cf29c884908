import { keptInput } from '@/offline/typed/keptInput'

/** What has to outlive the page of a form. */
export type Filled<Fields> = {
  /** From the first letter to the server's answer. */
  filling: string
  fields: Fields
  /** What they are compared with: the record's values. */
  base: Fields
}

export type KeptForm = Filled<object> & {
  typedAt: number
  /** Its place in the browser's history. */
  visit?: string
  /** The request that takes it to the server once there is a connection. */
  sentAs?: string
}

/** What forms hold, by their place. */
export const forms = keptInput<KeptForm | null>('formulario', null, { guardsItself: true })

/** Places whose form was handed what an earlier page left, and isn't on screen yet. */
export const arriving = new Set<string>()

/** After a crash: a newer client may be unable to show what an older one has kept. */
export function forgetArriving(): void {
  for (const place of arriving) forms.change(place, null)
  arriving.clear()
}
