/*
 * Keeps the figures by which visits are priced and taxed, with a version for each time they
 * changed, and lets them be read for a given day or updated. `parameters` joins two sources: the
 * UF from the company's indicators and the other three values from `stored`. The update checks
 * both sources for changes made by others before it writes to either.
 */
import { type FinancialParameters, USUAL_PARAMETERS } from '@/servicedesk/model/prices'
import { changedMeanwhile } from '../../../core/headers/edits'
import { changeFromToday, type Dated, heldOn } from '../../../core/heldOn'
import { collection } from '../../../core/records'
import { invalid } from '../../../core/refusals'
import { post } from '../../../core/routes'
import { shared } from '../../../core/sharedProps'
import { permissionsOf } from '../../../core/staff'
import { integer, max, min, number, required, validate } from '../../../core/validation'
import { MAY as FIELD } from '../../../fieldservice/permissions'
import { changeUf, indicatorsOn } from '../../../hr/indicators'
import { MAY } from '../../permissions'
import { toldChange } from './toldChange'

/** All but the UF: the whole company has one. */
const stored = collection<Omit<FinancialParameters, 'valor_uf_clp'> & Dated>('qpl_parametros_financieros')

/** Those of a day: what was reported of earlier ones stays as it was. */
export function parameters(day?: string): FinancialParameters {
  // The usual values lie underneath, so they fill in when no stored version is found for the day.
  const { impuesto_boleta_pct, valor_km_rendicion, valor_visita_fallback } = {
    ...USUAL_PARAMETERS,
    ...heldOn(stored.all(), day),
  }
  return {
    valor_uf_clp: indicatorsOn(day).uf,
    impuesto_boleta_pct,
    valor_km_rendicion,
    valor_visita_fallback,
  }
}

/**
 * Names the indicator as the form does, so that it can be compared with the submitted field.
 */
const asParameter = (indicators: object) => ({ valor_uf_clp: (indicators as { uf: number }).uf })

/** Those who file what their trips cost. */
const TRAVELS: string[] = [MAY.work, FIELD.work]

export default [
  /** The trip's form tells what it will be worth. */
  shared('valorKilometro', user =>
    user && permissionsOf(user).some(name => TRAVELS.includes(name)) ? parameters().valor_km_rendicion : null,
  ),

  post('qpl.dashboard-financiero.update-config', { permission: MAY.seeFinancials }, () => {
    // A function and not a value, because `toldChange` receives it to read what is in force.
    const inForce = () => heldOn(stored.all())
    const known = inForce()
    // The UF is split off here because it is saved with the indicators and not in `stored`.
    const { valor_uf_clp, ...values } = validate(
      {
        valor_uf_clp: [required, number, min(1000), max(999_999)],
        impuesto_boleta_pct: [required, number, min(0), max(50)],
        valor_km_rendicion: [required, integer, min(1), max(99_999)],
        valor_visita_fallback: [required, integer, min(0), max(999_999)],
      },
      {
        record: { id: known?.id ?? 0, ...parameters() },
        labels: {
          valor_uf_clp: 'valor de la UF',
          impuesto_boleta_pct: 'impuesto',
          valor_km_rendicion: 'valor por kilómetro',
          valor_visita_fallback: 'valor de la visita',
        },
      },
    )
    const uf = indicatorsOn()
    // Compares both sources with what the user saw on opening the form. Without a stored version
    // there is nothing to compare, and spreading undefined adds nothing.
    const news = {
      ...changedMeanwhile(uf, { valor_uf_clp }, asParameter),
      ...(known && changedMeanwhile(known, values)),
    }
    // Must stay ahead of both writes: a conflict in one field would otherwise leave the UF changed
    // and the rest not.
    if (Object.keys(news).length) throw invalid(news)
    toldChange(indicatorsOn, uf, () => changeUf(valor_uf_clp))
    // The usual values are given as the starting point for the case that nothing has been stored
    // yet.
    toldChange(inForce, USUAL_PARAMETERS, () => changeFromToday(stored, known, values))
    return { success: true, config: parameters() }
  }),
]
