/*
 * Checks how followedTrigger joins an edit with a trigger that changed meanwhile, for the same
 * kind and for another.
 */
import { expect, it } from 'vitest'
import { beginEditing, followedTrigger } from './editedTrigger'

const keywords = (palabras: string[], match_exact = false) => ({
  trigger_tipo: 'palabra_clave' as const,
  trigger_config: { palabras, match_exact },
})

it('two people at one trigger keep the keywords of both', () => {
  const begun = beginEditing(keywords(['hola', 'ayuda']))
  const mine = { ...begun, ...keywords(['hola', 'ayuda', 'horario']) }
  const both = followedTrigger(mine, keywords(['hola', 'precio'], true))
  // One side added 'horario'; the other swapped 'ayuda' for 'precio' and set match_exact. Nothing
  // collides.
  expect(both.trigger_config).toEqual({ palabras: ['hola', 'precio', 'horario'], match_exact: true })
  expect(both.isDisputed).toBe(false)

  const tag = { trigger_tipo: 'tag' as const, trigger_config: { tag_id: 3 } }
  // Across kinds nothing is merged: the edit stays whole and is marked.
  expect(followedTrigger(mine, tag)).toMatchObject({
    ...keywords(['hola', 'ayuda', 'horario']),
    isDisputed: true,
  })
})
