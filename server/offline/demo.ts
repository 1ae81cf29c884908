/*
 * Grants Admin every offline module's permission, and Técnico the fieldservice one.
 */
import { grant } from '../core/demo'
import { MODULE_PERMISSIONS } from './syncSources'

export default function demo() {
  grant('Admin', Object.values(MODULE_PERMISSIONS))
  grant('Técnico', [MODULE_PERMISSIONS.fieldservice])
}
