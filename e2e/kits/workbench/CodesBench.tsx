/*
 * Tries the scanning parts against a pretend server: the field hands each code to `useCodes`,
 * which calls the function given here, and the log shows what became of it. The barcode field
 * beside it is independent.
 */
import { useState } from 'react'
import { CodeField } from '@/shell/codes/CodeField'
import { CodeInput } from '@/shell/codes/CodeInput'
import { CodeLog } from '@/shell/codes/CodeLog'
import { useCodes } from '@/shell/codes/useCodes'
import { Card } from '@/ui/Card'
import { Field } from '@/ui/Field'

/** A server that takes its time. Every fifth serial is unknown to it, and every seventh answer is lost. */
export function CodesBench() {
  const [code, setCode] = useState('')
  const codes = useCodes(async serie => {
    await new Promise(resolve => setTimeout(resolve, 400))
    const number = Number(serie.replace(/\D/g, ''))
    // Checked before the fives, so serial 35 is lost rather than unknown. A serial without digits
    // counts as 0 and is lost too.
    if (number % 7 === 0) throw new Error('The connection was lost')
    if (number % 5 === 0) return { tone: 'error', text: 'La serie no está registrada.' }
    return { tone: 'success', text: 'Retirada' }
  })
  return (
    <div className="grid max-w-3xl gap-4 md:grid-cols-2">
      <Card title="Ingresar a bodega" className="flex flex-col gap-3">
        <CodeField aria-label="Serie" placeholder="Escanea o escribe una serie" onCode={codes.take} />
        <CodeLog codes={codes} />
      </Card>
      <Card title="Producto">
        <Field label="Código de barras">
          <CodeInput value={code} onChange={setCode} />
        </Field>
      </Card>
    </div>
  )
}
