/*
 * Shares an article by opening the target's address in a small window, or copies the link when
 * `shareAddress` gives none.
 */
import { type ShareTarget, shareAddress, type WikiArticle } from '@/admin/model/wiki'
import { copyText } from '@/lib/device/copyText'
import { appToast } from '@/ui/toast'

export async function shareArticle(
  article: Pick<WikiArticle, 'slug' | 'titulo' | 'resumen'>,
  target: ShareTarget,
) {
  // Made absolute, since the link is read outside this site.
  const url = new URL(route('wiki.articulo', article.slug), location.href).href
  const address = shareAddress(target, article, url)
  if (address) {
    // Whoever opens next gets no hold on this window.
    window.open(address, '_blank', 'width=600,height=400,noopener')
    return
  }
  try {
    await copyText(url)
    appToast.success('Enlace copiado al portapapeles')
  } catch {
    // Shows the address, so it can still be copied by hand.
    appToast.error('No se pudo copiar el enlace', url)
  }
}
