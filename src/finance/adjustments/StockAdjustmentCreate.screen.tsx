import { Head } from '@inertiajs/react'
import { ClipboardCheck, Plus } from 'lucide-react'
import { useMemo, useState } from 'react'
import { AdjustmentItemRow, type AjusteItem } from '@/finance/adjustments/AdjustmentItemRow'
import { adjustmentReasons, type StockItem } from '@/finance/model/stock'
import { tellLines } from '@/finance/movements/tellLines'
import { useLines } from '@/finance/movements/useLines'
import { round } from '@/lib/amounts'
import { today } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { AppLayout } from '@/shell/AppLayout'
import { CodeField } from '@/shell/codes/CodeField'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { lineErrors } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { Looked } from '@/ui/Looked'

type Held = StockItem & { producto: { codigo: string; codigo_barras?: string | null; nombre: string } }

const empty = (): AjusteItem => ({
  producto_id: '',
  cantidad_sistema: '0',
  cantidad_contada: '',
  costo_unitario: '',
})
const asText = (value: number | null | undefined) => String(value ?? '')
const NOTHING: Held[] = []

/** What somebody counted between the shelves, beside what the books say. */
export default function StockAdjustmentCreate({
  almacenes = [],
}: {
  almacenes?: { id: number; nombre: string }[]
}) {
  const form = useWriteForm(() => ({
    almacen_id: almacenes.length === 1 ? String(almacenes[0]!.id) : '',
    tipo: 'conteo_fisico',
    fecha: today(),
    descripcion: '',
    items: [empty()],
  }))
  const { fields, errors, change, send, busy, waiting } = form
  const stock = useLookup<{ data: Held[] }>(
    fields.almacen_id ? route('inventario.stock.index', { almacen_id: fields.almacen_id }) : null,
  )
  const held = stock.data?.data ?? NOTHING
  const byProduct = useMemo(() => new Map(held.map(row => [String(row.producto_id), row])), [held])
  const options = useMemo(
    () =>
      held.map(({ producto_id, cantidad, producto }) => ({
        value: String(producto_id),
        label: `${producto.codigo} - ${producto.nombre} (${round(cantidad)})`,
      })),
    [held],
  )
  // Stock that moved while somebody counted: the counts stay, and their differences are those of now.
  const [known, setKnown] = useState(held)
  if (known !== held) {
    setKnown(held)
    if (held.length > 0 && fields.items.some(({ producto_id }) => producto_id))
      change(now => ({
        items: now.items.map(line => {
          const row = byProduct.get(line.producto_id)
          return row ? { ...line, cantidad_sistema: asText(row.cantidad) } : line
        }),
      }))
  }

  const newLine = (row: Held): AjusteItem => ({
    producto_id: String(row.producto_id),
    cantidad_sistema: asText(row.cantidad || 0),
    cantidad_contada: '1',
    costo_unitario: asText(row.costo_promedio),
  })
  const { addByCode, setLine, removeLine } = useLines<Held, AjusteItem>({
    lines: fields.items,
    change: edit => change(now => ({ items: edit(now.items) })),
    candidates: held,
    codesOf: ({ producto }) => [producto.codigo, producto.codigo_barras],
    nameOf: ({ producto }) => producto.nombre,
    idOf: ({ producto_id }) => producto_id,
    counted: 'cantidad_contada',
    newLine,
    where: 'en el almacén seleccionado',
  })
  const choose = (index: number, producto_id: string) => {
    const row = byProduct.get(producto_id)
    setLine(index, {
      producto_id,
      cantidad_sistema: asText(row?.cantidad ?? 0),
      // What was typed stays.
      ...(!fields.items[index]?.costo_unitario && { costo_unitario: asText(row?.costo_promedio) }),
    })
  }
  const chooseWarehouse = async (almacen_id: string) => {
    const isCounted = fields.items.some(({ cantidad_contada }) => cantidad_contada !== '')
    const question = {
      title: '¿Contar en otro almacén?',
      description: 'Lo que contaste en este se borra.',
      confirmText: 'Cambiar de almacén',
    }
    if (isCounted && !(await ask(question))) return
    change({ almacen_id, items: [empty()] })
  }
  const submit = async () => {
    const outcome = await send('POST', route('inventario.ajustes.store'))
    tellLines(outcome, ['producto_id'])
    if (outcome.kind === 'refused') stock.reload()
  }
  const list = route('inventario.ajustes.index')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nuevo Ajuste"
          subtitle="Cuenta lo que hay: la diferencia se revisa antes de cambiar el stock"
          icon={<ClipboardCheck />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title="Nuevo Ajuste" />
      <form
        noValidate
        className="flex max-w-5xl flex-col gap-4"
        onSubmit={event => {
          event.preventDefault()
          void submit()
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        {waiting !== undefined && (
          <Alert tone="info">Guardado en este dispositivo: se enviará cuando vuelva la conexión.</Alert>
        )}
        <Card title="Ajuste" className="grid gap-4 phone:grid-cols-3">
          <Field label="Almacén" required error={errors.almacen_id}>
            <NativeSelect
              value={fields.almacen_id}
              placeholder="Elegir almacén"
              options={almacenes.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
              onChange={event => void chooseWarehouse(event.target.value)}
            />
          </Field>
          <Field label="Tipo" required error={errors.tipo}>
            <NativeSelect
              value={fields.tipo}
              options={adjustmentReasons.options}
              onChange={event => change({ tipo: event.target.value })}
            />
          </Field>
          <Field label="Fecha" required error={errors.fecha}>
            <Input
              type="date"
              value={fields.fecha}
              onChange={event => change({ fecha: event.target.value })}
            />
          </Field>
          <Field label="Motivo" error={errors.descripcion} className="phone:col-span-3">
            <Input
              value={fields.descripcion}
              placeholder="Qué se contó y por qué"
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
        </Card>
        {fields.almacen_id && (
          <Looked of={stock}>
            {() => (
              <div className="flex flex-col gap-4">
                <CodeField aria-label="Código" placeholder="Escanea o escribe un código" onCode={addByCode} />
                <section className="card" aria-label="Productos contados">
                  <ul>
                    {fields.items.map((line, index) => (
                      <AdjustmentItemRow
                        key={index}
                        line={line}
                        index={index}
                        options={options}
                        error={lineErrors(errors, 'items', index)?.producto_id}
                        canRemove={fields.items.length > 1}
                        onChange={setLine}
                        onChoose={choose}
                        onRemove={removeLine}
                      />
                    ))}
                  </ul>
                  <div className="p-3">
                    <Button
                      variant="outline"
                      onClick={() => change(now => ({ items: [...now.items, empty()] }))}
                    >
                      <Plus /> Agregar línea
                    </Button>
                  </div>
                </section>
              </div>
            )}
          </Looked>
        )}
        <SubmitBar
          cancelHref={list}
          submitText="Guardar Ajuste"
          busyText="Guardando..."
          busy={busy}
          disabled={waiting !== undefined || !fields.almacen_id}
        />
      </form>
    </AppLayout>
  )
}
