import { useState } from 'react'
import { type CrmCompany, companyState } from '@/crm/model/companies'
import { isDone } from '@/shell/forms/judgedWrite'
import { write } from '@/shell/forms/write'

type Moves = { sent: object; states: ReadonlyMap<number, string> }

/** Companies change their state on the board. What waits for the connection shows already, until the server sends newer rows. */
export function useCompanyMoves(companies: CrmCompany[], sent: object) {
  const [moves, setMoves] = useState<Moves>()
  const states = moves?.sent === sent ? moves.states : undefined
  const rows = companies.map(company => {
    const estado = states?.get(company.id) ?? companyState(company)
    return estado === company.estado ? company : { ...company, estado }
  })

  const move = async (id: number, estado: string) => {
    const name = companies.find(company => company.id === id)?.nombre_empresa
    const options = { preserveScroll: true, queuedAs: { title: `Cambiar el estado de ${name}` } }
    const outcome = await write('PATCH', route('crm.empresas.change-estado', id), { estado }, options)
    if (outcome.kind === 'queued')
      setMoves(known => {
        const before = known?.sent === sent ? known.states : []
        return { sent, states: new Map([...before, [id, estado]]) }
      })
    return isDone(outcome)
  }
  return { rows, move }
}
