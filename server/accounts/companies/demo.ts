import { DEMO_COMPANY } from '../../core/demo'
import { companies } from '../../core/staff'
import { beginFirstDay } from './firstDay'

/** All others are as a new company is. It comes last, after the story with its fixed ids. */
export default function demo() {
  for (const { id } of companies.all()) if (id !== DEMO_COMPANY) beginFirstDay(id)
}
