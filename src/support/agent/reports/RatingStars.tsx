/*
 * Shows a rating as five stars, filled up to the rounded value, or a short text when there is no
 * rating.
 */
import clsx from 'clsx'
import { Star } from 'lucide-react'

type RatingStarsProps = { value?: number | null; size?: 'sm' | 'lg' }

export function RatingStars({ value, size = 'sm' }: RatingStarsProps) {
  // Zero counts as unrated, just like null.
  if (!value) return <span className="text-muted-foreground">Sin calificación</span>
  // 4.5 fills five stars and 4.4 fills four, while the label for screen readers keeps the decimal.
  const filled = Math.round(value)
  return (
    <span role="img" aria-label={`${value.toFixed(1)} de 5 estrellas`} className="inline-flex gap-0.5">
      {[1, 2, 3, 4, 5].map(star => (
        <Star
          key={star}
          aria-hidden
          className={clsx(
            size === 'lg' ? 'size-5' : 'size-3.5',
            star <= filled ? 'fill-yellow-400 text-yellow-400' : 'text-input',
          )}
        />
      ))}
    </span>
  )
}
