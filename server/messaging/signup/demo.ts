import { signupSettings } from './signup'
import { STAND_IN_APP } from './standIn'

export default function demo() {
  signupSettings.create({ app_id: STAND_IN_APP, configuration_id: '771200419002' })
}
