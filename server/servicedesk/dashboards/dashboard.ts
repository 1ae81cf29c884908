import type { Fields } from '../../core/fields'
import { page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { workbook } from '../../core/workbooks'
import { figureSheet } from './figureSheet'
import { type Period, readPeriod } from './period'

type Tab = { label: string; figures: (period: Period) => unknown }

type DashboardOptions = {
  permission: string
  screen: string
  /** By the key under which the client asks for them. */
  tabs: Record<string, Tab>
  props?: () => Fields
}

/** The routes of one dashboard: its page, the figures of each tab, and all of them as a workbook. */
export const dashboard = (family: string, { permission, screen, tabs, props }: DashboardOptions) => [
  get(`${family}.index`, { permission }, ({ query }) => {
    const { tipo, fecha, fecha_inicio, fecha_fin } = query
    return page(screen, { filtros: { tipo, fecha, fecha_inicio, fecha_fin }, ...props?.() })
  }),

  get(`${family}.metricas`, { permission }, ({ query }) => {
    const tab = Object.hasOwn(tabs, String(query.tab)) ? tabs[String(query.tab)] : undefined
    if (!tab) return { success: false, error: 'Esta vista no existe' }
    const period = readPeriod(query)
    if (typeof period === 'string') return { success: false, error: period }
    return { success: true, data: tab.figures(period), periodo: period }
  }),

  // Every figure is made when it's asked for.
  post(`${family}.clear-cache`, { permission }, () => ({ success: true })),

  get(`${family}.exportar`, { permission }, ({ query }) => {
    const period = readPeriod(query)
    // It opens in a tab of its own, which has no page to go back to.
    if (typeof period === 'string') return redirect(`${family}.index`).with({ error: `${period}.` })
    const sheets = Object.values(tabs).map(({ label, figures }) =>
      figureSheet(label, period.descripcion, figures(period)),
    )
    return workbook(family.split('.').at(-1)!, sheets)
  }),
]
