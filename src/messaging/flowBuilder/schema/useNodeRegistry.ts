/*
 * Fetches the descriptions of the node types and answers questions about them. The effect loads on
 * mount and again when refresh raises tries; the lookups read whatever has arrived, so they work
 * before, during and after a failed load.
 */
import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import { getConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import type { ConfigSchemaItem, NodeTypeMeta } from '@/messaging/model/nodeTypes'

type Registry = {
  nodeTypes: Record<string, NodeTypeMeta>
  categories: Record<string, unknown>
  availableTypes: unknown[]
}
type Reply = {
  tipos?: Registry['nodeTypes']
  categorias?: Registry['categories']
  tipos_disponibles?: unknown[]
}

/**
 * Lets getNodeMeta return a full description for any name, with the name as label and no fields.
 */
const unknownType = (tipo: string): NodeTypeMeta => ({
  label: tipo,
  icon: '📦',
  color: 'gray',
  category: 'otros',
  description: '',
  requiereRespuesta: false,
  autoAvanza: true,
  canales: ['whatsapp_oficial'],
  configSchema: [],
})

/** What the server says of the types of steps. The editor knows them by itself; this serves forms made of a schema. */
export function useNodeRegistry({ isAsked = true } = {}) {
  const [known, setKnown] = useState<Registry>({ nodeTypes: {}, categories: {}, availableTypes: [] })
  // Starts as isAsked so that the first render, which comes before the effect, already says it is
  // loading.
  const [isLoading, setLoading] = useState(isAsked)
  const [error, setError] = useState<string | null>(null)
  const [tries, setTries] = useState(0)

  useEffect(() => {
    if (!isAsked) return
    const { signal, abort } = controllerOf()
    const load = async () => {
      setLoading(true)
      setError(null)
      const reply = await call<Reply>('GET', route('whatsapp.flujos.nodos.tipos'), { signal }).catch(
        () => null,
      )
      // Must come before the updates: an aborted call can also end as null and would be shown as
      // an error.
      if (signal.aborted) return
      setLoading(false)
      // What was loaded earlier stays in known.
      if (!reply) return setError('Error al cargar los tipos de nodo')
      const { tipos = {}, categorias = {}, tipos_disponibles = [] } = reply
      setKnown({ nodeTypes: tipos, categories: categorias, availableTypes: tipos_disponibles })
    }
    void load()
    return abort
  }, [isAsked, tries])

  const getNodeMeta = (tipo: string): NodeTypeMeta => known.nodeTypes[tipo] ?? unknownType(tipo)
  return {
    ...known,
    isLoading,
    error,
    getNodeMeta,
    getConfigurator,
    getConfigSchema: (tipo: string): ConfigSchemaItem[] => getNodeMeta(tipo).configSchema ?? [],
    // The number itself means nothing; a new one makes the effect run again, after its cleanup has
    // aborted the former request.
    refresh: () => setTries(count => count + 1),
  }
}

/**
 * Wraps abort in a function because the method needs its controller as this, and the effect passes
 * it on by itself.
 */
function controllerOf() {
  const controller = new AbortController()
  return { signal: controller.signal, abort: () => controller.abort() }
}
