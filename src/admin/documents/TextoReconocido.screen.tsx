import { Head } from '@inertiajs/react'
import { TextSearch } from 'lucide-react'
import { VisorDocumento } from '@/admin/documents/VisorDocumento'
import type { DigitizedDocument, DocumentPage, EditableZone } from '@/admin/model/documents'
import { AppLayout } from '@/shell/AppLayout'
import { isDone } from '@/shell/forms/judgedWrite'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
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
  const { fields, change, changed, send, busy } = useWriteForm({ texto: contenido }, { of: documento.id })
  useLeaveQuestion(changed, 'Las correcciones se perderán.')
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
      <VisorDocumento
        key={documento.id}
        tipoVisor={tipoVisor}
        contenido={fields.texto}
        paginas={paginas}
        zonasEditables={zonasEditables}
        onContenidoChange={edit => {
          const texts = edit as Record<number, string>
          change({
            texto:
              'texto_completo' in edit
                ? String(edit.texto_completo)
                : zonasEditables.map(({ id, contenido }) => texts[id] ?? contenido).join('\n'),
          })
        }}
      />
      <div className="foot-bar flex justify-end">
        <SubmitButton
          type="button"
          busy={busy}
          disabled={!changed}
          onClick={async () => isDone(await send('PUT', route('digitalizacion.texto.update', documento.id)))}
        >
          Guardar texto
        </SubmitButton>
      </div>
    </AppLayout>
  )
}
