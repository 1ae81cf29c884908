import { slugOf } from '@/lib/plainText'
import type { Collection, Stored } from '../../core/records'

/** Made once from the first title, and free: links to it stand in other texts. */
export function newSlug<T extends Stored & { slug: string }>(records: Collection<T>, title: string): string {
  const base = slugOf(title).slice(0, 80) || 'pagina'
  const taken = new Set(records.all().map(({ slug }) => slug))
  let slug = base
  for (let count = 2; taken.has(slug); count++) slug = `${base}-${count}`
  return slug
}
