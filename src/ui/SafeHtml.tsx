import { onDemand } from '@/ui/onDemand'
import type { SafeHtmlProps } from '@/ui/richText/CleanHtml'

/**
 * Stored HTML on a screen: `<SafeHtml html={noticia.contenido} />`. Scripts, handlers, frames and forms are taken out;
 * links to our own pages are visited, others open in a new tab. With `videos`, players of YouTube and Vimeo stay. Never draw stored HTML any other way.
 */
export const SafeHtml = onDemand<SafeHtmlProps>(() =>
  import('@/ui/richText/CleanHtml').then(({ CleanHtml }) => CleanHtml),
)
