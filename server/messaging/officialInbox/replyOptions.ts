import { refused } from '../../core/refusals'
import { list, max, oneOf, required, validate } from '../../core/validation'

/** The answers that a Messenger or Instagram message offers, which come as JSON in a form. */
export function readOptions(sent: unknown) {
  return validate(
    {
      quick_replies: [required, list, max(13)],
      'quick_replies.*.content_type': [required, oneOf('text')],
      'quick_replies.*.title': [required, max(20)],
      'quick_replies.*.payload': [required, max(1000)],
    },
    { input: { quick_replies: parsed(sent) }, labels: { quick_replies: 'opciones' } },
  )
}

function parsed(sent: unknown): unknown {
  try {
    return JSON.parse(String(sent))
  } catch {
    throw refused('Las opciones de respuesta no son válidas.')
  }
}
