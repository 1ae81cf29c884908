import { rowsOf } from '@/messaging/model/flowLinks'
import type { FlowNode } from '@/messaging/model/flows'

/** Keys under which a step names the variable that it writes. */
export const namesVariable = (key: string): boolean => key === 'variable' || key.startsWith('guardar_')

/** `{{rollos}}` is how others read it; its name is `rollos`. */
export const bareName = (text: string): string => text.replace(/[{}|\s]/g, '')

/** These read the variable that they name. What the last one names is the beginning of many. */
const OTHERS = ['condicion', 'switch_case', 'qpl_buscar_comercio']

/** The variables that a step writes, by the names that its author gave them. */
export function variablesOf({ tipo, configuracion }: Pick<FlowNode, 'tipo' | 'configuracion'>): string[] {
  if (OTHERS.includes(tipo)) return []
  const own = Object.entries(configuracion).flatMap(([key, value]) => (namesVariable(key) ? [value] : []))
  const asked = rowsOf(configuracion.campos).map(field =>
    typeof field === 'string' ? field : field.variable,
  )
  return [...own, ...asked].filter((name): name is string => typeof name === 'string' && name !== '')
}
