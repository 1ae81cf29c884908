import { useState } from 'react'
import { Card } from '@/ui/Card'
import { Field } from '@/ui/Field'
import { RichText } from '@/ui/RichText'
import { SafeHtml } from '@/ui/SafeHtml'

const TEXT = `<h2>Mantención del sábado</h2><p>El sistema estará <strong>detenido</strong> entre las 02:00 y las 04:00.
  Más en <a href="www.velora.cl">nuestro sitio</a>.</p><ul><li><p>Portales</p></li><li><p>Central telefónica</p></li></ul>
  <table><tbody><tr><th>Servicio</th><th>Hora</th></tr><tr><td>Portal</td><td>02:00</td></tr></tbody></table>`

export function RichTextBench() {
  const [text, setText] = useState(TEXT)
  return (
    <div className="grid gap-4 md:grid-cols-2">
      <Field label="Contenido">
        <RichText
          label="Contenido"
          value={text}
          onChange={setText}
          upload={async file => URL.createObjectURL(file)}
        />
      </Field>
      <Card title="Así se verá">
        <SafeHtml html={`${text}<img src="x" onerror="document.title='dañado'">`} />
      </Card>
    </div>
  )
}
