import { Head } from '@inertiajs/react'
import { Plus, Truck } from 'lucide-react'
import { useMemo, useState } from 'react'
import type { Product } from '@/finance/model/products'
import { movementKinds } from '@/finance/model/stock'
import { MovementItemRow, type MovimientoItem } from '@/finance/movements/MovementItemRow'
import { tellLines } from '@/finance/movements/tellLines'
import { useLines } from '@/finance/movements/useLines'
import { product, sum } from '@/lib/amounts'
import { formatPesos, today } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { CodeField } from '@/shell/codes/CodeField'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { lineErrors } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Goods = Pick<Product, 'id' | 'codigo' | 'codigo_barras' | 'nombre' | 'precio_unitario' | 'precio_compra'>
type StockMovementCreateProps = {
  tipo?: string
  productos?: Goods[]
  almacenes?: { id: number; nombre: string }[]
}

const empty = (): MovimientoItem => ({ producto_id: '', cantidad: '', costo_unitario: '' })
/** What goods cost is what was paid for them; only without that the price has to do. */
const costOf = ({ precio_compra, precio_unitario }: Goods) =>
  Number(precio_compra) > 0 ? String(precio_compra) : String(precio_unitario ?? '')

const KINDS = ['entrada', 'salida', 'transferencia'].map(value => ({
  value,
  label: movementKinds.label(value),
}))

export default function StockMovementCreate(props: StockMovementCreateProps) {
  const { tipo = 'entrada', productos = [], almacenes = [] } = props
  const only = almacenes.length === 1 ? String(almacenes[0]!.id) : ''
  const form = useWriteForm(
    () => ({
      tipo,
      fecha: today(),
      almacen_origen_id: only,
      almacen_destino_id: tipo === 'transferencia' ? '' : only,
      motivo: '',
      items: [empty()],
    }),
    { of: tipo },
  )
  const { fields, errors, change, send, busy, waiting } = form
  const byId = useMemo(() => new Map(productos.map(one => [String(one.id), one])), [productos])
  const options = useMemo(
    () => productos.map(({ id, codigo, nombre }) => ({ value: String(id), label: `${codigo} - ${nombre}` })),
    [productos],
  )
  const { addByCode, setLine, removeLine } = useLines<Goods, MovimientoItem>({
    lines: fields.items,
    change: edit => change(now => ({ items: edit(now.items) })),
    candidates: productos,
    codesOf: ({ codigo, codigo_barras }) => [codigo, codigo_barras],
    nameOf: ({ nombre }) => nombre,
    idOf: ({ id }) => id,
    counted: 'cantidad',
    newLine: goods => ({ producto_id: String(goods.id), cantidad: '1', costo_unitario: costOf(goods) }),
  })
  const [choose] = useState(
    () => (index: number, producto_id: string) =>
      change(now => ({
        items: now.items.map((line, at) => {
          if (at !== index) return line
          const goods = byId.get(producto_id)
          // What was typed stays.
          const costo_unitario = line.costo_unitario || (goods ? costOf(goods) : '')
          return { ...line, producto_id, costo_unitario }
        }),
      })),
  )
  const list = route('inventario.movimientos.index')
  const title = `Nueva ${movementKinds.label(fields.tipo)}`
  const submit = async () =>
    tellLines(await send('POST', route('inventario.movimientos.store')), [
      'producto_id',
      'cantidad',
      'costo_unitario',
    ])
  const warehouse = (name: 'almacen_origen_id' | 'almacen_destino_id', label: string) => (
    <Field label={label} required error={errors[name]}>
      <NativeSelect
        value={fields[name]}
        placeholder="Elegir almacén"
        options={almacenes.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  const total = sum(fields.items.map(({ cantidad, costo_unitario }) => product(cantidad, costo_unitario)))
  return (
    <AppLayout header={<PageHeader title={title} icon={<Truck />} actions={[backAction(list)]} />}>
      <Head title={title} />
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
        <Card title="Movimiento" className="grid gap-4 phone:grid-cols-2 lg:grid-cols-4">
          <Field label="Tipo" required error={errors.tipo}>
            <NativeSelect
              value={fields.tipo}
              options={KINDS}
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
          {fields.tipo !== 'entrada' && warehouse('almacen_origen_id', 'Sale de')}
          {fields.tipo !== 'salida' && warehouse('almacen_destino_id', 'Llega a')}
          <Field label="Motivo" error={errors.motivo} className="phone:col-span-2 lg:col-span-4">
            <Input
              value={fields.motivo}
              placeholder="Guía de despacho, orden o razón"
              onChange={event => change({ motivo: event.target.value })}
            />
          </Field>
        </Card>
        <CodeField aria-label="Código" placeholder="Escanea o escribe un código" onCode={addByCode} />
        <section className="card" aria-label="Productos">
          <ul>
            {fields.items.map((line, index) => (
              <MovementItemRow
                key={index}
                line={line}
                index={index}
                options={options}
                errors={lineErrors(errors, 'items', index)}
                canRemove={fields.items.length > 1}
                onChange={setLine}
                onChoose={choose}
                onRemove={removeLine}
              />
            ))}
          </ul>
          <div className="flex flex-wrap items-center justify-between gap-3 p-3">
            <Button variant="outline" onClick={() => change(now => ({ items: [...now.items, empty()] }))}>
              <Plus /> Agregar línea
            </Button>
            <p className="font-semibold tabular-nums">Total {formatPesos(total)}</p>
          </div>
        </section>
        <SubmitBar
          cancelHref={list}
          submitText={`Registrar ${movementKinds.label(fields.tipo)}`}
          busyText="Guardando..."
          busy={busy}
          disabled={waiting !== undefined}
        />
      </form>
    </AppLayout>
  )
}
