/*
 * Offers an empty currency form and posts it to the store route. useWriteForm owns the values and
 * errors, CurrencyFields shows them and reports changes back, and SettingForm provides the frame
 * and the submit.
 */
import { CurrencyFields, fieldsOf } from '@/crm/currencies/CurrencyFields'
import { SettingForm } from '@/crm/settings/SettingForm'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function CrmCurrencyCreate() {
  const { isOnline } = useOnlineStatus()
  // Without a currency, fieldsOf gives the symbol "$", enabled and not default.
  const { fields, errors, change, send, busy, draft } = useWriteForm(fieldsOf())
  return (
    <SettingForm
      title="Nueva Moneda"
      subtitle="Agregar una nueva moneda al sistema"
      cardTitle="Información de la Moneda"
      submitText="Guardar Moneda"
      listHref={route('crm.monedas.index')}
      isOnline={isOnline}
      busy={busy}
      draft={draft}
      onSubmit={() => send('POST', route('crm.monedas.store'))}
    >
      <CurrencyFields fields={fields} errors={errors} disabled={!isOnline} onChange={change} />
    </SettingForm>
  )
}
