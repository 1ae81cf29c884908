import { Plus } from 'lucide-react'
import { type ComponentProps, useEffect, useRef } from 'react'
import { isHandheld } from '@/lib/device/handheld'
import { CodeButton, CodeLine } from '@/shell/codes/CodeLine'
import { catchScans } from '@/shell/codes/catchScans'
import { SCANNER_PACE } from '@/shell/codes/scannerPace'
import { useCodeCamera } from '@/shell/codes/useCodeCamera'
import { useBeforeSubmit } from '@/shell/forms/useBeforeSubmit'
import { appToast } from '@/ui/toast'

type CodeFieldProps = Omit<ComponentProps<typeof CodeLine>, 'value' | 'onChange' | 'children'> & {
  /** Gets each code once, without blanks around it. The camera's come in capitals. */
  onCode: (code: string, byCamera: boolean) => void
}

/**
 * Takes one code after the other, typed, from a hand scanner or read by the camera. It never waits for what becomes of
 * them: `useCodes` sends them in order, and `CodeLog` shows how each ended.
 *
 * ```tsx
 * const codes = useCodes(async serie => verdictOf(await judgedCall('POST', url, { serie })))
 * <CodeField aria-label="Serie" placeholder="Escanea o escribe una serie" onCode={codes.take} />
 * <CodeLog codes={codes} />
 * ```
 */
export function CodeField({ onCode, disabled, ...line }: CodeFieldProps) {
  const field = useRef<HTMLInputElement>(null)
  const lastKey = useRef(0)
  const { button, view } = useCodeCamera(code => onCode(code, true), disabled)
  useEffect(() => catchScans(field), [])

  // The field itself is read and emptied: a scanner is faster than the next rendering.
  const take = () => {
    const code = field.current?.value.trim()
    if (field.current) field.current.value = ''
    if (code) onCode(code, false)
  }

  // What becomes of a code shows a moment later: nothing may be sent before that.
  const part = useBeforeSubmit<HTMLDivElement>(() => {
    if (!field.current?.value.trim()) return true
    take()
    appToast.info('Agregamos el código que estaba escrito', 'Revísalo y guarda otra vez.')
    return false
  })

  return (
    <div ref={part} className="flex flex-col gap-2">
      <CodeLine
        enterKeyHint="go"
        {...line}
        ref={field}
        disabled={disabled}
        onKeyDown={event => {
          const isQuick = event.timeStamp - lastKey.current < SCANNER_PACE
          lastKey.current = event.timeStamp
          // Some scanners end with a tab.
          const isEnd = event.key === 'Enter' || (event.key === 'Tab' && isQuick && !event.shiftKey)
          if (!isEnd || event.nativeEvent.isComposing) return
          event.preventDefault()
          take()
        }}
      >
        <CodeButton
          label="Agregar código"
          disabled={disabled}
          onClick={() => {
            take()
            if (!isHandheld()) field.current?.focus()
          }}
        >
          <Plus aria-hidden />
        </CodeButton>
        {button}
      </CodeLine>
      {view}
    </div>
  )
}
