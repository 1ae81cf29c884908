/*
 * Loads the settings for overdue invoice alerts, lets them be edited and sends them back with a
 * PUT. The form is mounted inside Looked once the stored settings are there, and starts from them.
 * From then on AlertForm keeps the last known record, while useWriteForm supplies the edited
 * fields, their errors, the draft and the sending. A recorded save replaces that record with what
 * the server answered.
 */
import { Head } from '@inertiajs/react'
import { BellRing } from 'lucide-react'
import { useState } from 'react'
import type { OverdueInvoiceAlertConfig } from '@/finance/model/alerts'
import { useLookup } from '@/lib/useLookup'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { SwitchField } from '@/ui/Switch'

/**
 * The handler casts the chosen value to the type of canal_facturas_vencidas without checking it,
 * so values listed here must belong to that type.
 */
const CHANNELS = [
  { value: 'textmebot', label: 'Solo WhatsApp (TextMeBot)' },
  { value: 'gmail', label: 'Solo Email (Gmail/Microsoft)' },
  { value: 'ambos', label: 'WhatsApp y Email (Ambos)' },
]
/**
 * As with CHANNELS, the cast in the handler relies on these values belonging to the type of
 * tipo_contacto_factura.
 */
const CONTACTS = [
  { value: 'comercial', label: 'Contacto Comercial' },
  { value: 'admin', label: 'Contacto Administrativo' },
  { value: 'tecnico', label: 'Contacto Técnico' },
  { value: 'todos', label: 'Todos los Contactos' },
]

/**
 * Shape of both answers, the lookup's and the save's.
 */
type Reply = { configuracion: OverdueInvoiceAlertConfig }

export default function NotificacionesIndex() {
  useNeverWaits()
  // Looked gets a copy of this in which any error is replaced by one fixed sentence; without an
  // error the falsy value passes through, so no failure is shown.
  const settings = useLookup<Reply>(route('finanzas.configuracion.notificaciones.show'))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración de Notificaciones"
          subtitle="Configura las alertas automáticas para facturas vencidas"
          icon={<BellRing />}
        />
      }
    >
      <Head title="Configuración de Notificaciones" />
      <div className="flex max-w-2xl flex-col gap-4">
        <Alert>
          Las notificaciones se envían automáticamente todos los días a las 8:00 AM. El sistema revisará las
          facturas vencidas y enviará alertas según tu configuración.
        </Alert>
        {/* Without the stored settings nothing may be saved: it would take their place. */}
        <Looked of={{ ...settings, error: settings.error && 'Error al cargar configuración' }}>
          {({ configuracion }) => <AlertForm stored={configuracion} />}
        </Looked>
      </div>
    </AppLayout>
  )
}

function AlertForm({ stored }: { stored: OverdueInvoiceAlertConfig }) {
  // stored is read at the first mount alone. A later change of that prop would not reach the form,
  // which moves on through setRecord after a save.
  const [record, setRecord] = useState(stored)
  const form = useWriteForm(record, { isEdit: true })
  // change takes just the fields that differ. Turning the notifications off hides the other fields
  // but leaves their values alone, so they are back when it is turned on again.
  const { fields, errors, change, sendJson, busy } = form
  const save = async () => {
    const outcome = await sendJson<Reply>('PUT', route('finanzas.configuracion.notificaciones.update'), {
      success: 'Configuración guardada exitosamente',
      failed: 'Error al guardar configuración',
    })
    // The server's version becomes the new record, so the form goes on from what was really
    // stored. Any other outcome, or an answer without configuracion, leaves the record as it was.
    if (outcome.kind === 'recorded' && outcome.data.configuracion) setRecord(outcome.data.configuracion)
  }
  // Cuts to a whole number and falls back to usual where parseInt gives NaN or 0. '12.7' gives 12
  // and '' gives usual. For the days usual is 0, so a typed 0 survives; for the number of
  // notifications it is 1, so a typed 0 becomes 1.
  const whole = (text: string, usual: number) => Number.parseInt(text, 10) || usual
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onSubmit={event => {
        // Without this the browser would submit the form itself and load the page anew, and the
        // JSON request would be lost.
        event.preventDefault()
        // The handler does not wait for the promise; busy on the submit button shows that the
        // sending is under way.
        void save()
      }}
    >
      {form.draft && <DraftNotice {...form.draft} />}
      <Card title="Notificaciones de Facturas Vencidas" className="flex flex-col gap-4">
        <p className="text-muted-foreground">
          Recibe alertas automáticas cuando una factura vence y no ha sido cobrada
        </p>
        <SwitchField
          label="Activar Notificaciones"
          description="Habilita el envío automático de alertas"
          checked={fields.notificar_facturas_vencidas}
          onCheckedChange={notificar_facturas_vencidas => change({ notificar_facturas_vencidas })}
        />
        {fields.notificar_facturas_vencidas && (
          <>
            <Field
              label="Canal de Notificación"
              hint="Elige cómo quieres recibir las alertas"
              error={errors.canal_facturas_vencidas}
            >
              <NativeSelect
                value={fields.canal_facturas_vencidas}
                options={CHANNELS}
                onChange={event =>
                  change({
                    canal_facturas_vencidas: event.target
                      .value as OverdueInvoiceAlertConfig['canal_facturas_vencidas'],
                  })
                }
              />
            </Field>
            <Field
              label="Días de Anticipación"
              hint="0 = notificar el día del vencimiento. Mayor a 0 = notificar X días antes del vencimiento"
              error={errors.dias_antes_vencimiento}
            >
              <Input
                type="number"
                min={0}
                max={365}
                value={fields.dias_antes_vencimiento}
                onChange={event => change({ dias_antes_vencimiento: whole(event.target.value, 0) })}
              />
            </Field>
            <Field
              label="Tipo de Contacto de Facturación"
              hint="El sistema enviará las notificaciones al email/teléfono principal de cada empresa cliente (CRM)"
              error={errors.tipo_contacto_factura}
            >
              <NativeSelect
                value={fields.tipo_contacto_factura}
                options={CONTACTS}
                onChange={event =>
                  change({
                    tipo_contacto_factura: event.target
                      .value as OverdueInvoiceAlertConfig['tipo_contacto_factura'],
                  })
                }
              />
            </Field>
            <Field
              label="Cantidad de Notificaciones a Enviar"
              hint="Se enviará 1 notificación por día (solo días hábiles, excluyendo sábados y domingos) hasta alcanzar este número"
              error={errors.cantidad_notificaciones}
            >
              <Input
                type="number"
                min={1}
                max={50}
                value={fields.cantidad_notificaciones}
                onChange={event => {
                  // Kept for the callback in the next frame, which selects the text of this same
                  // input.
                  const { target } = event
                  // Emptying the box stores 1 at once, and React writes that 1 into it. The
                  // selection waits for the next frame, when the 1 is there to be selected; made
                  // right now, it would be lost when the value is replaced. The next digit typed
                  // then takes the place of the 1.
                  change({ cantidad_notificaciones: whole(target.value, 1) })
                  // Typing 25 over the 1 that stands in makes 25, not 125.
                  if (!Number.parseInt(target.value, 10)) requestAnimationFrame(() => target.select())
                }}
              />
            </Field>
          </>
        )}
      </Card>
      <div className="flex justify-end">
        <SubmitButton busy={busy} busyText="Guardando...">
          Guardar Configuración
        </SubmitButton>
      </div>
    </form>
  )
}
