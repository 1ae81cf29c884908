import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'

/** Which incident a step works on: the flow's own unless another is named. */
export const IncidentKey = () => (
  <TextKey
    name="incidente_id"
    label="ID del Incidente"
    mono
    placeholder="{{incidente_id}}"
    hint="Deja vacio para usar {{incidente_id}} automaticamente."
  />
)
