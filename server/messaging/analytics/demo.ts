/*
 * Grants `Coordinador` the permission that the analytics routes ask for.
 */
import { grant } from '../../core/demo'
import { MAY } from '../permissions'

export default () => grant('Coordinador', [MAY.seeAnalytics])
