import { type DatabaseManager, getDatabaseManager } from './databaseManager'
import { type Owner, ownerName } from './ownership'
import { MODULE_NAMES } from './schema'

/** The database in the name of this person: one that is open for somebody else is closed first. */
export async function openFor(person: Owner): Promise<DatabaseManager> {
  const manager = await getDatabaseManager().initialize({ ...person, modules: MODULE_NAMES })
  if (ownerName(manager.options) === ownerName(person)) return manager
  await manager.close()
  return openFor(person)
}
