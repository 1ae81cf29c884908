import { grant } from '../../../core/demo'
import { EDIT } from './permissions'

export default function demo() {
  grant('Agente', [EDIT])
  grant('Coordinador', [EDIT, 'editar inventario qpl'])
}
