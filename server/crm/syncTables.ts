import { type LOCAL_NAMES, localRow } from '@/crm/model/localNames'
import type { Collection, Stored } from '../core/records'
import { syncTable } from '../offline/syncSources'
import { OWNERS } from './activities/owners'
import { MAY } from './permissions'
import { activities, companies, contacts, deals, pipelineStages, tasks } from './records'

/** Phones only read them here. Their changes take the way of the screens, which knows what may be deleted. */
const sync = <T extends Stored>(
  table: keyof typeof LOCAL_NAMES,
  records: Collection<T>,
  permission: string | string[],
) => syncTable(table, { records, permission, toRow: localRow(table) })

sync('crm_empresas', companies, OWNERS.empresa.permission)
sync('crm_contactos', contacts, OWNERS.contacto.permission)
sync('crm_deals', deals, OWNERS.deal.permission)
sync('crm_tareas', tasks, MAY.seeAgenda)
sync('crm_etapas', pipelineStages, [MAY.seeStages, OWNERS.deal.permission])
// No screen of a phone shows them, and who may read one depends on what it is about.
syncTable('crm_actividades', { records: activities, permission: [] })
