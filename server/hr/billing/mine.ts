/*
 * Shows people their own billing for a month, takes in their fee receipts, lists those handed in
 * so far and decides who may open the files. Each month has one receipt record: a second upload
 * overwrites it, moves the former file to anteriores and sets the state back to 'pendiente'. The
 * routes read and write by the id of the signed-in user, which is what allows access to be wider
 * than the permission alone.
 */
import { periodName, totalToPay, worthOf } from '@/hr/model/billing'
import { storageUrl } from '@/lib/storageUrl'
import { nowIso } from '../../core/clock'
import { today } from '../../core/days'
import { guardedFiles } from '../../core/guardedFiles'
import { staff } from '../../core/guards'
import { showEntryTo } from '../../core/menu'
import { invalid } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import { file, fileOf, integer, max, min, number, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import {
  accountOf,
  askedMonth,
  feeReceipts,
  flatVisit,
  payments,
  shownReceipt,
  visitsOf,
  wasPaidByVisit,
} from './records'

// The same test as in the guard below; change them together, or the menu and the pages will
// disagree about who gets in.
showEntryTo(MAY.seeOwnReceipts, ({ id }) => wasPaidByVisit(id))

const access = {
  permission: MAY.seeOwnReceipts,
  guard: {
    ...staff,
    // The second half ignores which permission was asked for, so this guard suits only routes that
    // stick to the user's own records.
    may: (user: StaffUser, permission: string) => staff.may(user, permission) || wasPaidByVisit(user.id),
  },
}

export default [
  get('rrhh.mi-facturacion', access, ({ user, query }) => {
    const month = askedMonth(query)
    const visitas = visitsOf(month).get(user.id) ?? []
    const account = accountOf(user.id, month)
    return page('hr/billing/MyBillingIndex', {
      periodo: month,
      visitas,
      ...account,
      total: totalToPay({ monto_visitas: worthOf(visitas, flatVisit()), bonos: account.bonos }),
      valorVisita: flatVisit(),
    })
  }),

  post('rrhh.mi-facturacion.subir-boleta', access, async ({ user }) => {
    const { archivo, mes, anio, monto_boleta, numero_boleta } = validate(
      {
        archivo: [required, file, fileOf('pdf', 'jpg', 'jpeg', 'png', 'webp'), max(10_240)],
        mes: [required, integer, min(1), max(12)],
        anio: [required, integer, min(2000), max(2100)],
        monto_boleta: [optional, number, min(0)],
        numero_boleta: [optional, max(50)],
      },
      { labels: { anio: 'año' } },
    )
    // Padding the month makes text order the same as date order. On 2025-03-18 the limit is
    // '2025-03': March passes and '2025-04' is refused.
    if (`${anio}-${String(mes).padStart(2, '0')}` > today().slice(0, 7))
      throw invalid({ mes: 'Ese mes todavía no empieza.' })
    const path = await storePrivate(archivo, 'boletas-honorarios')
    const own = { tecnico_id: user.id, mes, anio }
    // Looked up after the file has been stored, since nothing is awaited from here on and no other
    // request can slip in between this lookup and the write.
    const known = feeReceipts.first(own)
    // What was paid against stays; only a rejected one still has to be mended.
    if (known && known.estado !== 'rechazada' && payments.first(own))
      throw invalid({
        archivo: `${periodName(own)} ya está pagado con tu boleta. Si hay un error, pide a Recursos Humanos que deshaga el pago.`,
      })
    // Clearing visitas matters as much as clearing the verdict: visits settled by an earlier
    // approval must not outlive it.
    const uploaded = {
      archivo: path,
      archivo_nombre: archivo.name,
      archivo_size: archivo.size,
      monto_boleta: monto_boleta ?? 0,
      subida_at: nowIso(),
      // Nobody has seen the new file yet.
      estado: 'pendiente',
      observaciones: null,
      revisado_por_id: null,
      revisado_at: null,
      visitas: null,
    }
    if (known) {
      // Former files go newest first, each with the state it had when it was replaced. The number
      // of the receipt is overwritten only when a new one was given.
      const { archivo, archivo_nombre, estado, subida_at, anteriores = [] } = known
      feeReceipts.update(known.id, {
        ...uploaded,
        ...(numero_boleta && { numero_boleta }),
        anteriores: [{ archivo, archivo_nombre, estado, subida_at }, ...anteriores],
      })
    } else feeReceipts.create({ ...own, ...uploaded, numero_boleta })
    // The page says itself that it has arrived.
    return redirect('rrhh.mi-facturacion', { mes, anio })
  }),

  get('rrhh.mi-facturacion.boletas', access, ({ user }) => {
    // Latest month first; the months are compared only when the years are equal and their
    // difference is 0.
    return page('hr/billing/Boletas', {
      boletas: feeReceipts
        .where({ tecnico_id: user.id })
        .sort((one, other) => other.anio - one.anio || other.mes - one.mes)
        .map(shownReceipt),
    })
  }),

  guardedFiles('boletas-honorarios', ({ user }, address) => {
    if (!user) return null
    const paysAll = permissionsOf(user).includes(MAY.payTechnicians)
    // A file is known only by its address, so the receipts are searched, replaced files included.
    // The first match decides: its owner and whoever pays technicians get it under its uploaded
    // name, others get null.
    for (const { tecnico_id, anteriores = [], ...receipt } of feeReceipts.all()) {
      const file = [receipt, ...anteriores].find(({ archivo }) => storageUrl(archivo) === address)
      if (file) return paysAll || tecnico_id === user.id ? { name: file.archivo_nombre } : null
    }
    // A file that belongs to no receipt is given to nobody, not even to those who pay.
    return null
  }),
]
