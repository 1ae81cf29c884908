import { brandings } from './branding'

const SUR = 3

/** One company of the demo wears its own colours. */
export default function demo() {
  brandings.create({
    id: SUR,
    app_name: 'Redes del Sur',
    accent_color: '#0f766e',
    btn_primary_bg: '#0f766e',
    navbar_bg: '#134e4a',
    navbar_text: '#f0fdfa',
    sidebar_active_bg: '#ccfbf1',
    sidebar_active_text: '#115e59',
  })
}
