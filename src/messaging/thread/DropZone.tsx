import { Upload } from 'lucide-react'
import { type DragEvent, type ReactNode, useState } from 'react'
import { MOST_FILES } from '@/messaging/model/chat'

type DropZoneProps = { onDrop?: (files: File[]) => void; children: ReactNode }

const bringsFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files')

/** A conversation that files can be dropped on. */
export function DropZone({ onDrop, children }: DropZoneProps) {
  const [isOver, setOver] = useState(false)
  const drop = (event: DragEvent) => {
    if (!bringsFiles(event)) return
    // Also where nothing is taken: the browser would leave the page to show the file.
    event.preventDefault()
    setOver(false)
    const files = [...event.dataTransfer.files].slice(0, MOST_FILES)
    if (files.length > 0) onDrop?.(files)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the composer takes files by press and keyboard
    <div
      className="relative flex min-h-0 flex-1 flex-col bg-background"
      onDragOver={event => {
        if (!bringsFiles(event)) return
        event.preventDefault()
        setOver(onDrop !== undefined)
      }}
      onDragLeave={event => {
        if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setOver(false)
      }}
      onDrop={drop}
    >
      {children}
      {isOver && (
        <div className="pointer-events-none absolute inset-2 z-10 flex flex-col items-center justify-center gap-2 rounded-md border-2 border-primary border-dashed bg-primary-soft/90 font-medium text-primary-ink">
          <Upload className="size-8" aria-hidden />
          Suelta archivos aquí
        </div>
      )}
    </div>
  )
}
