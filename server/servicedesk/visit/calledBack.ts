import { counted } from '@/lib/format'
import { urlOf } from '../../core/routes'
import { notify } from '../../shell/notify'
import { type Incident, merchantName, stageOf } from '../incidents/records'

const MOST_NAMED = 3

/**
 * Tells technicians which of their visits were taken from them or ended at the desk, where nothing else does: one notice
 * each, however many there were. `before`: the incidents as they had them.
 */
export function callBack(author: { id: number }, before: readonly Incident[]): void {
  const awaited = before.filter(one => one.tecnico_qpl_id !== author.id && stageOf(one) !== 'cerrado')
  for (const usuario_id of new Set(awaited.map(one => one.tecnico_qpl_id))) {
    if (!usuario_id) continue
    const own = awaited.filter(one => one.tecnico_qpl_id === usuario_id)
    const named = own.slice(0, MOST_NAMED).map(one => `${one.incidente} de ${merchantName(one)}`)
    const rest = own.length - named.length
    notify({
      usuario_id,
      tipo: 'asignacion',
      titulo:
        own.length === 1 ? 'Ya no tienes que ir' : `Ya no tienes que ir a ${counted(own.length, 'visita')}`,
      mensaje: [...named, ...(rest > 0 ? [`${rest} más`] : [])].join(', '),
      url: urlOf('qpl.mi-panel.mis-incidentes'),
    })
  }
}
