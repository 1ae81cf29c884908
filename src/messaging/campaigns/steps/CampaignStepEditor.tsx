/*
 * Draws the form for a single campaign step and keeps no state of its own. Values come in through
 * `paso`, and each change goes straight back through `onUpdate` with the step's index, so the
 * parent must store it and render again for the input to show it. The channel decides which
 * content fields appear: subject and body for e-mail, a template for anything else. Once a step
 * has been sent, its fields are locked and its delete button is gone.
 */
import { Mail, MessageCircle, Trash2 } from 'lucide-react'
import { CampanaEmailEditor } from '@/messaging/campaigns/steps/CampanaEmailEditor'
import { type CampaignKind, type CampaignStep, sendConditions } from '@/messaging/model/campaigns'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { WholeNumberInput } from '@/ui/WholeNumberInput'

/**
 * The part of a template that the select needs. The language is put into the label, "nombre
 * (idioma)", so that templates sharing a name in different languages can be told apart.
 */
export type StepTemplate = { id: number; nombre: string; idioma: string }

type CampaignStepEditorProps = {
  /**
   * `numero_paso` within it is for display and for accessible labels. Callbacks and error lookups
   * use `index` instead.
   */
  paso: CampaignStep
  /**
   * Zero-based place in the parent's list. At 0 the condition and both waits are hidden, since
   * nothing goes before the first message; from 1 on they are shown.
   */
  index: number
  /**
   * The kind of the whole campaign. Only "mixta" brings up the channel select; with other kinds
   * the step's `canal` is used as it stands.
   */
  tipo: CampaignKind
  /**
   * Keyed by the full path of a field, so the parent can pass the same object to every step.
   */
  errors: Partial<Record<string, string>>
  /**
   * When empty, the select holds a single disabled entry and a hint explains how to get a first
   * template. As that entry cannot be picked, its text value never reaches the conversion to a
   * number.
   */
  whatsappTemplates: StepTemplate[]
  /**
   * The type parameter ties the value to the field: `dias_espera` takes a number and will not
   * accept a string. Each call reports one field. Switching `canal` therefore reports the channel
   * alone, and this component leaves the subject, body and template of the step untouched.
   */
  onUpdate: <Name extends keyof CampaignStep>(index: number, field: Name, value: CampaignStep[Name]) => void
  onDelete: (index: number) => void
  /**
   * Lets the parent keep a step from being removed, for instance the last one left. It is not
   * enough by itself, because a sent step has no delete button even when this is true.
   */
  canDelete: boolean
  /** Some recipients have it already. */
  isSent?: boolean
}

/**
 * Channels for a single step. There is no "mixta" here: that describes a campaign, whereas one
 * message goes out by one channel.
 */
const CHANNELS = [
  { value: 'email', label: 'Email' },
  { value: 'whatsapp', label: 'WhatsApp' },
]

