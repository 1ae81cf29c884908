/*
 * Makes compact workbooks in the background and lets the agent who ordered one download it.
 * `orderWorkbook` places an order that is due at once; when it runs, `handOver` builds the file,
 * stores it privately, records it in `files` and sends a notice with the link. The download route
 * serves a recorded file to its owner alone.
 */
import { counted } from '@/lib/format'
import type { CompactField } from '@/servicedesk/exports/compactFields'
import { nowIso } from '../../core/clock'
import { untilClosed } from '../../core/data/database'
import { today } from '../../core/days'
import { due } from '../../core/due'
import { collection } from '../../core/records'
import { notFound } from '../../core/refusals'
import { get, urlOf } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { notify } from '../../shell/notify'
import { MAY } from '../permissions'
import { chosenIncidents, compactWorkbook } from './workbooks'

type Order = { ids: number[]; campos: CompactField[]; usuario_id: number }

/** Workbooks that were made while their agents went on working. */
const files = collection<{ id: number; usuario_id: number; path: string; nombre: string }>(
  'qpl_exportaciones',
)

const DOWNLOAD = 'qpl.incidentes.exportaciones.descargar'

type Handover = {
  usuario_id: number
  /** The file's name, to which its day is added. */
  name: string
  count: number
}

/** Makes a workbook of so many incidents and tells whoever ordered it where it is, or that there is none. */
export async function handOver(
  { usuario_id, name, count }: Handover,
  make: () => Promise<Response>,
): Promise<void> {
  const told = { tipo: 'exportacion', usuario_id }
  // Taken before the first await, so that a shutdown during the work can be noticed afterwards.
  const isRunning = untilClosed()
  try {
    const reply = await make()
    const nombre = `${name}_${today()}.xlsx`
    const path = await storePrivate(new File([await reply.arrayBuffer()], nombre), 'exportaciones')
    // Making and storing the file takes time; if the server closed meanwhile, nothing is recorded
    // or announced.
    if (!isRunning()) return
    // The record must exist before the notice, whose link carries its id.
    const { id } = files.create({ usuario_id, path, nombre })
    notify({
      ...told,
      titulo: 'Exportación lista',
      mensaje: `${counted(count, 'incidente')} en ${nombre}`,
      url: urlOf(DOWNLOAD, { exportacion: id }),
      valores: {},
    })
  } catch (error) {
    // The server was stopped: with its next start this begins anew.
    if (!isRunning()) return
    // The error goes no further: it is logged, the agent is told, and `handOver` resolves as
    // usual.
    console.error('An export in the background failed:', error)
    notify({ ...told, titulo: 'La exportación falló', mensaje: 'Intenta de nuevo con menos incidentes.' })
  }
}

/**
 * The order carries ids, and `chosenIncidents` looks them up when it runs, not when it was placed.
 */
const orders = due<Order>('qpl.exportacion', ({ ids, campos, usuario_id }) =>
  handOver({ usuario_id, name: 'incidentes_compacto', count: ids.length }, () =>
    compactWorkbook(chosenIncidents(ids), campos),
  ),
)

export const orderWorkbook = (order: Order) => orders.at(nowIso(), order)

export default get(
  DOWNLOAD,
  { path: '/qpl/incidentes/exportaciones/{exportacion}', permission: [MAY.seeIncidents, MAY.followField] },
  ({ params, user }) => {
    const file = files.findOrFail(params.exportacion)
    // Somebody else's file is answered like one that doesn't exist, so the answer doesn't reveal
    // that it is there.
    if (file.usuario_id !== user.id) throw notFound()
    return privateFile(file.path, file.nombre)
  },
)
