/*
 * Turns the verdict on a serial into an edge colour, a mark in the field and a sentence beneath
 * it. All three go through looksOf, so they agree on which states are known: for no verdict or an
 * unknown state, none of them shows anything.
 */
import clsx from 'clsx'
import { LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import type { SerialValidation } from '@/shell/codes/serials/serial'

/**
 * Each key is a value of estado, and the same keys are needed in WORDS.
 */
const VERDICTS = {
  valida: {
    mark: '✓',
    title: 'Serie válida en este comercio',
    ink: 'text-success-ink',
    edge: 'border-success',
    box: 'bg-success-soft',
  },
  no_existe: {
    mark: '✗',
    title: 'Serie no existe en el sistema',
    ink: 'text-error-ink',
    edge: 'border-error',
    box: 'bg-error-soft',
  },
  otro_comercio: {
    mark: '⚠',
    title: 'Serie existe en otro comercio',
    ink: 'text-warning-ink',
    edge: 'border-warning',
    box: 'bg-warning-soft',
  },
}

/**
 * The state is looked up among own keys only, so an unlisted one gives undefined, and so does a
 * name that every object inherits, such as toString.
 */
const looksOf = (verdict: SerialValidation | null) =>
  verdict && Object.hasOwn(VERDICTS, verdict.estado)
    ? VERDICTS[verdict.estado as keyof typeof VERDICTS]
    : undefined

export const verdictEdge = (verdict: SerialValidation | null) => looksOf(verdict)?.edge

type VerdictMarkProps = { verdict: SerialValidation | null; checking: boolean }

/** At the end of the field. */
export function VerdictMark({ verdict, checking }: VerdictMarkProps) {
  // A running check goes before the verdict, which may still belong to the text before it.
  if (checking) {
    return (
      <LoaderCircle className="size-4 animate-spin text-muted-foreground" aria-label="Verificando serie" />
    )
  }
  const looks = looksOf(verdict)
  if (!looks) return null
  return (
    <span title={looks.title} className={clsx('font-semibold', looks.ink)}>
      {looks.mark}
    </span>
  )
}

/** Under the field, in words. */
export function VerdictBanner({ verdict }: { verdict: SerialValidation | null }) {
  const looks = looksOf(verdict)
  // Past this line the state is one of the keys of VERDICTS, which is what makes the lookup in
  // WORDS below sound.
  if (!verdict || !looks) return null
  return (
    <p role="status" className={clsx('rounded-md px-3 py-2 text-sm', looks.box, looks.ink)}>
      {WORDS[verdict.estado as keyof typeof WORDS](verdict)}
    </p>
  )
}

/**
 * Typed by the keys of VERDICTS, so a state added there without words here doesn't compile. It
 * stands below its user because it is read only when the banner renders.
 */
const WORDS: Record<keyof typeof VERDICTS, (verdict: SerialValidation) => ReactNode> = {
  // The two additions are independent: with D-7 and retirada the sentence ends in "(D-7) (Ya
  // retirada)", with neither it ends at "comercio".
  valida: ({ ddll, retirada }) => (
    <>
      ✅ <b>Serie válida</b> - Existe en este comercio{ddll && ` (${ddll})`}
      {retirada && <span className="text-warning-ink"> (Ya retirada)</span>}
    </>
  ),
  no_existe: () => (
    <>
      ❌ <b>Serie no encontrada</b> - Se creará automáticamente al cerrar
    </>
  ),
  otro_comercio: ({ comercio_actual }) => (
    <>
      ⚠️ <b>Serie en otro comercio</b> - Comercio actual:{' '}
      <code className="rounded-sm bg-card px-1">{comercio_actual}</code>
    </>
  ),
}
