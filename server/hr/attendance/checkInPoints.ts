/*
 * Manages the check-in points, with a generic resource for listing, storing, editing and deleting,
 * and a route of its own that renews a code. Both ways of getting a code go through newCode, which
 * turns 12 random bytes into 16 characters that fit in a link.
 */
import { randomBytes } from 'node:crypto'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { post } from '../../core/routes'
import { flag, max, optional, required } from '../../core/validation'
import { MAY } from '../permissions'
import { checkInPoints } from './records'

const permission = MAY.configureAttendance
/** Nobody guesses it: the link is all that a place has. */
export const newCode = () => randomBytes(12).toString('base64url')

export default [
  resource('rrhh.qr-ubicaciones', {
    records: checkInPoints,
    permission,
    only: ['index', 'store', 'update', 'destroy'],
    screens: { index: 'hr/checkInPoints/QrUbicaciones' },
    props: { list: 'ubicaciones', record: 'ubicacion' },
    search: ['nombre', 'lugar'],
    filters: ['activo'],
    sort: 'nombre',
    rules: {
      nombre: [required, max(150)],
      lugar: [optional, max(255)],
      descripcion: [optional, max(1000)],
      activo: [flag],
    },
    texts: { stored: 'Punto creado', updated: 'Punto actualizado', destroyed: 'Punto eliminado' },
    // Only a new point gets a code. Editing one keeps it, so the link in use goes on working.
    saving: (values, record) => (record ? values : { ...values, codigo: newCode() }),
  }),
  post(
    'rrhh.qr-ubicaciones.renovar',
    { path: '/rrhh/qr-ubicaciones/{ubicacion}/renovar', permission },
    ({ params }) => {
      const { id, nombre } = checkInPoints.findOrFail(params.ubicacion)
      // Overwrites the only stored code, so the old one no longer matches this point.
      checkInPoints.update(id, { codigo: newCode() })
      return back().with({ success: `${nombre}: el enlace anterior ya no sirve` })
    },
  ),
]
