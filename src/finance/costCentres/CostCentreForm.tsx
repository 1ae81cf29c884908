/*
 * Shows and saves a cost centre, both new and existing. fieldsOf turns the record into form
 * values, useWriteForm holds them, and each input reports its own key through change. Whether
 * centroCosto is present picks the texts and the request: PUT to the update route, or POST to the
 * store route. The bank list is the only other state; it sits here because BancosManager can
 * change it while the form is open.
 */
import { Head } from '@inertiajs/react'
import { useState } from 'react'
import type { CentroCosto } from '@/finance/model/costCentres'
import { firstCurrency } from '@/finance/model/money'
import { withHeld } from '@/finance/stock/choices'
import { AppLayout } from '@/shell/AppLayout'
import { BancosManager } from '@/shell/catalogue/BancosManager'
import type { BankEntry } from '@/shell/catalogue/bankCatalogues'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AmountInput } from '@/ui/AmountInput'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

export type CostCentreFormProps = {
  /**
   * Absent for a new cost centre. Its nombre also serves as the page subtitle, so a new one has
   * none.
   */
  centroCosto?: CentroCosto
  /** Those that it may stand under. */
  centros: { id: number; codigo: string; nombre: string }[]
  usuarios: { id: number; nombre: string }[]
  /**
   * Only the starting list; what the select offers afterwards comes from the banks state.
   */
  bancos: BankEntry[]
  /**
   * Also supplies the default currency of a centre that has none.
   */
  monedas: { codigo: string; nombre: string }[]
}

/**
 * Ids and the budget become strings because the selects and the amount input work with text. A
 * parent_id of 7 turns into "7", and null or undefined into "", which is the value of the
 * "Ninguno" option. A budget of 0 stays "0" and is thus distinct from no budget, since ?? replaces
 * only null and undefined. The same holds for activo: a stored false is kept, and a missing one
 * becomes true.
 */
const fieldsOf = (currencies: CostCentreFormProps['monedas'], centre?: CentroCosto) => ({
  codigo: centre?.codigo ?? '',
  nombre: centre?.nombre ?? '',
  descripcion: centre?.descripcion ?? '',
  parent_id: String(centre?.parent_id ?? ''),
  responsable_id: String(centre?.responsable_id ?? ''),
  presupuesto_mensual: String(centre?.presupuesto_mensual ?? ''),
  moneda: centre?.moneda ?? firstCurrency(currencies, 'CLP'),
  banco: centre?.banco ?? '',
  activo: centre?.activo ?? true,
})

export function CostCentreForm({ centroCosto, centros, usuarios, bancos, monedas }: CostCentreFormProps) {
  // Passing a function leaves it to the hook when to build the initial values; the currencies go
  // in because the default depends on them.
  const form = useWriteForm(() => fieldsOf(monedas, centroCosto), { isEdit: centroCosto !== undefined })
  // The keys of errors are those of fieldsOf. A key renamed there must also change at its input,
  // or the input loses both its value and its message.
  const { fields, errors, change, send, busy, waiting } = form
  // Seeded once from the prop, then replaced by BancosManager, so a bank added from the form can
  // be chosen without reloading the page. A later change of the prop does not reach this state.
  // The form stores the chosen bank by nombre, not by id, and withHeld receives that held name
  // along with the options, as it does the currency code for the currency select.
  const [banks, setBanks] = useState(bancos)
  // Target of both the back action and the cancel link.
  const list = route('finanzas.centros-costos.index')
  const title = centroCosto ? 'Editar Centro de Costo' : 'Nuevo Centro de Costo'
  // Returns the promise of send, which the form card discards with void. The id goes into the
  // update URL and is not one of the form values.
  const submit = () =>
    centroCosto
      ? send('PUT', route('finanzas.centros-costos.update', centroCosto.id))
      : send('POST', route('finanzas.centros-costos.store'))
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={centroCosto?.nombre} actions={[backAction(list)]} />}
    >
      <Head title={title} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        title="Centro de Costo"
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={centroCosto ? 'Guardar Cambios' : 'Crear Centro de Costo'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Código" required error={errors.codigo}>
            <Input value={fields.codigo} onChange={event => change({ codigo: event.target.value })} />
          </Field>
          <Field label="Nombre" required error={errors.nombre}>
            <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
          </Field>
          <Field label="Centro Padre" error={errors.parent_id}>
            <SearchableSelect
              value={fields.parent_id}
              onValueChange={parent_id => change({ parent_id })}
              placeholder="Ninguno"
              options={[
                { value: '', label: 'Ninguno' },
                ...centros.map(({ id, codigo, nombre }) => ({
                  value: String(id),
                  label: `[${codigo}] ${nombre}`,
                })),
              ]}
            />
          </Field>
          <Field label="Responsable" error={errors.responsable_id}>
            <SearchableSelect
              value={fields.responsable_id}
              onValueChange={responsable_id => change({ responsable_id })}
              placeholder="Sin asignar"
              options={[
                { value: '', label: 'Sin asignar' },
                ...usuarios.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
              ]}
            />
          </Field>
          <Field label="Presupuesto Mensual" error={errors.presupuesto_mensual}>
            <AmountInput
              value={fields.presupuesto_mensual}
              onValueChange={presupuesto_mensual => change({ presupuesto_mensual })}
            />
          </Field>
          <Field label="Moneda" error={errors.moneda}>
            <NativeSelect
              value={fields.moneda}
              onChange={event => change({ moneda: event.target.value })}
              options={withHeld(
                monedas.map(({ codigo, nombre }) => ({ value: codigo, label: `${codigo} - ${nombre}` })),
                fields.moneda,
              )}
            />
          </Field>
          <Field label="Banco" error={errors.banco}>
            <span className="flex items-center gap-1">
              <NativeSelect
                value={fields.banco}
                onChange={event => change({ banco: event.target.value })}
                placeholder="Ninguno"
                options={withHeld(
                  banks.map(({ nombre }) => ({ value: nombre, label: nombre })),
                  fields.banco,
                )}
              />
              <BancosManager bancos={banks} onBancosChange={setBanks} />
            </span>
          </Field>
        </div>
        <Field label="Descripción" error={errors.descripcion}>
          <Textarea
            value={fields.descripcion}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        <CheckboxField
          label="Activo"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
