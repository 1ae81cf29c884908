import type { DynamicAnswer } from '@/fieldservice/model/dynamicFields'
import { dynamicFields, type FieldTicket } from '../records'

/** What was answered to the questions of a ticket's type, in their order. */
export const answersOf = ({ tipo_ticket_id, campos_dinamicos }: FieldTicket): DynamicAnswer[] =>
  dynamicFields
    .where({ tipo_ticket_id: tipo_ticket_id ?? 0 })
    .sort((one, other) => one.orden - other.orden)
    .flatMap(({ id, nombre, etiqueta, tipo }) => {
      const valor = campos_dinamicos[id]
      return valor?.length ? [{ id, nombre, etiqueta, tipo, valor }] : []
    })
