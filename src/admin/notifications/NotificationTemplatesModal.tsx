/*
 * Creates or edits one notification template in a dialog that holds the form and a preview made by
 * the server. Whether `template` is given decides what differs between the two modes: starting
 * values, labels, HTTP method and route. The typed text lives in the form state, and the variable
 * names found in it feed the badges, the preview request and the saved body. Preview and save are
 * separate requests with separate busy states. The dialog is rendered with `open` fixed, so it
 * leaves the screen only when the parent stops rendering it after `onClose` or `onSuccess`.
 */
import { ArrowRight, Eye } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import {
  COMMON_TEMPLATE_VARIABLES,
  EXAMPLES,
  extractTemplateVariables,
  type NotificationCategory,
  type NotificationTemplate,
  WORDED_KINDS,
} from '@/admin/model/notifications'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { writeJson } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { TextWithVariables } from '@/ui/TextWithVariables'

/**
 * The server's answer to a preview request. `variables_ejemplo` may be absent; the panel then
 * falls back to an empty object and shows its heading with no rows beneath it.
 */
type Preview = {
  titulo_preview: string
  mensaje_preview: string
  variables_ejemplo?: Record<string, string>
}

/**
 * Built once when the module loads, because it depends on no props, and shared by the title and
 * message editors. The outer braces in the template string are literal text: a name
 * `contacto_nombre` becomes `{contacto_nombre}`, the form in which it has to stand in a template.
 */
const VARIABLES = [
  {
    titulo: 'Variables comunes disponibles',
    variables: COMMON_TEMPLATE_VARIABLES.map(name => ({
      variable: `{${name}}`,
      descripcion: `Ej: ${EXAMPLES[name]}`,
    })),
  },
]

/**
 * Leaving out `template` means creating. `onSuccess` is called after a recorded save and `onClose`
 * is handed to the dialog for dismissal, so a parent has to stop rendering the modal in both.
 */
type NotificationTemplatesModalProps = {
  template?: NotificationTemplate
  categorias: NotificationCategory[]
  onClose: () => void
  onSuccess: () => void
}

