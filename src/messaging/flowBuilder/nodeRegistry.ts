import type { ComponentType } from 'react'
import type { NodeConfig, VariableCatalogue } from '@/messaging/model/flows'

/** Replaces the open configuration; the function form builds on whatever stands there by then. */
export type SetConfig = (next: NodeConfig | ((now: NodeConfig) => NodeConfig)) => void
/** Puts a chosen `{{variable}}` where the panel wants it. */
export type InsertHandler = (text: string, config: NodeConfig, setConfig: SetConfig) => void

export type OfferedNode = { id: number; nombre: string; tipo: string }

/** What the panels offer for a choice, by the names under which the page gets it. */
export type FlowLists = {
  /** What other steps write: the variable's name, and which step it is. */
  variablesDisponibles?: Record<string, string>
  variablesPorCategoria?: VariableCatalogue
  tags?: { id: number; nombre: string; color?: string | null }[]
  usuarios?: { id: number; nombre_completo: string; email: string }[]
  roles?: { id: number; name: string }[]
  soporteCategorias?: { id: number; nombre: string }[]
  categoriasGasto?: { id: number; nombre: string; codigo?: string | null; icono?: string | null }[]
  tablasConsulta?: { tabla: string; etiqueta: string; campos: string[] }[]
}

export type ConfiguratorProps = FlowLists & {
  config: NodeConfig
  onChange: SetConfig
  setMostrarModalVariables?: (open: boolean) => void
  registerInsertHandler?: (handler: InsertHandler | null) => void
  nodosDisponibles?: OfferedNode[]
}

const panels = new Map<string, ComponentType<ConfiguratorProps>>()

/** Each `*.panel.tsx` calls it when it loads, for every type that it edits. */
export function registerConfigurator(tipo: string, Panel: ComponentType<ConfiguratorProps>): void {
  panels.set(tipo, Panel)
}

export const getConfigurator = (tipo: string): ComponentType<ConfiguratorProps> | null =>
  panels.get(tipo) ?? null
