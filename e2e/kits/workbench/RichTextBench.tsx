/*
 * Holds two benches for the rich text editor: one for ordinary content beside its rendered result,
 * and one for whole e-mails with the full set of tools. In both, the parent keeps the HTML as a
 * string, passes it in as `value` and takes changes back through `onChange`. The mail bench can
 * also change the text from outside, through the handle or by setting a new value.
 */
import { useRef, useState } from 'react'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field } from '@/ui/Field'
import { RichText } from '@/ui/RichText'
import type { RichTextHandle } from '@/ui/richText/Editor'
import { SafeHtml } from '@/ui/SafeHtml'

/**
 * Covers headings, marks, lists and a table, with line breaks between the tags. The link has no
 * scheme on purpose, as people often type them.
 */
const TEXT = `<h2>Mantención del sábado</h2><p>El sistema estará <strong>detenido</strong> entre las 02:00 y las 04:00.
  Más en <a href="www.velora.cl">nuestro sitio</a>.</p><ul><li><p>Portales</p></li><li><p>Central telefónica</p></li></ul>
  <table><tbody><tr><th>Servicio</th><th>Hora</th></tr><tr><td>Portal</td><td>02:00</td></tr></tbody></table>`

/**
 * Uploads become object URLs, so pictures show without a server but last no longer than the page.
 * The reading side gets an extra picture that can't load; if its handler ever ran, the page title
 * would become "dañado".
 */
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
        <SafeHtml html={`${text}<img alt="" src="x" onerror="document.title='dañado'">`} />
      </Card>
    </div>
  )
}

/** As people paste them from elsewhere. */
const MAIL = `<!DOCTYPE html>
<html lang="es"><head><meta charset="utf-8"><title>Ofertas</title><style>.boton { background: #2563eb; border-radius: 6px }</style></head>
<body bgcolor="#f1f5f9" style="margin: 0"><!--[if mso]><table width="600"><tr><td><![endif]-->
<table width="100%" cellpadding="0" cellspacing="0" border="0"><tbody><tr><td align="center" style="padding: 24px">
<table width="600" cellpadding="0" cellspacing="0" border="0" bgcolor="#ffffff"><tbody>
<tr><td bgcolor="#1e3a8a" style="padding: 20px; color: #ffffff; font-size: 22px">Servicios Andes</td></tr>
<tr><td style="padding: 20px">Hola {{nombre}}, este mes la mantención cuesta menos.</td></tr>
<tr><td align="center" style="padding: 20px"><a class="boton" href="https://andes.cl/oferta?c={{email}}" style="color: #ffffff; padding: 12px 24px; text-decoration: none">Ver oferta</a></td></tr>
<tr><td style="padding: 12px; font-size: 11px"><a href="{{link_desuscripcion}}">No recibir más</a></td></tr>
</tbody></table></td></tr></tbody></table><!--[if mso]></td></tr></table><![endif]--></body></html>`

/** An e-mail with all tools and with variables to insert. */
export function MailBench() {
  // Only the presence of the parameter counts, not its value.
  const start = new URLSearchParams(location.search).has('empty') ? '' : MAIL
  // `start` is used for the first render alone; from then on the editor and the buttons own the
  // text.
  const [text, setText] = useState(start)
  // `RichText` receives this ref, and until it is filled the "Nombre" button does nothing.
  // Inserting goes through the handle because only the editor knows where the caret is, while
  // "Otro" replaces the whole value.
  const handle = useRef<RichTextHandle>(null)
  // The toolbar lists are spread from `as const` arrays so that the tool names keep their literal
  // types; '|' stands between groups. Some tools, such as search and video, are only in the menus.
  // The `output` prints the HTML as text, with its line breaks, and the browser tests compare
  // against it.
  return (
    <div className="mx-auto flex max-w-4xl flex-col gap-3">
      <div className="flex gap-2">
        <Button variant="outline" onClick={() => handle.current?.insert('{{nombre}}')}>
          Nombre
        </Button>
        <Button variant="outline" onClick={() => setText('<p>Otro correo</p>')}>
          Otro
        </Button>
      </div>
      <RichText
        label="Correo"
        handle={handle}
        value={text}
        onChange={setText}
        look="mail"
        height={420}
        counts
        tools={[
          ...(['undo', 'redo', '|', 'block', 'font', 'size', '|'] as const),
          ...(['bold', 'italic', 'underline', 'strike', '|', 'color', 'ground', '|'] as const),
          ...(['left', 'center', 'right', '|', 'bullets', 'numbers', 'outdent', 'indent', '|'] as const),
          ...(['link', 'picture', 'table', '|', 'symbol', '|', 'source', 'fullScreen', 'preview'] as const),
        ]}
        menus={[
          { label: 'Editar', tools: ['undo', 'redo', 'search'] },
          { label: 'Insertar', tools: ['video', 'anchor', 'date', 'rule'] },
        ]}
        links={[{ label: 'Guías - Primeros pasos', href: 'https://velora.cl/wiki/primeros-pasos' }]}
      />
      <output className="whitespace-pre-wrap font-mono text-xs">{text}</output>
    </div>
  )
}
