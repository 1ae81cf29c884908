import { Truck } from 'lucide-react'
import { useMemo } from 'react'
import type { Product } from '@/finance/model/products'
import { type MovimientoInventario, movementKinds } from '@/finance/model/stock'
import { LinesPage } from '@/finance/movements/LinesPage'
import { LineTable } from '@/finance/movements/LineTable'
import { filledLines } from '@/finance/movements/lines'
import {
  MOVEMENT_HEADS,
  MOVEMENT_LAYOUT,
  MovementItemRow,
  type MovimientoItem,
  worthOf,
} from '@/finance/movements/MovementItemRow'
import { choicesOf } from '@/finance/movements/ProductChoice'
import { tellRefusal } from '@/finance/movements/tellRefusal'
import { useLines } from '@/finance/movements/useLines'
import { sum } from '@/lib/amounts'
import { formatPesos, today } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { lineErrors, listError } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Goods = Pick<Product, 'id' | 'codigo' | 'codigo_barras' | 'nombre' | 'precio_unitario' | 'precio_compra'>
type StockMovementCreateProps = {
  /** One that was written down wrong. */
  movimiento?: MovimientoInventario
  tipo?: string
  productos?: Goods[]
  /** One out of use may still have to be emptied. */
  almacenes?: { id: number; nombre: string; activo?: boolean }[]
}

const emptyLine = (): MovimientoItem => ({ producto_id: '', cantidad: '', costo_unitario: '' })
const asText = (value: number | null | undefined) => String(value ?? '')
/** What goods cost is what was paid for them; only without that the price has to do. */
const costOf = ({ precio_compra, precio_unitario }: Goods) =>
  Number(precio_compra) > 0 ? String(precio_compra) : asText(precio_unitario)

const KINDS = ['entrada', 'salida', 'transferencia'].map(value => ({
  value,
  label: movementKinds.label(value),
}))

const stored = (movement: MovimientoInventario) => ({
  tipo: String(movement.tipo),
  fecha: movement.fecha,
  almacen_origen_id: asText(movement.almacen_origen_id),
  almacen_destino_id: asText(movement.almacen_destino_id),
  motivo: movement.motivo ?? '',
  items: movement.items.map(
    (line): MovimientoItem => ({
      producto_id: String(line.producto_id),
      cantidad: String(line.cantidad),
      costo_unitario: asText(line.costo_unitario),
    }),
  ),
})

export default function StockMovementCreate(props: StockMovementCreateProps) {
  const { movimiento, tipo = 'entrada', productos = [], almacenes = [] } = props
  const only = almacenes.length === 1 ? String(almacenes[0]!.id) : ''
  const form = useWriteForm(
    () =>
      movimiento
        ? stored(movimiento)
        : {
            tipo,
            fecha: today(),
            almacen_origen_id: only,
            almacen_destino_id: tipo === 'transferencia' ? '' : only,
            motivo: '',
            items: [emptyLine()],
          },
    { of: movimiento?.id ?? tipo, isEdit: movimiento !== undefined },
  )
  const { fields, errors, change, send } = form
  const keys = useLineKeys(fields.items)
  const choices = useMemo(
    () =>
      choicesOf(
        productos.map(({ id, codigo, nombre }) => ({ value: String(id), label: `${codigo} - ${nombre}` })),
      ),
    [productos],
  )
  const lines = useLines<Goods, MovimientoItem>({
    lines: fields.items,
    change: edit => change(now => ({ items: edit(now.items) })),
    candidates: productos,
    codesOf: ({ codigo, codigo_barras }) => [codigo, codigo_barras],
    nameOf: ({ nombre }) => nombre,
    idOf: ({ id }) => id,
    counted: 'cantidad',
    newLine: goods => ({ producto_id: String(goods.id), cantidad: '1', costo_unitario: costOf(goods) }),
    // What was typed stays.
    chosen: (line, goods) => ({ ...line, costo_unitario: line.costo_unitario || costOf(goods) }),
    emptyLine,
  })
  const submit = async () => {
    const options = {
      data: (now: typeof fields) => ({ ...now, items: filledLines(now.items, 'cantidad') }),
    }
    const outcome = movimiento
      ? await send('PUT', route('inventario.movimientos.update', movimiento.id), options)
      : await send('POST', route('inventario.movimientos.store'), options)
    tellRefusal(outcome, fields)
  }
  const warehouse = (name: 'almacen_origen_id' | 'almacen_destino_id', label: string) => (
    <Field label={label} required error={errors[name]}>
      <NativeSelect
        value={fields[name]}
        placeholder="Elegir almacén"
        options={almacenes
          .filter(
            ({ id, activo = true }) =>
              activo || name === 'almacen_origen_id' || id === movimiento?.almacen_destino_id,
          )
          .map(({ id, nombre, activo = true }) => ({
            value: String(id),
            label: activo ? nombre : `${nombre} (inactivo)`,
          }))}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  const kind = movementKinds.label(fields.tipo)
  return (
    <LinesPage
      title={movimiento ? `Corregir ${movimiento.numero}` : `Nueva ${kind}`}
      subtitle={movimiento && 'El stock y su valor quedan como si se hubiera registrado así'}
      icon={<Truck />}
      back={
        movimiento
          ? route('inventario.movimientos.show', movimiento.id)
          : route('inventario.movimientos.index')
      }
      form={form}
      hasWarehouses={almacenes.length > 0}
      submitText={movimiento ? 'Guardar Cambios' : `Registrar ${kind}`}
      onSubmit={() => void submit()}
    >
      <Card title="Movimiento" className="grid gap-4 phone:grid-cols-2 lg:grid-cols-4">
        <Field label="Tipo" required error={errors.tipo}>
          <NativeSelect
            value={fields.tipo}
            options={KINDS}
            onChange={event => change({ tipo: event.target.value })}
          />
        </Field>
        <Field label="Fecha" required error={errors.fecha}>
          <Input type="date" value={fields.fecha} onChange={event => change({ fecha: event.target.value })} />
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
      <LineTable
        label="Productos"
        layout={MOVEMENT_LAYOUT}
        heads={MOVEMENT_HEADS}
        onCode={lines.addByCode}
        onAdd={lines.add}
        error={listError(errors, 'items')}
        foot={
          <p className="font-semibold tabular-nums">Total {formatPesos(sum(fields.items.map(worthOf)))}</p>
        }
      >
        {fields.items.map((line, index) => (
          <MovementItemRow
            key={keys[index]}
            line={line}
            index={index}
            choices={choices}
            errors={lineErrors(errors, 'items', index)}
            canRemove={fields.items.length > 1}
            actions={lines}
          />
        ))}
      </LineTable>
    </LinesPage>
  )
}
