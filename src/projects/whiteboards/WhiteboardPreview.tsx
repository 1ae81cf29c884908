import { Link } from '@inertiajs/react'
import { Paintbrush } from 'lucide-react'
import { projectColor } from '@/projects/model/projects'
import type { WhiteboardRecord } from '@/projects/model/whiteboards'

/** The drawing in small, which opens the board. */
export const WhiteboardPreview = ({ id, nombre, color, thumbnail }: WhiteboardRecord) => (
  <Link
    href={route('proyectos.pizarron.show', id)}
    aria-label={`Abrir ${nombre}`}
    className="group relative flex aspect-video items-center justify-center overflow-hidden border-t-3 bg-muted text-muted-foreground"
    style={{ borderColor: projectColor(color) }}
  >
    {thumbnail ? (
      <img src={thumbnail} alt={nombre} loading="lazy" className="size-full bg-white object-contain" />
    ) : (
      <Paintbrush className="size-8" aria-hidden />
    )}
    <span className="absolute inset-0 flex items-center justify-center bg-black/45 font-medium text-white opacity-0 transition-opacity group-hover:opacity-100">
      Abrir
    </span>
  </Link>
)
