/*
 * Collects the catalogue's examples by bare name, then replaces `{{name}}`, `{name}` and a typed
 * `\n` in that order, so an inserted example goes through the later replacements too.
 */
import type { VariableCatalogue } from '@/messaging/model/flows'

/** A message as somebody will read it, with an example in the place of each variable. */
export function buildMessagePreview(
  text: string | null | undefined,
  catalogue: VariableCatalogue = {},
): string {
  if (!text) return '(sin contenido)'
  const examples = new Map<string, string>()
  for (const { variables } of Object.values(catalogue))
    for (const { variable_facebook, ejemplo } of variables) {
      const name = variable_facebook.replace(/^\{\{/, '').replace(/\}\}$/, '')
      if (name && ejemplo) examples.set(name, ejemplo)
    }
  // An example wins over the default, and an empty default counts as none: `{{zona|default:}}`
  // gives «zona».
  const shown = (name: string, usual?: string) => examples.get(name) ?? (usual || `«${name}»`)
  return text
    .replace(/\{\{([^{}|]+?)(?:\|default:([^}]*))?\}\}/g, (_, name: string, usual?: string) =>
      shown(name.trim(), usual),
    )
    .replace(/\{(\w+)\}/g, (_, name: string) => shown(name))
    .replaceAll('\\n', '\n')
}
