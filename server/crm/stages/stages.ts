/*
 * Sets up the screens for listing, creating, editing and deleting deal stages through the shared
 * `resource`, with rules for the form and two hooks that keep stages consistent on saving and on
 * removing.
 */
import type { PipelineStage } from '@/crm/model/deals'
import { linked } from '../../core/lists'
import { refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { flag, integer, matches, max, min, optional, required } from '../../core/validation'
import { MAY } from '../permissions'
import { deals, pipelineStages } from '../records'

export default resource<PipelineStage>('crm.etapas', {
  records: pipelineStages,
  permission: MAY.seeStages,
  screens: {
    index: 'crm/stages/CrmStagesIndex',
    create: 'crm/stages/CrmStageCreate',
    edit: 'crm/stages/CrmStageEdit',
  },
  shape: linked,
  sort: 'orden',
  rules: {
    nombre: [required, max(100)],
    color: [optional, matches(/^#[0-9a-f]{6}$/i)],
    probabilidad_default: [required, integer, min(0), max(100)],
    orden: [required, integer, min(1), max(1000)],
    es_cierre: [flag],
    es_ganado: [flag],
    habilitado: [flag],
  },
  labels: { probabilidad_default: 'probabilidad' },
  // A won stage must also be a closing one: won without closing is stored as not won. A missing
  // colour becomes the same blue as the default of the collection.
  saving: ({ color, ...values }) => ({
    ...values,
    color: color ?? '#3b82f6',
    es_ganado: values.es_cierre === true && values.es_ganado === true,
  }),
  // Deals refer to a stage by `clave`, not by id, so removing a stage in use would leave them with
  // a key that has no record. A stage without a key counts 0 deals.
  removing: ({ clave }) => {
    const count = clave ? deals.count({ etapa: clave }) : 0
    if (count > 0)
      throw refused(
        `No se puede eliminar: ${count === 1 ? 'un negocio está' : `${count} negocios están`} en esta etapa.`,
      )
  },
  texts: {
    stored: 'Etapa creada exitosamente.',
    updated: 'Etapa actualizada exitosamente.',
    destroyed: 'Etapa eliminada exitosamente.',
  },
})