/** The words of one kind of notification, with what stands in their variables at hand. */
export function NotificationTemplatesModal(props: NotificationTemplatesModalProps) {
  const { template, categorias, onClose, onSuccess } = props
  // Each starting value falls back to an empty string, so the inputs are controlled from the first
  // render. The category id is held as text because the select works with strings: 3 becomes '3',
  // and null or a missing template becomes ''. `submit` turns it back.
  const form = useWriteForm(
    () => ({
      tipo: template?.tipo ?? '',
      titulo_template: template?.titulo_template ?? '',
      mensaje_template: template?.mensaje_template ?? '',
      categoria_id: String(template?.categoria_id ?? ''),
    }),
    { of: template?.id ?? 'new', isEdit: template !== undefined, changedAt: template?.updated_at },
  )
  const { fields, errors, change, sendJson, busy } = form
  // Undefined until the first preview has been recorded, which is when the panel shows its
  // invitation to click. Later edits don't clear it, so the panel keeps the last generated result
  // until another preview succeeds.
  const [preview, setPreview] = useState<Preview>()
  // Kept apart from the form's `busy`, so a running preview disables its own button without
  // marking the form as saving.
  const previewing = useBusy<void>()
  const { titulo_template, mensaje_template } = fields
  // Deferring both texts lets React paint a keystroke first and rescan for variables in a later,
  // less urgent render. The badges can therefore trail the inputs by a moment.
  const variables = extractTemplateVariables(
    useDeferredValue(titulo_template),
    useDeferredValue(mensaje_template),
  )
  const submit = async () => {
    // The variables are extracted again from the current text, because the deferred list above may
    // still describe the text before the last keystroke. An empty category is sent as null, not as
    // 0, which is what `Number('')` would give; '3' is sent as 3.
    const body = {
      ...fields,
      categoria_id: fields.categoria_id ? Number(fields.categoria_id) : null,
      variables: extractTemplateVariables(titulo_template, mensaje_template),
    }
    const failed = 'Error al guardar el template'
    const outcome = template
      ? await sendJson('PUT', route('admin.notificaciones.templates.update', template.id), {
          body,
          success: 'Template actualizado',
          failed,
        })
      : await sendJson('POST', route('admin.notificaciones.templates.store'), {
          body,
          success: 'Template creado',
          failed,
        })
    // With any other outcome the modal stays open and the typed text is kept, so the user can
    // correct it and try again.
    if (outcome.kind === 'recorded') onSuccess()
  }
  // Sends the text as it stands in the form, saved or not, so a template can be previewed before
  // it exists. The whole request runs inside `previewing.run`, whose busy flag disables the
  // button.
  const showPreview = () =>
    previewing.run(async () => {
      const body = { titulo_template, mensaje_template, variables }
      const address = route('admin.notificaciones.templates.preview')
      const outcome = await writeJson<Preview>('POST', address, body, {
        failed: 'Error al generar la vista previa',
      })
      // A failed request leaves the earlier preview, or the invitation, in place.
      if (outcome.kind === 'recorded') setPreview(outcome.data)
    })
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={template ? 'Editar Template' : 'Nuevo Template'}
      submitText={template ? 'Actualizar' : 'Crear'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      className="phone:max-w-4xl"
      layout="grid grid-cols-1 items-start gap-6 lg:grid-cols-2"
      actions={
        <Button variant="outline" disabled={previewing.busy} onClick={() => void showPreview()}>
          <Eye /> Vista Previa
        </Button>
      }
      onSubmit={() => void submit()}
    >
      <div className="flex flex-col gap-4">
        <Field
          label="Tipo de notificación"
          required
          error={errors.tipo}
          hint="Identificador único del tipo de notificación"
        >
          <Input
            list="worded-kinds"
            placeholder="Ej: whatsapp_mensaje, ticket_creado..."
            value={fields.tipo}
            onChange={event => change({ tipo: event.target.value })}
          />
        </Field>
        <datalist id="worded-kinds">
          {WORDED_KINDS.map(kind => (
            <option key={kind} value={kind} />
          ))}
        </datalist>
        <Field label="Categoría" error={errors.categoria_id}>
          <NativeSelect
            value={fields.categoria_id}
            placeholder="Selecciona una categoría"
            options={categorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
            onChange={event => change({ categoria_id: event.target.value })}
          />
        </Field>
        <TextWithVariables
          label="Título del template"
          rows={1}
          maxLength={200}
          groups={VARIABLES}
          error={errors.titulo_template}
          hint="Usa { } para variables dinámicas"
          placeholder="Ej: Nuevo mensaje de {contacto_nombre}"
          value={titulo_template}
          onChange={text => change({ titulo_template: text })}
        />
        <TextWithVariables
          label="Mensaje del template"
          rows={4}
          maxLength={2000}
          groups={VARIABLES}
          error={errors.mensaje_template}
          placeholder="Ej: {contacto_nombre}: {mensaje_contenido}"
          value={mensaje_template}
          onChange={text => change({ mensaje_template: text })}
        />
        {variables.length > 0 && (
          <div>
            <p className="mb-1.5 font-medium text-muted-foreground text-sm">Variables detectadas</p>
            <div className="flex flex-wrap gap-1.5">
              {variables.map(name => (
                <Badge key={name} icon={null}>{`{${name}}`}</Badge>
              ))}
            </div>
          </div>
        )}
      </div>
      <section aria-label="Vista Previa" className="flex flex-col gap-3">
        <h3 className="font-semibold">Vista Previa</h3>
        {preview ? (
          <>
            <Shown title="Título:">{preview.titulo_preview}</Shown>
            <Shown title="Mensaje:">
              <span className="whitespace-pre-line">{preview.mensaje_preview}</span>
            </Shown>
            <Shown title="Variables de ejemplo utilizadas:">
              {Object.entries(preview.variables_ejemplo ?? {}).map(([name, value]) => (
                <span key={name} className="flex flex-wrap items-center gap-1.5 text-sm">
                  <code>{`{${name}}`}</code> <ArrowRight className="size-3" aria-label="→" /> {value}
                </span>
              ))}
            </Shown>
          </>
        ) : (
          <div className="flex flex-col items-center gap-2 rounded-md bg-muted p-8 text-center text-muted-foreground">
            <Eye className="size-6" aria-hidden />
            Haz clic en "Vista Previa" para ver cómo se verá tu template
          </div>
        )}
      </section>
    </FormDialog>
  )
}

/**
 * Frames one titled part of the preview; title, message and example variables all go through it so
 * that they look alike.
 */
const Shown = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <div className="rounded-md border border-border p-3">
    <p className="mb-1 text-muted-foreground text-sm">{title}</p>
    {children}
  </div>
)
