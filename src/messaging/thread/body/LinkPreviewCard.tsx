/*
 * Draws a link preview as one large link that opens in a new tab. The page address and the picture
 * address are checked apart from each other: without the first there is no card, without the
 * second only the picture is missing. Site name, title and description are each left out when
 * empty.
 */
import { webAddress } from '@/lib/webAddress'
import type { ChatLinkPreview } from '@/messaging/model/chat'
import { mediaSource } from '@/messaging/thread/body/mediaSource'

/** What stands behind the first address of a text. */
export function LinkPreviewCard({ preview }: { preview: ChatLinkPreview | null | undefined }) {
  const address = webAddress(preview?.url)
  // The test of `preview` also narrows its type, which the destructuring below needs.
  if (!preview || !address) return null
  const { imagen_url, sitio_nombre, titulo, descripcion } = preview
  const picture = mediaSource(imagen_url)
  return (
    <a
      href={address}
      target="_blank"
      rel="noopener noreferrer"
      className="my-1 block w-72 max-w-full overflow-hidden rounded-md border border-border bg-card hover:bg-muted"
    >
      {picture && <img src={picture} alt="" loading="lazy" className="h-32 w-full bg-muted object-cover" />}
      <span className="block px-2.5 py-2">
        {sitio_nombre && (
          <span className="block truncate text-2xs text-muted-foreground uppercase tracking-wide">
            {sitio_nombre}
          </span>
        )}
        {titulo && <span className="block truncate font-medium">{titulo}</span>}
        {descripcion && <span className="block truncate text-muted-foreground text-xs">{descripcion}</span>}
      </span>
    </a>
  )
}
