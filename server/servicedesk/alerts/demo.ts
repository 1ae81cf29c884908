/*
 * Lets the demo role Coordinador use the alert routes.
 */
import { grant } from '../../core/demo'
import { MAY } from '../permissions'

export default function demo() {
  grant('Coordinador', [MAY.keepAlerts])
}
