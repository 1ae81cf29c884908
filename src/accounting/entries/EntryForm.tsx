/*
 * Writes a new accounting entry or changes a draft. The record becomes typed fields, useWriteForm
 * holds them with their errors and the request, and every edit goes through its change function.
 * On submit the amounts are checked, unused lines are dropped, and the entry is sent as a change
 * or as a new one, depending on whether there is still a draft to change. The totals are worked
 * out from the typed lines on each render and only inform, since a draft may be saved out of
 * balance.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { NotebookPen, Plus } from 'lucide-react'
import { useState } from 'react'
import {
  amountOf,
  emptyLine,
  entryFields,
  isUsed,
  sentEntry,
  sidesOf,
  type TypedLine,
} from '@/accounting/entries/entryFields'
import { LineHeadings, LineRow } from '@/accounting/entries/LineRow'
import type { AccountOption } from '@/accounting/model/accounts'
import type { JournalEntryRecord } from '@/accounting/model/entries'
import type { AccountingJournalRecord } from '@/accounting/model/journals'
import { formatAmount } from '@/accounting/model/money'
import { useLineKeys } from '@/lib/useLineKeys'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { lineErrors } from '@/shell/forms/lineErrors'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { WaitingFields } from '@/shell/forms/WaitingFields'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { appToast } from '@/ui/toast'

export type EntryFormProps = {
  asiento?: JournalEntryRecord
  /** Active ones that permit movements. */
  cuentas: AccountOption[]
  diarios: Pick<AccountingJournalRecord, 'id' | 'codigo' | 'nombre'>[]
}

/**
 * Holds at the button that adds a line: with 999 lines one more can be added, with 1000 the button
 * is disabled. Lines that come with the record aren't cut.
 */
const MOST_LINES = 1000

