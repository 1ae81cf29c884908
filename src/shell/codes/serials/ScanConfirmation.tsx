/*
 * Shows a serial that was read as a proposal to correct, confirm or photograph again. The text
 * lives with the caller: typing and picking a candidate both go through onTextChange, and
 * onConfirm carries no text, so the caller confirms what it holds at that moment.
 */
import { Check, RotateCcw } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { ScanDetection } from '@/shell/codes/serials/detection'
import { Button } from '@/ui/Button'

type ScanConfirmationProps = {
  /**
   * The candidates in series serve as React keys, so they must come without duplicates.
   */
  detection: ScanDetection
  text: string
  onTextChange: (text: string) => void
  onConfirm: () => void
  onRetake: () => void
}

/**
 * A level that isn't listed gives undefined and drops out of the hint.
 */
const CONFIDENCE: Record<string, string> = {
  MUY_ALTA: 'Lectura muy confiable',
  ALTA: 'Lectura confiable',
  MEDIA: 'Revisa la lectura',
  BAJA: 'Lectura dudosa: compárala con el equipo',
}

/** What was read is never taken in silence: readers mix up letters and figures. */
export function ScanConfirmation({
  detection,
  text,
  onTextChange,
  onConfirm,
  onRetake,
}: ScanConfirmationProps) {
  const { series, modelo, confianza } = detection
  // ALTA with model Move 2500 gives "Lectura confiable · Modelo Move 2500". With one of them
  // missing the dot goes too, and with neither the text is empty and its paragraph isn't drawn.
  const hint = [confianza && CONFIDENCE[confianza], modelo && `Modelo ${modelo}`].filter(Boolean).join(' · ')
  // It appears beneath its field, where the page's next step may cover it.
  const confirm = useRef<HTMLButtonElement>(null)
  // Runs once, when the proposal appears, so later typing doesn't move the page. With nearest, a
  // button already in view causes no scrolling.
  useEffect(() => {
    confirm.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  return (
    <div className="flex flex-col gap-3 rounded-md border border-primary/40 bg-primary-soft p-3">
      <label className="flex flex-col gap-1.5 font-medium">
        ¿Es esta la serie?
        <input
          className="control font-mono"
          value={text}
          onChange={event => onTextChange(event.target.value)}
          autoCapitalize="characters"
          autoComplete="off"
        />
      </label>
      {hint && <p className="text-muted-foreground text-xs">{hint}</p>}
      {series.length > 1 && (
        <div className="flex flex-wrap gap-2">
          {series.map(candidate => (
            <Button
              key={candidate}
              variant={candidate === text ? 'default' : 'outline'}
              className="font-mono"
              onClick={() => onTextChange(candidate)}
            >
              {candidate}
            </Button>
          ))}
        </div>
      )}
      <div className="flex gap-2">
        <Button variant="outline" onClick={onRetake}>
          <RotateCcw aria-hidden />
          Repetir
        </Button>
        <Button ref={confirm} className="flex-1" disabled={!text.trim()} onClick={onConfirm}>
          <Check aria-hidden />
          Confirmar serie
        </Button>
      </div>
    </div>
  )
}
