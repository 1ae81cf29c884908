/*
 * Builds the settings page for the alert mails, with one tab to edit and one to preview. The
 * stored configuration is completed by withUsual and then split: the recipients go to a card that
 * saves each change by itself, the rest to a form that is saved as a whole. The settings tab is
 * merely hidden when left, whereas the preview tab is mounted on entry and dropped on leaving.
 * Without a linked Gmail account a warning is shown, but nothing is locked.
 */
import { Head } from '@inertiajs/react'
import { Eye, MailWarning, Save, Settings } from 'lucide-react'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { Recipients } from '@/servicedesk/alerts/Recipients'
import { TestMails } from '@/servicedesk/alerts/TestMails'
import { TicketPreview } from '@/servicedesk/alerts/TicketPreview'
import { type AlertEmailConfig, type AlertTicket, withUsual } from '@/servicedesk/model/alerts'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * Every prop is optional: a missing configuration is handled by withUsual, missing ticket lists
 * become empty ones, and a missing `gmailConfigurado` counts as not configured.
 */
type AccionesIndexProps = {
  configuracionAlertas?: Partial<AlertEmailConfig> | null
  gmailConfigurado?: boolean
  previewTickets?: AlertTicket[]
  previewTicketsDelDia?: AlertTicket[]
}

/**
 * The page compares the chosen tab with these `value` strings literally, so renaming one here also
 * means changing the matching test in the markup, or its panel would never show.
 */
const TABS = [
  { value: 'alertas', label: 'Alertas', icon: <Settings /> },
  { value: 'vista_previa', label: 'Vista previa', icon: <Eye /> },
]
/**
 * The value 'dias_especificos' is also what makes the form show its weekday boxes.
 */
const FREQUENCIES = [
  { value: 'diario', label: 'Todos los días' },
  { value: 'dias_especificos', label: 'Días específicos' },
]
/**
 * The order carries meaning: a day is stored as its position plus one, so Lun is 1 and Dom is 7.
 * Moving an entry would change what the stored numbers mean.
 */
const DAYS = ['Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb', 'Dom']

/** The mails that tell the desk of overdue tickets and of those of the day. */
export default function AccionesIndex(props: AccionesIndexProps) {
  useNeverWaits()
  const { configuracionAlertas, gmailConfigurado = false } = props
  const [tab, setTab] = useTabInAddress(TABS)
  // The recipients are taken out here, so `start` holds just what the form edits. Left in, saving
  // the form could send back an old list over changes made meanwhile in the recipients card.
  const { emails_destinatarios: recipients, ...start } = withUsual(configuracionAlertas)
  // The previews start from the tickets sent with the page. As they are unmounted with their tab,
  // a full list loaded there is gone after a switch, and the first ones show again.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Alertas por Correo"
          subtitle="Tickets vencidos y del día"
          icon={<MailWarning />}
          tabs={{ value: tab, onChange: setTab, items: TABS }}
        />
      }
    >
      <Head title="Alertas por Correo" />
      {!gmailConfigurado && (
        <Alert tone="warning">
          La cuenta de Gmail no está configurada: puedes guardar las alertas, pero no saldrán hasta que
          alguien la vincule en su perfil.
        </Alert>
      )}
      {/* What is typed stays while the previews are looked at. */}
      <div hidden={tab !== 'alertas'}>
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[3fr_2fr]">
          <SettingsForm start={start} />
          <Recipients stored={recipients} />
        </div>
      </div>
      {tab === 'vista_previa' && (
        <>
          <TestMails />
          <TicketPreview
            title="Tickets vencidos"
            address={route('qpl.acciones.tickets-vencidos')}
            failed="Error al cargar los tickets"
            first={props.previewTickets ?? []}
          />
          <TicketPreview
            title="Tickets del día"
            address={route('qpl.acciones.tickets-del-dia')}
            failed="Error al cargar los tickets del día"
            first={props.previewTicketsDelDia ?? []}
          />
        </>
      )}
    </AppLayout>
  )
}

/**
 * Keeps the recipients out of the form by type as well, so a field for them here would fail to
 * compile.
 */
type SettingsValues = Omit<AlertEmailConfig, 'emails_destinatarios'>

/**
 * Edits all settings except the recipients in one form and posts them together on submit. The
 * small helpers below each build one kind of field, tying value, error and change to the same
 * field name; their name unions limit them to fields of the fitting type.
 */