/** A draft of an entry: it may be out of balance until it is published. */
export function EntryForm({ asiento, cuentas, diarios }: EntryFormProps) {
  // Made once for each record, not at every key: there may be hundreds of lines.
  const start = entryFields(asiento)
  // isEdit follows the record alone. It stays true for an entry that was published meanwhile,
  // although saving then creates another one.
  const form = useWriteForm(start, { isEdit: asiento !== undefined })
  const { fields, errors, change } = form
  // Rows need keys of their own because lines can be removed from the middle. With the index as
  // key, the row after a removed one would take over what React keeps for it.
  const keys = useLineKeys(fields.lineas)
  // A difference other than 0 turns the total red but doesn't stop the form from being sent.
  const sides = sidesOf(fields.lineas)
  // A colleague has published it meanwhile: what was typed goes on as an entry of its own.
  const isSettled = asiento !== undefined && asiento.estado !== 'borrador'
  // The way back in the header and the cancel link share this: the entry when there is one,
  // otherwise the list.
  const backHref = asiento
    ? route('contabilidad.asientos.show', asiento.id)
    : route('contabilidad.asientos.index')
  const title = asiento ? `Editar Asiento ${asiento.numero}` : 'Nuevo Asiento'
  // Both stay the same function, so that a key typed in one line draws none of the others.
  const [changeLine] = useState(
    () => (index: number, changes: Partial<TypedLine>) =>
      change(now => ({
        lineas: now.lineas.map((line, at) => (at === index ? { ...line, ...changes } : line)),
      })),
  )
  // useState calls the outer arrow once and keeps the inner one. That function is from the first
  // render, so it must take the lines from now: reading fields here would bring back the lines of
  // that first render and lose what was typed since.
  const [removeLine] = useState(
    () => (index: number) => change(now => ({ lineas: now.lineas.filter((_, at) => at !== index) })),
  )
  const submit = () => {
    // Looks at all the lines, also those that are dropped below, and stops before anything is
    // changed or sent. null means that an amount can't be read, which isn't the same as 0.
    if (fields.lineas.some(({ debe, haber }) => amountOf(debe) === null || amountOf(haber) === null))
      return appToast.error('Hay un monto que no se puede leer. Escríbelo como 1.500,50.')
    // What the server says of a line then stands at that line.
    const used = fields.lineas.filter(isUsed)
    // Of three lines with an unused one in the middle, the third moves up to index 1, where
    // lineErrors then looks for its messages. If none is used, one empty line stays, since the
    // form always keeps a row to type in; for the same reason a single line can't be removed.
    if (used.length < fields.lineas.length) change({ lineas: used.length > 0 ? used : [emptyLine()] })
    // Only an entry that is still a draft is changed in place. Without an entry, or with one that
    // is published or annulled, a new one is created, and the submit button's text follows the
    // same distinction.
    return asiento && !isSettled
      ? form.send('PUT', route('contabilidad.asientos.update', asiento.id), {
          data: sentEntry,
          queuedAs: { title: `Cambiar el asiento ${asiento.numero}` },
        })
      : form.send('POST', route('contabilidad.asientos.store'), {
          data: sentEntry(fields),
          queuedAs: { title: `Crear el asiento "${fields.descripcion}"` },
        })
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle="Queda como borrador hasta que se publica"
          icon={<NotebookPen />}
          actions={[backAction(backHref)]}
        />
      }
    >
      <Head title={title} />
      <form
        noValidate
        className="flex max-w-5xl flex-col gap-4"
        onSubmit={event => {
          // Keeps the browser from sending the form and loading the page anew. With noValidate its
          // own checks are off too, so the messages come from submit and from the errors of the
          // form.
          event.preventDefault()
          void submit()
        }}
      >
        {isSettled && (
          <Alert tone="warning">
            El asiento {asiento.numero} ya está {asiento.estado} y no cambia más. Lo que escribiste puede
            quedar en un asiento nuevo.
          </Alert>
        )}
        {form.draft && <DraftNotice {...form.draft} />}
        <WaitingFields of={form.waiting}>
          <Card title="Asiento" className="grid gap-4 phone:grid-cols-[minmax(0,1fr)_10rem_minmax(0,2fr)]">
            <Field
              label="Diario"
              required
              hint={
                diarios.length === 0 && (
                  <NothingToChoose
                    prop="diarios"
                    permission="ver diarios contables"
                    href={route('contabilidad.diarios.create')}
                  >
                    Todavía no hay diarios.
                  </NothingToChoose>
                )
              }
              error={errors.diario_id}
            >
              <NativeSelect
                value={fields.diario_id}
                // Its number comes from there.
                disabled={asiento !== undefined}
                onChange={event => change({ diario_id: Number(event.target.value) || '' })}
                placeholder="Elegir diario"
                options={diarios.map(({ id, codigo, nombre }) => ({
                  value: id,
                  label: `${codigo} - ${nombre}`,
                }))}
              />
            </Field>
            <Field label="Fecha" required error={errors.fecha}>
              <Input
                type="date"
                value={fields.fecha}
                onChange={event => change({ fecha: event.target.value })}
              />
            </Field>
            <Field label="Descripción" error={errors.descripcion}>
              <Input
                value={fields.descripcion}
                onChange={event => change({ descripcion: event.target.value })}
                placeholder="Qué registra"
              />
            </Field>
          </Card>
          <section className="card" aria-label="Líneas">
            <LineHeadings />
            <ul>
              {fields.lineas.map((line, index) => (
                <LineRow
                  key={keys[index]}
                  line={line}
                  index={index}
                  accounts={cuentas}
                  errors={lineErrors(errors, 'lineas', index)}
                  onChange={changeLine}
                  onRemove={fields.lineas.length > 1 ? removeLine : undefined}
                />
              ))}
            </ul>
            <div className="flex flex-wrap items-center justify-between gap-3 p-3">
              <Button
                variant="outline"
                disabled={fields.lineas.length >= MOST_LINES}
                onClick={() => change(now => ({ lineas: [...now.lineas, emptyLine()] }))}
              >
                <Plus /> Agregar línea
              </Button>
              <dl className="flex flex-wrap gap-x-6 gap-y-1 tabular-nums" aria-live="polite">
                <Total name="Debe" value={sides.debe} />
                <Total name="Haber" value={sides.haber} />
                <Total
                  name="Diferencia"
                  value={sides.diferencia}
                  className={sides.diferencia === 0 ? 'text-success-ink' : 'text-error-ink'}
                />
              </dl>
            </div>
            {typeof errors.lineas === 'string' && !hasLineErrors(errors) && (
              <p role="alert" className="px-3 pb-3 text-error-ink text-xs">
                {errors.lineas}
              </p>
            )}
          </section>
          <SubmitBar
            cancelHref={backHref}
            submitText={
              isSettled ? 'Guardar en otro asiento' : asiento ? 'Guardar Borrador' : 'Crear Borrador'
            }
            busyText="Guardando..."
            busy={form.busy}
          />
        </WaitingFields>
      </form>
    </AppLayout>
  )
}

/**
 * Errors of single lines have names such as "lineas.2.debe", while the one about the lines as a
 * whole is just "lineas" and doesn't match because of the dot. The general message is shown only
 * when no line has its own, so the same trouble isn't told twice.
 */
const hasLineErrors = (errors: object) => Object.keys(errors).some(name => name.startsWith('lineas.'))

/**
 * Gives a dt and dd pair, so it has to stand inside a dl.
 */
const Total = ({ name, value, className }: { name: string; value: number; className?: string }) => (
  <div className="flex items-baseline gap-2">
    <dt className="text-muted-foreground text-xs">{name}</dt>
    <dd className={clsx('font-semibold', className)}>{formatAmount(value)}</dd>
  </div>
)
