/*
 * Turns a rating into a coloured box with a dot, a label and a sentence. Every rating has its
 * words and colours in one table, and whatever the table doesn't know is drawn as `NA`.
 */
import clsx from 'clsx'

/**
 * The class names stand here in full because Tailwind finds them by reading the source as text;
 * names put together from parts would get no styles.
 */
const RATINGS = {
  GREEN: {
    label: 'Alta Calidad',
    text: 'Excelente percepción de los usuarios',
    ground: 'bg-success-soft',
    ink: 'text-success-ink',
    dot: 'bg-success',
  },
  YELLOW: {
    label: 'Calidad Media',
    text: 'Algunos usuarios reportan problemas',
    ground: 'bg-warning-soft',
    ink: 'text-warning-ink',
    dot: 'bg-warning',
  },
  RED: {
    label: 'Baja Calidad',
    text: 'Riesgo de restricciones - mejorar contenido',
    ground: 'bg-error-soft',
    ink: 'text-error-ink',
    dot: 'bg-error',
  },
  NA: {
    label: 'Sin Datos',
    text: 'No hay suficientes datos para evaluar',
    ground: 'bg-muted',
    ink: 'text-muted-foreground',
    dot: 'bg-muted-foreground',
  },
}
const DOTS = { sm: 'size-2', md: 'size-3', lg: 'size-4' }

type QualityRatingBadgeProps = { rating?: string | null; size?: keyof typeof DOTS }

/** What the platform thinks of a number's messages. */
export function QualityRatingBadge({ rating, size = 'md' }: QualityRatingBadgeProps) {
  // Null, an empty string and unknown words all give 'NA', and so does 'green', since case counts.
  // `Object.hasOwn` keeps out inherited names such as 'toString', which `in` would find.
  const known = rating && Object.hasOwn(RATINGS, rating) ? (rating as keyof typeof RATINGS) : 'NA'
  const { label, text, ground, ink, dot } = RATINGS[known]
  return (
    <div className={clsx('flex items-center gap-3 rounded-md px-3 py-2', ground)}>
      <span className={clsx('shrink-0 rounded-full', dot, DOTS[size])} aria-hidden />
      <div className="min-w-0">
        <p className={clsx('font-medium', ink)}>{label}</p>
        <p className="text-muted-foreground text-xs">{text}</p>
      </div>
    </div>
  )
}
