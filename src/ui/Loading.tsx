/*
 * Shows a centred spinner, a turning circle with only its bottom edge coloured, which screen
 * readers announce as a status.
 */
import clsx from 'clsx'

const SIZES = { sm: 'size-4', md: 'size-8', lg: 'size-12' }

export function Loading({ size = 'md' }: { size?: keyof typeof SIZES }) {
  return (
    <div className="flex w-full justify-center py-4" role="status" aria-label="Cargando">
      <div className={clsx('animate-spin rounded-full border-primary border-b-2', SIZES[size])} />
    </div>
  )
}
