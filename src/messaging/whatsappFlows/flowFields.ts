import { slugOf } from '@/lib/plainText'
import type { FlowField, FlowScreen, WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { newRowId } from '@/messaging/rowId'

/** While it is written, each row has an id of its own, and its options stand one below the other. */
export type FieldDraft = Omit<FlowField, 'opciones'> & { id: string; opciones: string }
export type ScreenDraft = { id: string; titulo: string; campos: FieldDraft[] }
export type FlowFields = { name: string; description: string; pantallas: ScreenDraft[] }

export const emptyScreen = (): ScreenDraft => ({ id: newRowId(), titulo: '', campos: [] })

export const emptyField = (tipo: FlowField['tipo']): FieldDraft => ({
  id: newRowId(),
  nombre: '',
  tipo,
  etiqueta: '',
  requerido: true,
  opciones: '',
})

export const flowFields = (flow?: WhatsAppFlowRecord): FlowFields => ({
  name: flow?.name ?? '',
  description: flow?.description ?? '',
  pantallas: flow?.pantallas?.length
    ? flow.pantallas.map((screen, place) => ({
        ...screen,
        // They last, so that the form knows a colleague's changes from its own.
        id: `pantalla_${place}`,
        campos: screen.campos.map(field => ({
          ...field,
          id: field.nombre,
          opciones: field.opciones.join('\n'),
        })),
      }))
    : [emptyScreen()],
})

export function flowBody({ pantallas, ...fields }: FlowFields) {
  const taken = new Set(pantallas.flatMap(({ campos }) => campos.map(({ nombre }) => nombre)))
  return {
    ...fields,
    pantallas: pantallas.map(
      ({ titulo, campos }): FlowScreen => ({
        titulo,
        campos: campos.map(({ id: _, opciones, ...field }) => ({
          ...field,
          nombre: field.nombre || freshKey(field.etiqueta, taken),
          opciones: opciones
            .split('\n')
            .map(option => option.trim())
            .filter(Boolean),
        })),
      }),
    ),
  }
}

/** Answers are read by it: "¿Llegó a la hora?" is `llego_a_la_hora`. It stays when the label changes later. */
function freshKey(label: string, taken: Set<string>): string {
  const words = slugOf(label).replaceAll('-', '_')
  const key = (/^[a-z]/.test(words) ? words : `campo_${words}`).slice(0, 36).replace(/_+$/, '')
  let free = key
  for (let count = 2; taken.has(free); count++) free = `${key}_${count}`
  taken.add(free)
  return free
}
