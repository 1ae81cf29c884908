/*
 * Fills the books with sample bank data: two connections, movements for the second of them, and
 * one transfer for each state. The movements come in first, some are then set aside, and those
 * still pending are matched with candidates so that half of them can be linked. The transfers hang
 * on the same connection, and the confirmed one also gets an entry.
 */
import { inDays } from '../core/clock'
import { dayIn, today } from '../core/days'
import { bringIn } from './banks'
import { candidatesFor, linkTo } from './reconciliation'
import { bankConnections, bankMovements, bankTransfers } from './records'
import { bookTransfer } from './transfers'

const STATES = ['pendiente', 'preprocesada', 'confirmada', 'rechazada', 'error', 'cancelada']

/** Two linked accounts with a month and a half of movements, and a transfer in every state. */
export function fillBanks() {
  bankConnections.create({
    proveedor_codigo: 'cordillera',
    proveedor_nombre: 'Banco Cordillera',
    pais: 'Chile',
    alias: 'Ahorro',
    numero_cuenta_enmascarado: '****1122',
    tipo_cuenta: 'Cuenta de Ahorro',
    moneda: 'CLP',
    saldo_actual: 0,
    estado: 'activa',
  })
  const current = bankConnections.create({
    proveedor_codigo: 'austral',
    proveedor_nombre: 'Banco Austral',
    pais: 'Chile',
    alias: 'Cuenta de pagos',
    numero_cuenta_enmascarado: '****7890',
    tipo_cuenta: 'Cuenta Corriente',
    moneda: 'CLP',
    saldo_actual: 8_400_000,
    estado: 'activa',
  })
  bringIn(current, dayIn(-45), today())
  for (const [index, { id }] of bankMovements.all().entries()) {
    // Places 4, 13, 22 and so on. This runs before the pending ones are read below, so none of
    // these is offered candidates or linked.
    if (index % 9 === 4) bankMovements.update(id, { estado_conciliacion: 'ignorado' })
  }
  // The older half is settled; the others wait with their suggestions.
  const open = bankMovements.where({ estado_conciliacion: 'pendiente' })
  const candidates = candidatesFor(open)
  const known = open.filter(({ id }) => candidates[id]?.length)
  // The shift halves and rounds down: of 7 movements with candidates, 3 are linked, each to its
  // first candidate, and 4 are left.
  for (const movement of known.slice(0, known.length >> 1))
    linkTo(movement, candidates[movement.id]![0]!.id, false)
  // The place sets reference, amount and day: 'confirmada' at 2 becomes TRF-DEMO3 over 270,000,
  // made eight days ago.
  for (const [index, estado] of STATES.entries()) {
    const request_id = `TRF-DEMO${index + 1}`
    const transfer = bankTransfers.create({
      conexion_bancaria_id: current.id,
      cuenta_origen: '****7890',
      cuenta_destino: '88-200-11002-1',
      institucion_destino: 'Banco Cordillera',
      nombre_destinatario: 'Repuestos POS SpA',
      concepto: `Pago factura ${1040 + index}`,
      monto: 185_000 + index * 42_500,
      moneda: 'CLP',
      estado,
      request_id,
      creador_id: 81,
      aprobador_id: estado === 'confirmada' ? 2 : null,
      resultado_prometeo: estado === 'pendiente' ? {} : { status: estado, request_id },
      created_at: inDays(-12 + index * 2),
      updated_at: inDays(-12 + index * 2),
    })
    // bookTransfer takes the stored record, so the transfer is created first and gets its entry's
    // id afterwards.
    if (estado === 'confirmada')
      bankTransfers.update(transfer.id, {
        asiento_id: bookTransfer(transfer, dayIn(-12 + index * 2)),
        updated_at: transfer.updated_at,
      })
  }
}
