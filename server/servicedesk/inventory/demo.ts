import { grant } from '../../core/demo'
import { MAY } from '../permissions'

const READING = [MAY.seeInventory, MAY.seeSerials]

/** Who works with the terminals: the warehouse books them in and out, supervisors look on. */
export default function demo() {
  grant('Bodeguero', [...READING, MAY.editInventory])
  grant('Coordinador', [...READING, MAY.editInventory, MAY.editSerials, MAY.seeProviderTickets])
}
