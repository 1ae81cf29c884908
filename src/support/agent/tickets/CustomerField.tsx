/*
 * Lets an agent pick a customer from the results of a server search. Typed text changes the
 * lookup's address, the lookup's data becomes the options, and the chosen id goes up to the owner,
 * which holds the value.
 */
import { useState } from 'react'
import { fullName } from '@/lib/people'
import { useLookup } from '@/lib/useLookup'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import type { TicketCustomer } from '@/support/model/ticket'
import { Field } from '@/ui/Field'
import { RemoteSelect } from '@/ui/pickers/RemoteSelect'

type CustomerFieldProps = { value: number | null; error?: string; onChange: (id: number | null) => void }

/**
 * Leaves out whatever is missing, so a customer without a company shows just the name, with no
 * dangling dot.
 */
const nameOf = (customer: TicketCustomer) =>
  [fullName(customer), customer.crm_empresa?.nombre_empresa].filter(Boolean).join(' · ')

/** One of the portal's customers. There may be thousands: the server searches. */
export function CustomerField({ value, error, onChange }: CustomerFieldProps) {
  const [search, setSearch] = useState('')
  // URLSearchParams escapes the text: "a&b" is sent as search=a%26b and does not split into two
  // parameters.
  const address = `${route('soporte.admin.clientes.buscar')}?${new URLSearchParams({ search })}`
  const found = useLookup<TicketCustomer[]>(address, { keepsLast: true, wait: 300 })
  // The hint needs an empty search and an answer with no customers. While data is still undefined
  // the comparison with 0 fails, so nothing is claimed too early. Ids are strings for the select
  // and become numbers again on the way out.
  return (
    <Field
      label="Cliente"
      required
      hint={
        !search &&
        found.data?.length === 0 && (
          <NothingToChoose
            permission="ver crm empresas"
            href={route('crm.empresas.index')}
            linkText="Crea su usuario del portal en la página de su empresa"
          >
            Todavía no hay clientes.
          </NothingToChoose>
        )
      }
      error={error}
    >
      <RemoteSelect
        placeholder="Selecciona un cliente..."
        searchPlaceholder="Buscar por nombre, correo o empresa..."
        of={found}
        options={(found.data ?? []).map(customer => ({
          value: String(customer.id),
          label: nameOf(customer),
        }))}
        value={value === null ? null : String(value)}
        onSearch={setSearch}
        onValueChange={id => onChange(id === null ? null : Number(id))}
      />
    </Field>
  )
}
