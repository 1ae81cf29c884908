/*
 * Lets a company choose which action buttons its users see in the chat input, with one switch for
 * each entry of `CHAT_BUTTONS`. The stored choice becomes a full map of booleans, the switches
 * edit that map, and submitting sends it whole.
 */
import { buttonMap, CHAT_BUTTONS } from '@/messaging/officialInbox/settings/chatButtons'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { SwitchField } from '@/ui/Switch'

export function BotonesChat({ stored }: { stored: Record<string, boolean> | null }) {
  // `buttonMap` gives every listed button a boolean, also when nothing is stored, which is why the
  // switches can read `botones[key]` without a check. With `{ sticker: false }` stored, only the
  // sticker switch starts off.
  const form = useWriteForm(() => ({ botones: buttonMap(stored) }), { isEdit: true })
  const { botones } = form.fields
  // Each switch copies the current map and replaces its own key, so the others keep their state.
  return (
    <Card title="Botones del Chat">
      <form
        className="flex flex-col gap-4"
        onSubmit={event => {
          event.preventDefault()
          const url = route('whatsapp.chat-oficial.configuracion.botones.store')
          // Keeps the page where it is after the visit, since this card stands below the
          // assignment rules.
          void form.send('POST', url, { preserveScroll: true })
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        <p className="text-muted-foreground">
          Controla qué botones de acción están visibles en el input del chat para todos los usuarios de tu
          empresa.
        </p>
        <div className="grid grid-cols-3 gap-x-6 gap-y-4 max-desk:grid-cols-2 max-phone:grid-cols-1">
          {CHAT_BUTTONS.map(({ key, label, description }) => (
            <SwitchField
              key={key}
              label={label}
              description={description}
              checked={botones[key]!}
              onCheckedChange={isOn => form.change(now => ({ botones: { ...now.botones, [key]: isOn } }))}
            />
          ))}
        </div>
        <SubmitButton busy={form.busy} className="self-end max-phone:w-full">
          Guardar configuración
        </SubmitButton>
      </form>
    </Card>
  )
}
