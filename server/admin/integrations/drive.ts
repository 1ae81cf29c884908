/*
 * Lists the Drive folders kept in `driveFolders` one level at a time, and creates new ones there.
 * Both routes go through `demandAccount` before anything else, which reads the linked accounts
 * from the settings, so no folder is read or written while no Google account is linked. `shown`
 * turns a stored record into the `DriveFolder` that the answers carry, with its id as text.
 */
import type { DriveFolder } from '@/admin/model/integrations'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { get, post } from '../../core/routes'
import { idOf, max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { driveFolders } from '../records'
import { linkedAccounts } from './settings'

const shown = ({ id, nombre, created_at }: Saved<{ id: number; nombre: string }>): DriveFolder => ({
  id: String(id),
  name: nombre,
  createdTime: created_at,
})

function demandAccount() {
  if (!linkedAccounts().google.connected) throw refused('Vincula primero la cuenta de Google.')
}

export default [
  get('admin.drive.carpetas', { path: '/admin/drive/carpetas', permission: MAY.seeSettings }, ({ query }) => {
    demandAccount()
    // Without `parent` the top level is listed, the folders whose `padre_id` is null. A given
    // parent is looked up first, so an unknown one fails instead of looking like an empty folder.
    const parent = query.parent ? driveFolders.findOrFail(String(query.parent)).id : null
    return { success: true, folders: driveFolders.where({ padre_id: parent }).map(shown) }
  }),

  post(
    'admin.drive.carpetas.crear',
    { path: '/admin/drive/carpetas', permission: [MAY.configureCompany, MAY.configureAll] },
    () => {
      demandAccount()
      const { nombre, parent_id } = validate({
        nombre: [required, max(200)],
        parent_id: [optional, idOf(driveFolders)],
      })
      return { success: true, folder: shown(driveFolders.create({ nombre, padre_id: parent_id ?? null })) }
    },
  ),
]