/** One message of a campaign: when it goes out, by which channel, and what it says. */
export function CampaignStepEditor(props: CampaignStepEditorProps) {
  // `isSent` counts as false when left out. It is used twice for locking: the fieldset disables
  // the native controls inside it, and the e-mail editor is also given the flag directly, so its
  // own buttons and text area know of it.
  const {
    paso,
    index,
    tipo,
    errors,
    whatsappTemplates,
    onUpdate,
    onDelete,
    canDelete,
    isSent = false,
  } = props
  const { numero_paso, canal, asunto } = paso
  // Builds the key from the list index, not from the number shown. For the subject of the second
  // step, index 1, it reads `errors['pasos.1.asunto']`. After a step is removed, later indexes
  // shift, so errors kept from before would point at a different step.
  const errorOf = (field: keyof CampaignStep) => errors[`pasos.${index}.${field}`]
  // Anything but "email" gets the message icon, the same split that chooses between the e-mail
  // fields and the template select below.
  const ChannelIcon = canal === 'email' ? Mail : MessageCircle
  return (
    <section className="card flex flex-col gap-4 p-4" aria-label={`Paso ${numero_paso}`}>
      <header className="flex items-start gap-3">
        <span className="flex size-8 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink">
          {numero_paso}
        </span>
        <div className="min-w-0 flex-1">
          <h3 className="flex flex-wrap items-center gap-2 font-semibold">
            Paso {numero_paso}
            <ChannelIcon className="size-4 text-muted-foreground" aria-hidden />
            {index === 0 && <Badge>Primer envío</Badge>}
          </h3>
          {canal === 'email' && asunto && <p className="truncate text-muted-foreground">Asunto: {asunto}</p>}
        </div>
        {canDelete && !isSent && (
          <Button
            variant="ghost"
            size="icon"
            className="text-error-ink"
            aria-label={`Eliminar el paso ${numero_paso}`}
            title="Eliminar paso"
            onClick={() => onDelete(index)}
          >
            <Trash2 />
          </Button>
        )}
      </header>
      {isSent && <Alert>Este paso ya se envió a algunos destinatarios: los demás recibirán lo mismo.</Alert>}
      {/* A press in a switched off set of fields does nothing, whatever they are. */}
      <fieldset disabled={isSent} className="flex min-w-0 flex-col gap-4 disabled:opacity-70">
        {index > 0 && (
          <div className="grid gap-4 rounded-md bg-muted p-3 phone:grid-cols-3">
            <Field label="Condición de envío" error={errorOf('condicion_tipo')}>
              <NativeSelect
                value={paso.condicion_tipo}
                options={sendConditions}
                onChange={event =>
                  onUpdate(index, 'condicion_tipo', event.target.value as CampaignStep['condicion_tipo'])
                }
              />
            </Field>
            <Field label="Esperar días" error={errorOf('dias_espera')}>
              <WholeNumberInput
                min={0}
                max={90}
                value={paso.dias_espera}
                onChange={days => onUpdate(index, 'dias_espera', days)}
              />
            </Field>
            <Field label="Esperar horas" error={errorOf('horas_espera')}>
              <WholeNumberInput
                min={0}
                max={23}
                value={paso.horas_espera ?? 0}
                onChange={hours => onUpdate(index, 'horas_espera', hours)}
              />
            </Field>
          </div>
        )}
        {tipo === 'mixta' && (
          <Field label="Canal de este paso" className="phone:w-50" error={errorOf('canal')}>
            <NativeSelect
              value={canal}
              options={CHANNELS}
              onChange={event => onUpdate(index, 'canal', event.target.value as CampaignStep['canal'])}
            />
          </Field>
        )}
        {canal === 'email' ? (
          <>
            <Field label="Asunto" required error={errorOf('asunto')}>
              <Input
                value={asunto ?? ''}
                placeholder="Ej: ¿Pudimos ayudarte con tu consulta?"
                onChange={event => onUpdate(index, 'asunto', event.target.value)}
              />
            </Field>
            <CampanaEmailEditor
              required
              height={350}
              value={paso.cuerpo_html ?? ''}
              error={errorOf('cuerpo_html')}
              disabled={isSent}
              onChange={html => onUpdate(index, 'cuerpo_html', html)}
            />
          </>
        ) : (
          <Field
            label="Plantilla de WhatsApp"
            required
            error={errorOf('whatsapp_template_id')}
            hint={
              !whatsappTemplates.length && (
                <NothingToChoose
                  prop="whatsappTemplates"
                  permission="gestionar plantillas whatsapp"
                  href={route('whatsapp.chat-oficial.plantillas.create')}
                  linkText="Crea la primera"
                >
                  Todavía no hay plantillas aprobadas sin variables ni archivos.
                </NothingToChoose>
              )
            }
          >
            <NativeSelect
              value={paso.whatsapp_template_id ?? ''}
              placeholder="Seleccionar plantilla aprobada"
              options={
                whatsappTemplates.length
                  ? whatsappTemplates.map(({ id, nombre, idioma }) => ({
                      value: id,
                      label: `${nombre} (${idioma})`,
                    }))
                  : [{ value: 'ninguna', label: 'No hay plantillas aprobadas', disabled: true }]
              }
              onChange={event =>
                onUpdate(
                  index,
                  'whatsapp_template_id',
                  event.target.value ? Number(event.target.value) : null,
                )
              }
            />
          </Field>
        )}
      </fieldset>
    </section>
  )
}
