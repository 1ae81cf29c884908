import { type FinancialParameters, USUAL_PARAMETERS } from '@/servicedesk/model/prices'
import { collection } from '../../../core/records'
import { post } from '../../../core/routes'
import { shared } from '../../../core/sharedProps'
import { permissionsOf } from '../../../core/staff'
import { integer, max, min, number, required, validate } from '../../../core/validation'
import { MAY as FIELD } from '../../../fieldservice/permissions'
import { MAY } from '../../permissions'

const stored = collection<FinancialParameters & { id: number }>('qpl_parametros_financieros')

export function parameters(): FinancialParameters {
  const { valor_uf_clp, impuesto_boleta_pct, valor_km_rendicion, valor_visita_fallback } = {
    ...USUAL_PARAMETERS,
    ...stored.all()[0],
  }
  return { valor_uf_clp, impuesto_boleta_pct, valor_km_rendicion, valor_visita_fallback }
}

/** Those who file what their trips cost. */
const TRAVELS: string[] = [MAY.work, FIELD.work]

export default [
  /** The trip's form tells what it will be worth. */
  shared('valorKilometro', user =>
    user && permissionsOf(user).some(name => TRAVELS.includes(name)) ? parameters().valor_km_rendicion : null,
  ),

  post('qpl.dashboard-financiero.update-config', { permission: MAY.seeFinancials }, () => {
    const known = stored.all()[0]
    const values = validate(
      {
        valor_uf_clp: [required, number, min(1000), max(999_999)],
        impuesto_boleta_pct: [required, number, min(0), max(50)],
        valor_km_rendicion: [required, integer, min(1), max(99_999)],
        valor_visita_fallback: [required, integer, min(0), max(999_999)],
      },
      {
        record: known,
        labels: {
          valor_uf_clp: 'valor de la UF',
          impuesto_boleta_pct: 'impuesto',
          valor_km_rendicion: 'valor por kilómetro',
          valor_visita_fallback: 'valor de la visita',
        },
      },
    )
    if (known) stored.update(known.id, values)
    else stored.create(values)
    return { success: true, config: parameters() }
  }),
]
