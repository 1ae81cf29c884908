import type { ComponentProps } from 'react'

/** The sail; it takes the colour of the text around it. */
export function ApplicationLogo(props: ComponentProps<'svg'>) {
  return (
    <svg viewBox="0 0 48 48" fill="currentColor" role="img" aria-label="Velora" {...props}>
      <path d="M6 8h9.2l9.3 23.6L31.2 14 42 8 27.6 42h-6.9z" />
    </svg>
  )
}
