import type { ComponentProps } from 'react'
import { CodeLine } from '@/shell/codes/CodeLine'
import { useCodeCamera } from '@/shell/codes/useCodeCamera'

type CodeInputProps = Omit<ComponentProps<typeof CodeLine>, 'value' | 'onChange' | 'children'> & {
  value: string
  onChange: (code: string) => void
}

/** One code among a form's fields, typed or read by the camera: a barcode, a serial. */
export function CodeInput({ value, onChange, disabled, ...line }: CodeInputProps) {
  const { button, view } = useCodeCamera(onChange, disabled)
  return (
    <div className="flex flex-col gap-2">
      <CodeLine
        {...line}
        value={value}
        disabled={disabled}
        onChange={event => onChange(event.target.value)}
        // Hand scanners end with it, and the form isn't complete yet.
        onKeyDown={event => event.key === 'Enter' && event.preventDefault()}
      >
        {button}
      </CodeLine>
      {view}
    </div>
  )
}
