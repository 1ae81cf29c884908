/*
 * Lets someone correct the recognized text of one document and send it back. A single form field
 * holds the whole text; the viewer gets it both as that string and cut into zones, and its edits
 * are joined into one string again before they reach the form. The save button sends a PUT and
 * stays disabled until something has changed.
 */
import { Head } from '@inertiajs/react'
import { TextSearch } from 'lucide-react'
import { VisorDocumento } from '@/admin/documents/VisorDocumento'
import type { DigitizedDocument, DocumentPage, EditableZone } from '@/admin/model/documents'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { SubmitButton } from '@/ui/Button'

type TextoReconocidoProps = {
  documento: DigitizedDocument
  tipoVisor: string
  contenido: string
  paginas?: DocumentPage[]
  zonasEditables?: EditableZone[]
}

/** What the recognition read, to be corrected beside the page itself. */
export default function TextoReconocido(props: TextoReconocidoProps) {
  const { documento, tipoVisor, contenido, paginas, zonasEditables = [] } = props
  const form = useWriteForm({ texto_corregido: contenido }, { of: documento.id, isEdit: true })
  const { fields, errors, change, changed, send, busy } = form
  // A zone is a line of the text, which may stand here from before a reload.
  const lines = fields.texto_corregido.split('\n')
  // A zone's id is the zero-based index of its line. With the text "a\nb", zone 1 reads "b", and
  // zone 5 gets an empty text.
  const zones = zonasEditables.map(zone => ({ ...zone, contenido: lines[zone.id] ?? '' }))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Texto reconocido"
          subtitle={documento.nombre}
          icon={<TextSearch />}
          actions={[backAction(route('digitalizacion.show', documento.id))]}
        />
      }
    >
      <Head title="Texto reconocido" />
      {form.draft && <DraftNotice {...form.draft} />}
      {errors.texto_corregido && <Alert tone="warning">{errors.texto_corregido}</Alert>}
      <VisorDocumento
        key={documento.id}
        tipoVisor={tipoVisor}
        contenido={fields.texto_corregido}
        paginas={paginas}
        zonasEditables={zones}
        onContenidoChange={edit => {
          if ('texto_completo' in edit) return change({ texto_corregido: String(edit.texto_completo) })
          const texts = edit as Record<number, string>
          // A line break inside a zone would push the following lines on to the wrong zones, so it
          // becomes one space: "uno \n dos" turns into "uno dos".
          const inOneLine = (text: string) => text.replace(/\s*\n\s*/g, ' ')
          // Zones without an edit keep their present line. The join follows the order of the list,
          // so the zones must come as 0, 1, 2 and so on for line and id to keep matching.
          change({
            texto_corregido: zones.map(({ id, contenido }) => inOneLine(texts[id] ?? contenido)).join('\n'),
          })
        }}
      />
      <div className="foot-bar flex justify-end">
        <SubmitButton
          type="button"
          busy={busy}
          disabled={!changed}
          onClick={() =>
            void send('PUT', route('digitalizacion.texto.update', documento.id), {
              failed: 'No se guardó el texto',
            })
          }
        >
          Guardar texto
        </SubmitButton>
      </div>
    </AppLayout>
  )
}
