/*
 * Shows a document's text in the way tipoVisor picks: page pictures with zones laid over them,
 * HTML, or one text field. The text field keeps no state, so its caller has to pass each change
 * back in. The paged viewer keeps its edits by zone id and hands over the whole record after each
 * change, so edits made on other pages are included.
 */
import clsx from 'clsx'
import { useState } from 'react'
import type { DocumentPage, EditableZone } from '@/admin/model/documents'
import { counted } from '@/lib/format'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Textarea } from '@/ui/Field'
import { SafeHtml } from '@/ui/SafeHtml'

/** The texts of the zones by their ids, or the whole text. */
type ContentChange = Record<number, string> | { texto_completo: string }

type VisorDocumentoProps = {
  tipoVisor: string
  contenido: string
  paginas?: DocumentPage[]
  zonasEditables?: EditableZone[]
  onContenidoChange?: (change: ContentChange) => void
}

/** A read document whose text can be corrected. Give it the document's id as its `key`. */
export function VisorDocumento(props: VisorDocumentoProps) {
  // The key matters for the paged viewer, whose edits and page number outlive a change of props.
  // Without a new key, an edit of zone 3 would show up in the next document's zone 3.
  const { tipoVisor, contenido, onContenidoChange } = props
  switch (tipoVisor) {
    case 'imagenes_editables':
      return <PagedViewer {...props} />
    case 'html_tradicional':
    // Both kinds are drawn alike and are for reading: no change is reported from here.
    case 'html_directo':
      return (
        <Card>
          <SafeHtml html={contenido} />
        </Card>
      )
    // The field is controlled, so typing has no lasting effect unless the caller returns the new
    // text as contenido.
    case 'texto_simple':
      return (
        <Card>
          <Textarea
            aria-label="Contenido del documento"
            className="min-h-[60dvh]"
            placeholder="Contenido del documento..."
            value={contenido}
            onChange={event => onContenidoChange?.({ texto_completo: event.target.value })}
          />
        </Card>
      )
    // An unknown kind still shows its name and the raw text instead of an empty card.
    default:
      return (
        <Card>
          <p>Tipo de visor no reconocido: {tipoVisor}</p>
          <p>Contenido: {contenido}</p>
        </Card>
      )
  }
}

/** Positions are given within a page of this size. */
const PAGE = { width: 800, height: 1132 }
/**
 * Percentages let the zones scale with the picture: an x of 200 in a width of 800 gives 25%,
 * however wide the page is drawn.
 */
const part = (value: number, whole: number) => `${(value / whole) * 100}%`

function PagedViewer({ paginas = [], zonasEditables = [], onContenidoChange }: VisorDocumentoProps) {
  // Holds the zones touched since mounting; an entry here wins over the text in the props.
  const [edits, setEdits] = useState<Record<number, string>>({})
  // Compared with each page's numero and not used as an index, so the pages have to be numbered
  // from 1 without gaps for the buttons to reach them.
  const [current, setCurrent] = useState(1)
  const [isEditing, setEditing] = useState(false)
  const zones = zonasEditables.filter(({ pagina }) => pagina === current)
  // Undefined when no page has this number; the picture and its zones are then left out.
  const page = paginas.find(({ numero }) => numero === current)
  // With || a zone emptied on purpose would jump back to its old text.
  const textOf = ({ id, contenido }: EditableZone) => edits[id] ?? contenido
  // The new record is built first because setEdits does not change edits within this render. From
  // {0: 'a'}, edit(2, 'b') stores and reports {0: 'a', 2: 'b'}.
  const edit = (id: number, text: string) => {
    const next = { ...edits, [id]: text }
    setEdits(next)
    onContenidoChange?.(next)
  }
  return (
    <div className="flex flex-col gap-3">
      {paginas.length > 1 && (
        <div className="flex items-center justify-center gap-3">
          <Button variant="outline" disabled={current <= 1} onClick={() => setCurrent(current - 1)}>
            ← Anterior
          </Button>
          Página {current} de {paginas.length}
          <Button
            variant="outline"
            disabled={current >= paginas.length}
            onClick={() => setCurrent(current + 1)}
          >
            Siguiente →
          </Button>
        </div>
      )}
      <div className="flex flex-wrap items-center justify-between gap-3">
        <Button variant={isEditing ? 'default' : 'outline'} onClick={() => setEditing(!isEditing)}>
          {isEditing ? 'Terminar Edición' : 'Modo Edición'}
        </Button>
        <span className="text-muted-foreground">
          {counted(zones.length, 'zona editable detectada', 'zonas editables detectadas')}
        </span>
      </div>
      {page && (
        <Card>
          <div className="relative mx-auto w-full max-w-[800px]">
            <img src={page.imagen} alt={`Página ${page.numero}`} className="block w-full" />
            {zones.map(zone => {
              const { x, y, ancho, alto } = zone.posicion
              // The box around the picture is as large as the picture itself, so left and width
              // are shares of its width, top and height of its height.
              const place = {
                left: part(x, PAGE.width),
                top: part(y, PAGE.height),
                width: part(ancho, PAGE.width),
                height: part(alto, PAGE.height),
              }
              // Outside editing the zones let the pointer through. Leaving the mode removes the
              // text areas but not the edits, which live in the state above.
              return (
                <div
                  key={zone.id}
                  style={place}
                  title={isEditing ? `Zona editable: ${zone.contenido.slice(0, 50)}...` : undefined}
                  className={clsx(
                    'absolute border',
                    isEditing
                      ? 'border-info bg-background/90'
                      : 'pointer-events-none border-warning bg-warning/20',
                  )}
                >
                  {isEditing && (
                    <textarea
                      aria-label={`Zona ${zone.id + 1}`}
                      className="size-full resize-none bg-transparent p-1 text-xs outline-none"
                      placeholder="Editar texto..."
                      value={textOf(zone)}
                      onChange={event => edit(zone.id, event.target.value)}
                    />
                  )}
                </div>
              )
            })}
          </div>
        </Card>
      )}
      {isEditing && (
        <Card title={`Zonas editables - Página ${current}:`}>
          <ul className="flex max-h-60 flex-col gap-2 overflow-y-auto">
            {zones.map(zone => (
              <li key={zone.id} className="min-w-0">
                <span className="text-muted-foreground text-sm">Zona {zone.id + 1}:</span>
                <span className="block truncate">{textOf(zone)}</span>
              </li>
            ))}
          </ul>
        </Card>
      )}
    </div>
  )
}
