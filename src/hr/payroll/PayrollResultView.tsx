/*
 * Lays out a calculated month of pay as a stack of cards. Figures pass through a few small
 * formatters into Line tuples, which Part turns into a titled list with a bold total below it.
 * Three parts are shown for any result, while the others depend on their total or amount being
 * above zero. Nothing is added up here: the totals are taken from the result as they arrive, so a
 * line left out doesn't change the total under it.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { PayrollResultRecord } from '@/hr/model/payroll'
import { PayrollLine } from '@/hr/payroll/PayrollSection'
import { type Amount, counted, formatMoney, formatPercent } from '@/lib/format'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'

/**
 * A missing amount reads "$0", so the view can be drawn from a partial result. Pesos come out
 * whole: 1234567.6 becomes "$1.234.568".
 */
const money = (amount: Amount) => formatMoney(amount, 'CLP', { empty: '$0' })
/**
 * For deductions, which arrive as positive numbers and get their minus sign here: 5000 becomes
 * "-$5.000" and a missing one "-$0".
 */
const taken = (amount: Amount) => `-${money(amount)}`
/**
 * Takes a percentage, not a fraction: 11.44 becomes "11,44%". A missing rate becomes "0%".
 */
const rate = (percent: Amount) => formatPercent(percent, [1, 2])
/**
 * Decides whether a line or a whole part is shown. Zero, null and undefined all fail, the last
 * because Number makes it NaN, which is not greater than 0. Negative amounts fail too.
 */
const isThere = (amount: Amount) => Number(amount) > 0

/**
 * A tuple, so that the parts below read like the printed list. The value is already formatted
 * text; the look is passed on to PayrollLine as props.
 */
type Line = readonly [label: string, value: string, look?: { indent?: boolean; bold?: boolean }]
/** `false` leaves a line out. */
type Lines = readonly (Line | false)[]

type PartProps = { title: ReactNode; lines: Lines; total: Line }

/**
 * The label serves as React key, so two lines of one part must not share a label. An entry of
 * false is passed through by the && and renders nothing. The total takes only label and value,
 * since it is bold in any case.
 */
const Part = ({ title, lines, total: [label, value] }: PartProps) => (
  <Card title={title}>
    <dl>
      {lines.map(line => line && <PayrollLine key={line[0]} label={line[0]} value={line[1]} {...line[2]} />)}
      <div className="mt-1 border-border border-t pt-1">
        <PayrollLine label={label} value={value} bold />
      </div>
    </dl>
  </Card>
)

/**
 * A line that is left out when its amount is zero or missing: bonos of 0 gives false, 5000 gives
 * the label with "$5.000".
 */
const optional = (label: string, amount: Amount): Line | false => isThere(amount) && [label, money(amount)]
const muted = (title: string) => <span className="text-muted-foreground">{title}</span>

