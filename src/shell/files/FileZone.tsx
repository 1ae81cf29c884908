import clsx from 'clsx'
import { type DragEvent, type ReactNode, type Ref, useEffect, useEffectEvent, useState } from 'react'
import { Input } from '@/ui/Field'

type FileZoneProps = {
  accept?: string
  multiple?: boolean
  disabled?: boolean
  /** Takes what is pasted too, wherever the cursor stands: only for the one zone of a dialog. */
  pastes?: boolean
  onChoose: (files: File[]) => void
  className?: string
  /** The input, for a button beside the zone that opens it. */
  ref?: Ref<HTMLInputElement>
  children: ReactNode
}

/** An area that takes files by press, keyboard, drop or paste. Checking them is the caller's: see `takeFiles`. */
export function FileZone({
  accept,
  multiple = false,
  disabled = false,
  pastes = false,
  onChoose,
  className,
  ref,
  children,
}: FileZoneProps) {
  const [over, setOver] = useState(false)
  const take = (files: FileList | null | undefined) => {
    const chosen = [...(files ?? [])].slice(0, multiple ? undefined : 1)
    if (chosen.length && !disabled) onChoose(chosen)
  }
  const paste = useEffectEvent((event: ClipboardEvent) => take(event.clipboardData?.files))
  useEffect(() => {
    if (!pastes) return
    const listener = (event: ClipboardEvent) => paste(event)
    document.addEventListener('paste', listener)
    return () => document.removeEventListener('paste', listener)
  }, [pastes])
  const drop = (event: DragEvent) => {
    event.preventDefault()
    setOver(false)
    take(event.dataTransfer.files)
  }
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: its control is the Input within
    <label
      data-over={over || undefined}
      onDragOver={event => {
        event.preventDefault()
        setOver(!disabled)
      }}
      onDragLeave={event => setOver(event.currentTarget.contains(event.relatedTarget as Node | null))}
      onDrop={drop}
      className={clsx(
        'relative cursor-pointer has-disabled:cursor-not-allowed has-focus-visible:outline-2 has-focus-visible:outline-primary',
        className,
      )}
    >
      <Input
        ref={ref}
        type="file"
        accept={accept}
        multiple={multiple}
        disabled={disabled}
        className="sr-only"
        onChange={event => {
          take(event.target.files)
          // The same file can be chosen again after it was removed or mended.
          event.target.value = ''
        }}
      />
      {children}
    </label>
  )
}

/** The look of a large zone: dashed, and lit while something is held over it. */
export const ZONE =
  'flex min-h-28 flex-col items-center justify-center gap-1 rounded-md border border-input border-dashed p-3 text-center text-muted-foreground hover:bg-muted data-over:border-primary data-over:bg-primary-soft has-aria-invalid:border-error'
