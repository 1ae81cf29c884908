/*
 * Shows the form for a new stage and posts it to the store route. Called without a stage, fieldsOf
 * gives the starting values. useWriteForm holds them, StageFields reports edits through change,
 * and sentFields turns the number texts into numbers at the moment of sending.
 */
import { SettingForm } from '@/crm/settings/SettingForm'
import { fieldsOf, StageFields, sentFields } from '@/crm/stages/StageFields'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function CrmStageCreate() {
  const { isOnline } = useOnlineStatus()
  const { fields, errors, change, send, busy, draft } = useWriteForm(fieldsOf())
  return (
    <SettingForm
      title="Nueva Etapa"
      subtitle="Crear una nueva etapa para el pipeline de ventas"
      cardTitle="Información de la Etapa"
      submitText="Guardar Etapa"
      listHref={route('crm.etapas.index')}
      isOnline={isOnline}
      busy={busy}
      draft={draft}
      onSubmit={() => send('POST', route('crm.etapas.store'), { data: sentFields(fields) })}
    >
      <StageFields fields={fields} errors={errors} disabled={!isOnline} onChange={change} />
    </SettingForm>
  )
}
