/*
 * Lists the files received by WhatsApp as tiles that open in a new tab. Pictures with an address
 * show themselves; everything else gets a tile with icon, name and size.
 */
import type { WhatsAppMediaItem } from '@/servicedesk/model/incident'
import { Card } from '@/ui/Card'

const ICONS = new Map([
  ['image', '🖼️'],
  ['sticker', '🖼️'],
  ['video', '🎥'],
  ['audio', '🎵'],
  ['document', '📄'],
])

/** What the merchant sent by WhatsApp. Files from outside open without a hold on this page. */
export function WhatsAppMedia({ items }: { items: WhatsAppMediaItem[] }) {
  // Without files the whole card stays away, title included.
  if (items.length === 0) return null
  return (
    <Card title="Archivos de WhatsApp">
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(8.5rem,1fr))] gap-2.5">
        {items.map(item => (
          <li key={item.id} className="min-w-0">
            <MediaItem {...item} />
          </li>
        ))}
      </ul>
    </Card>
  )
}

function MediaItem({ tipo, url, nombre, tamano }: WhatsAppMediaItem) {
  // An unknown type gets the paper clip.
  const icon = ICONS.get(tipo) ?? '📎'
  const link = { href: url || '#', target: '_blank', rel: 'noopener noreferrer' }
  // A picture without an address falls through to the plain tile, as there is nothing to load.
  if (url && (tipo === 'image' || tipo === 'sticker')) {
    return (
      <a {...link} className="relative block">
        <img
          src={url}
          alt={nombre || 'Imagen de WhatsApp'}
          loading="lazy"
          className="aspect-square w-full rounded-md border border-border object-cover"
        />
        <span className="absolute top-1.5 left-1.5 rounded-sm bg-card/85 px-1" aria-hidden>
          {icon}
        </span>
        {nombre && <span className="mt-1 block truncate text-muted-foreground text-xs">{nombre}</span>}
      </a>
    )
  }
  // The size is counted in bytes: 1572864 becomes "1.50 MB". A size of 0 goes to null, since React
  // would print a bare 0 after &&.
  return (
    <a
      {...link}
      className="flex h-full min-h-20 flex-col justify-center gap-0.5 rounded-md border border-border p-3 hover:bg-muted"
    >
      <span aria-hidden>{icon}</span>
      <span className="truncate font-medium">{nombre || `${tipo} de WhatsApp`}</span>
      {tamano ? (
        <span className="text-muted-foreground text-xs">{(tamano / 1024 / 1024).toFixed(2)} MB</span>
      ) : null}
    </a>
  )
}
