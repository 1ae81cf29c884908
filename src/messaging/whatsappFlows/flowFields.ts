import type { FlowField, FlowScreen, WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { newRowId } from '@/messaging/rowId'

/** While it is written, each row has an id of its own, and its options stand one below the other. */
export type FieldDraft = Omit<FlowField, 'opciones'> & { id: string; opciones: string }
export type ScreenDraft = { id: string; titulo: string; campos: FieldDraft[] }
export type FlowFields = { name: string; description: string; pantallas: ScreenDraft[] }

export const emptyScreen = (): ScreenDraft => ({ id: newRowId(), titulo: '', campos: [] })

export const emptyField = (tipo: FlowField['tipo']): FieldDraft => ({
  id: newRowId(),
  nombre: `campo_${newRowId()}`,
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

export const flowBody = ({ pantallas, ...fields }: FlowFields) => ({
  ...fields,
  pantallas: pantallas.map(
    ({ titulo, campos }): FlowScreen => ({
      titulo,
      campos: campos.map(({ id: _, opciones, ...field }) => ({
        ...field,
        opciones: opciones
          .split('\n')
          .map(option => option.trim())
          .filter(Boolean),
      })),
    }),
  ),
})