/** A month's pay: what is left first, then how it came about. */
export function PayrollResultView({ resultado }: { resultado?: PayrollResultRecord | null }) {
  // Before the first calculation there is nothing to show, not even an empty frame.
  if (!resultado) return null
  // The empty defaults let the reads below work when a group is absent; they step in for
  // undefined, not for null. Totales has no default and must be there, which usePayroll checks
  // before it keeps a result.
  const { totales, imponibles = {}, no_imponibles = {}, descuentos = {}, horas_extra = {} } = resultado
  const { costos_empleador: costs = {}, provisiones = {}, topes = {}, indicadores = {} } = resultado
  const indent = { indent: true }
  // One sentence for each limit that was reached, such as "Cesantía: Tope $5.000.000 (131.9 UF)".
  // A flag that is false or absent leaves a value that isn't text, and the filter drops it; if
  // none is left, the warning isn't shown at all. The UF figure is printed as it arrives, without
  // formatting.
  const limits = [
    topes.imponible_afp_topado && `AFP: Tope ${money(topes.afp_clp)} (${topes.afp_uf} UF)`,
    topes.imponible_salud_topado && `Salud: Tope ${money(topes.salud_clp)} (${topes.salud_uf} UF)`,
    topes.imponible_cesantia_topado &&
      `Cesantía: Tope ${money(topes.cesantia_clp)} (${topes.cesantia_uf} UF)`,
  ].filter(line => typeof line === 'string')
  // With aria-live, a screen reader can announce the new figures when one result replaces another,
  // without the focus leaving the form.
  return (
    <div className="flex flex-col gap-4" aria-live="polite">
      <section className="card p-4 text-center">
        <p className="text-muted-foreground">Sueldo Líquido</p>
        <p className="font-bold text-4xl tabular-nums">{money(totales.sueldo_liquido)}</p>
        {resultado.mes && <p className="mt-1 font-medium">{resultado.mes}</p>}
        <dl className="mt-4 grid grid-cols-2 gap-3 border-border border-t pt-3">
          {(
            [
              ['Total Bruto', totales.total_bruto],
              ['Costo Empresa', totales.costo_total_empresa],
            ] as const
          ).map(([label, amount]) => (
            <div key={label}>
              <dt className="text-muted-foreground text-sm">{label}</dt>
              <dd className="font-semibold text-lg tabular-nums">{money(amount)}</dd>
            </div>
          ))}
        </dl>
      </section>
      <Part
        title="Haberes Imponibles"
        lines={[
          [
            `Sueldo Base${imponibles.dias ? ` (${counted(imponibles.dias, 'día')})` : ''}`,
            money(imponibles.sueldo_base),
          ],
          [`Gratificación (${imponibles.gratificacion_tipo ?? ''})`, money(imponibles.gratificacion)],
          optional('Bonos', imponibles.bonos_total),
        ]}
        total={['Total Imponible', money(imponibles.total)]}
      />
      {isThere(no_imponibles.total) && (
        <Part
          title="Haberes No Imponibles"
          lines={[
            optional('Movilización', no_imponibles.movilizacion),
            optional('Colación', no_imponibles.colacion),
            optional('Viático', no_imponibles.viatico),
            optional('Desgaste Herramientas', no_imponibles.desgaste_herramientas),
          ]}
          total={['Total No Imponible', money(no_imponibles.total)]}
        />
      )}
      <Part
        title={<span className="text-error-ink">Descuentos Legales</span>}
        lines={[
          [
            `AFP ${descuentos.afp_nombre ?? ''} (${rate(descuentos.afp_tasa_total)})`,
            taken(descuentos.afp_total),
          ],
          ['Cotización obligatoria (10%)', taken(descuentos.afp_cotizacion_obligatoria), indent],
          ['Comisión AFP', taken(descuentos.afp_comision), indent],
          [`Salud ${descuentos.salud_sistema ?? ''} (7%)`, taken(descuentos.salud_total)],
          isThere(descuentos.salud_adicional) && [
            'Adicional Isapre',
            taken(descuentos.salud_adicional),
            indent,
          ],
          [`Cesantía Trabajador (${rate(descuentos.cesantia_tasa)})`, taken(descuentos.cesantia_trabajador)],
          ['Impuesto Único', taken(descuentos.impuesto_renta)],
          isThere(descuentos.apv) && [`APV (Régimen ${descuentos.apv_regimen ?? ''})`, taken(descuentos.apv)],
        ]}
        total={['Total Descuentos', taken(descuentos.total)]}
      />
      {isThere(horas_extra.monto) && (
        <Part
          title="Horas Extra"
          lines={[
            ['Cantidad', `${horas_extra.cantidad ?? 0} hrs`],
            ['Valor hora normal', money(horas_extra.valor_hora_normal)],
            [`Valor hora extra (x${horas_extra.factor_recargo ?? ''})`, money(horas_extra.valor_hora_extra)],
          ]}
          total={['Total Horas Extra', money(horas_extra.monto)]}
        />
      )}
      <Part
        title={muted('Costos Empleador')}
        lines={[
          [`SIS (${rate(costs.sis_tasa)})`, money(costs.sis)],
          [`Mutual (${rate(costs.mutual_tasa)})`, money(costs.mutual)],
          [`Cesantía Empleador (${rate(costs.cesantia_tasa)})`, money(costs.cesantia_empleador)],
        ]}
        total={['Total Costos Empleador', money(costs.total)]}
      />
      {isThere(provisiones.total) && (
        <Part
          title={muted('Provisiones')}
          lines={[
            optional('Vacaciones', provisiones.vacaciones),
            optional('Años de Servicio', provisiones.anos_servicio),
            optional('Aguinaldo', provisiones.aguinaldo),
          ]}
          total={['Total Provisiones', money(provisiones.total)]}
        />
      )}
      {limits.length > 0 && (
        <Alert tone="warning">
          <p className="font-semibold">Topes Imponibles Aplicados</p>
          {limits.map(line => (
            <p key={line}>{line}</p>
          ))}
        </Alert>
      )}
      <footer className={clsx('text-center text-muted-foreground text-xs')}>
        <p>
          Indicadores: UF {money(indicadores.uf)} · UTM {money(indicadores.utm)} · IMM{' '}
          {money(indicadores.sueldo_minimo)}
        </p>
        <p>Periodo: {indicadores.periodo}</p>
      </footer>
    </div>
  )
}