function SettingsForm({ start }: { start: SettingsValues }) {
  const form = useWriteForm<SettingsValues>(() => start, { isEdit: true })
  const { fields, errors, change } = form
  // No values are passed here: `sendJson` belongs to the form and gets just the method, the
  // address and the two messages.
  const submit = () =>
    form.sendJson('POST', route('qpl.acciones.guardar-configuracion'), {
      success: 'Configuración guardada correctamente',
      failed: 'Error al guardar configuración',
    })
  // Adds or removes one day, working from the values handed to the callback rather than those of
  // this render. The numeric sort keeps the week in order whatever the order of the clicks: with
  // [1, 5] stored, ticking Mié gives [1, 5, 3] and then [1, 3, 5]. Both branches build a new
  // array, so the one in state is not altered.
  const toggleDay = (day: number, isOn: boolean) =>
    change(now => ({
      dias_envio: isOn
        ? [...now.dias_envio, day].sort((a, b) => a - b)
        : now.dias_envio.filter(other => other !== day),
    }))
  // The computed key widens to a plain string in TypeScript, which is why the change needs the
  // cast; the same holds for the helpers below.
  const flag = (
    name: 'incluir_vencidos' | 'incluir_proximos_vencer' | 'incluir_sin_gestion',
    label: string,
  ) => (
    <CheckboxField
      label={label}
      checked={fields[name]}
      onCheckedChange={isOn => change({ [name]: isOn } as Partial<SettingsValues>)}
    />
  )
  const text = (name: 'asunto_email' | 'asunto_email_tickets_del_dia') => (
    <Field label="Asunto" error={errors[name]}>
      <Input
        value={fields[name]}
        onChange={event => change({ [name]: event.target.value } as Partial<SettingsValues>)}
      />
    </Field>
  )
  // Opening message of one of the two mails. The overdue mail and the mail of the day have
  // separate fields, so a text written for one does not reach the other.
  const intro = (name: 'mensaje_intro' | 'mensaje_intro_tickets_del_dia') => (
    <Field label="Mensaje de apertura" error={errors[name]}>
      <Textarea
        rows={4}
        value={fields[name]}
        onChange={event => change({ [name]: event.target.value } as Partial<SettingsValues>)}
      />
    </Field>
  )
  // A number input reports its value as text, so it is converted before it is stored; an emptied
  // box becomes 0, as Number('') is 0. `least` sets the lower end for the input's arrows, while
  // typed values are not held back by the browser, because the form is `noValidate`.
  const days = (name: 'dias_anticipacion' | 'dias_sin_gestion', label: string, least: number) => (
    <Field label={label} error={errors[name]}>
      <Input
        type="number"
        min={least}
        value={fields[name]}
        onChange={event => change({ [name]: Number(event.target.value) } as Partial<SettingsValues>)}
      />
    </Field>
  )
  // Switching to daily sending hides the weekday boxes but changes `frecuencia_envio` alone. The
  // chosen days stay in the form and are there again when specific days are picked once more.
  return (
    <form
      noValidate
      className="flex min-w-0 flex-col gap-4"
      onSubmit={event => {
        // Stops the browser's own submit, which would load a page and lose the form's state.
        event.preventDefault()
        void submit()
      }}
    >
      {form.draft && <DraftNotice {...form.draft} />}
      <Card title="Envío" className="flex flex-col gap-4">
        <SwitchField
          label="Alertas activas"
          description="Los correos salen solos a la hora indicada"
          checked={fields.alertas_activas}
          onCheckedChange={alertas_activas => change({ alertas_activas })}
        />
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Hora de envío" error={errors.hora_envio}>
            <Input
              type="time"
              value={fields.hora_envio}
              onChange={event => change({ hora_envio: event.target.value })}
            />
          </Field>
          <Field label="Frecuencia" error={errors.frecuencia_envio}>
            <NativeSelect
              value={fields.frecuencia_envio}
              options={FREQUENCIES}
              onChange={event => change({ frecuencia_envio: event.target.value })}
            />
          </Field>
        </div>
        {fields.frecuencia_envio === 'dias_especificos' && (
          <fieldset>
            <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Días de envío</legend>
            <div className="flex flex-wrap gap-x-4 gap-y-2">
              {DAYS.map((name, index) => (
                <CheckboxField
                  key={name}
                  label={name}
                  checked={fields.dias_envio.includes(index + 1)}
                  onCheckedChange={isOn => toggleDay(index + 1, isOn)}
                />
              ))}
            </div>
            {errors.dias_envio && (
              <p role="alert" className="mt-1 text-error-ink text-xs">
                {errors.dias_envio}
              </p>
            )}
          </fieldset>
        )}
      </Card>
      <Card title="Tickets vencidos" className="flex flex-col gap-4">
        <div className="flex flex-col gap-2">
          {flag('incluir_vencidos', 'Vencidos: su visita ya debía hacerse')}
          {flag('incluir_proximos_vencer', 'Próximos a vencer')}
          {flag('incluir_sin_gestion', 'Sin gestión')}
        </div>
        <div className="grid gap-4 phone:grid-cols-2">
          {days('dias_anticipacion', 'Días de anticipación', 0)}
          {days('dias_sin_gestion', 'Días sin gestión', 1)}
        </div>
        {text('asunto_email')}
        {intro('mensaje_intro')}
      </Card>
      <Card title="Tickets del día" className="flex flex-col gap-4">
        <SwitchField
          label="Enviar también los tickets del día"
          checked={fields.incluir_tickets_del_dia}
          onCheckedChange={incluir_tickets_del_dia => change({ incluir_tickets_del_dia })}
        />
        {text('asunto_email_tickets_del_dia')}
        {intro('mensaje_intro_tickets_del_dia')}
      </Card>
      <SubmitButton busy={form.busy} className="self-end max-phone:self-stretch">
        <Save /> Guardar configuración
      </SubmitButton>
    </form>
  )
}
