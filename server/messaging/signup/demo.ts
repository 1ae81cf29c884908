import { signupSettings } from './signup'

export default function demo() {
  signupSettings.create({ app_id: '482200419001', configuration_id: '771200419002' })
}
