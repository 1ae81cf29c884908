/*
 * Opens the stage form filled from an existing stage and sends it with PUT to the route of that
 * stage's id. The subtitle and the browser's title read the etapa prop and not the fields, so they
 * don't follow what is being typed.
 */
import type { PipelineStage } from '@/crm/model/deals'
import { SettingForm } from '@/crm/settings/SettingForm'
import { fieldsOf, StageFields, sentFields } from '@/crm/stages/StageFields'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function CrmStageEdit({ etapa }: { etapa: PipelineStage }) {
  const { isOnline } = useOnlineStatus()
  // Copies the stage into form values, so an orden of 3 becomes the text '3' and typing leaves
  // etapa itself untouched.
  const form = useWriteForm(fieldsOf(etapa), { isEdit: true })
  const { fields, errors, change, send, busy } = form
  return (
    <SettingForm
      title="Editar Etapa"
      subtitle={`Modificando: ${etapa.nombre}`}
      tab={`Editar Etapa - ${etapa.nombre}`}
      cardTitle="Información de la Etapa"
      submitText="Actualizar Etapa"
      listHref={route('crm.etapas.index')}
      isOnline={isOnline}
      busy={busy}
      draft={form.draft}
      onSubmit={() => send('PUT', route('crm.etapas.update', etapa.id), { data: sentFields })}
    >
      <StageFields fields={fields} errors={errors} disabled={!isOnline} onChange={change} />
    </SettingForm>
  )
}
