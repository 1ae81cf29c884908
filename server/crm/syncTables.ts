import { LOCAL_NAMES, localRow } from '@/crm/model/localNames'
import type { Collection, Stored } from '../core/records'
import { MODULE_PERMISSIONS, syncTable } from '../offline/syncSources'
import { companies, contacts, deals, pipelineStages, tasks } from './records'

function sync<T extends Stored>(table: keyof typeof LOCAL_NAMES, records: Collection<T>) {
  const permission = MODULE_PERMISSIONS.crm
  syncTable(table, {
    records,
    permission,
    changedBy: permission,
    toRow: localRow(table),
    toRecord: row =>
      Object.fromEntries(
        Object.entries(LOCAL_NAMES[table]).map(([column, field]) => [field, asField(column, row[column])]),
      ),
  })
}

const asField = (column: string, value: unknown) =>
  column === 'activo' && value !== undefined ? Boolean(value) : value

sync('crm_empresas', companies)
sync('crm_contactos', contacts)
sync('crm_deals', deals)
sync('crm_tareas', tasks)
sync('crm_etapas', pipelineStages)
