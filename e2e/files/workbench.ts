/*
 * Binds the shared workbench test to the files bench.
 */
import { workbench } from '../support/workbench'

export { expect } from '../support/workbench'

export const test = workbench('files')
