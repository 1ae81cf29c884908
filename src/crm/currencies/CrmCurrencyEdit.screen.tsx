/*
 * Edits an existing currency: its saved values fill the form, CurrencyFields changes them, and
 * submitting puts them to the update route for its id.
 */
import { CurrencyFields, fieldsOf } from '@/crm/currencies/CurrencyFields'
import type { Currency } from '@/crm/model/deals'
import { SettingForm } from '@/crm/settings/SettingForm'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function CrmCurrencyEdit({ moneda }: { moneda: Currency }) {
  const { isOnline } = useOnlineStatus()
  // The form starts from the saved currency. The titles below read moneda and not the fields, so
  // they keep naming the saved currency while somebody types.
  const form = useWriteForm(fieldsOf(moneda), { isEdit: true })
  const { fields, errors, change, send, busy } = form
  return (
    <SettingForm
      title="Editar Moneda"
      subtitle={`Modificando: ${moneda.nombre} (${moneda.codigo})`}
      tab={`Editar Moneda - ${moneda.codigo}`}
      cardTitle="Información de la Moneda"
      submitText="Actualizar Moneda"
      listHref={route('crm.monedas.index')}
      isOnline={isOnline}
      busy={busy}
      draft={form.draft}
      onSubmit={() => send('PUT', route('crm.monedas.update', moneda.id))}
    >
      <CurrencyFields fields={fields} errors={errors} disabled={!isOnline} onChange={change} />
    </SettingForm>
  )
}
