/*
 * Writes a stock movement, be it new, a correction or the arrival of a purchase order, and sends
 * it. What is typed lives in the `fields` of `useWriteForm`; `useLines` edits their `items`
 * through `change`, and each is drawn by a `MovementItemRow`. The kind decides where costs come
 * from: typed for an entry, otherwise taken from the origin's stock, which `useLeavingGoods`
 * provides. On submit the lines are cut down to those with something to say and sent by POST or
 * PUT; after a refusal the origin's stock is asked for again.
 */
import { Truck } from 'lucide-react'
import { useEffect, useMemo, useRef, useState } from 'react'
import type { Product } from '@/finance/model/products'
import { type MovimientoInventario, movementKinds } from '@/finance/model/stock'
import { LinesPage } from '@/finance/movements/LinesPage'
import { LineTable } from '@/finance/movements/LineTable'
import { filledLines, keptOr } from '@/finance/movements/lines'
import {
  MOVEMENT_HEADS,
  MOVEMENT_LAYOUT,
  MovementItemRow,
  type MovimientoItem,
  worthOf,
} from '@/finance/movements/MovementItemRow'
import { choicesOf } from '@/finance/movements/ProductChoice'
import { tellRefusal } from '@/finance/movements/tellRefusal'
import { useLeavingGoods } from '@/finance/movements/useLeavingGoods'
import { useLines } from '@/finance/movements/useLines'
import { round, sum } from '@/lib/amounts'
import { counted, formatNumber, formatPesos, today } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { lineErrors, listError } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { useAddressFor } from '@/shell/lists/useInAddress'
import { useGatheredReload } from '@/shell/realtime/gatheredReload'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Goods = Pick<Product, 'id' | 'codigo' | 'codigo_barras' | 'nombre' | 'precio_unitario' | 'precio_compra'>
type Ordered = {
  id: number
  numero_oc: string
  /** What is still to come. */
  lines: { nombre: string; producto_id: number | null; cantidad: number; costo_unitario: number | null }[]
  /** The movements by which other parts came in. */
  ingresos?: string[]
}
type StockMovementCreateProps = {
  /** One that was written down wrong. */
  movimiento?: MovimientoInventario
  /**
   * The kind to begin with, 'entrada' if left out. Later choices live in the component.
   */
  tipo?: string
  /** A received purchase order, whose goods come in. */
  pedido?: Ordered | null
  productos?: Goods[]
  /** One out of use may still have to be emptied. */
  almacenes?: { id: number; nombre: string; activo?: boolean }[]
}

/**
 * A function, so that each empty line is an object of its own; `worthOf` tells lines apart by
 * object.
 */
const emptyLine = (): MovimientoItem => ({ producto_id: '', cantidad: '', costo_unitario: '' })
/**
 * Null and undefined become an empty field, but 0 becomes '0', so a cost of nothing stays apart
 * from an unknown one.
 */
const asText = (value: number | null | undefined) => String(value ?? '')

const KINDS = ['entrada', 'salida', 'transferencia'].map(value => ({
  value,
  label: movementKinds.label(value),
}))

/** Without quantities: what was ordered needn't have come. */
const linesOf = (ordered: Ordered | null | undefined): MovimientoItem[] => {
  // One line per product, in the order's sequence. A product ordered twice gets the cost of its
  // first line, and things without a product are passed over.
  const lines = new Map<number, MovimientoItem>()
  for (const { producto_id, costo_unitario } of ordered?.lines ?? [])
    if (producto_id && !lines.has(producto_id))
      lines.set(producto_id, {
        producto_id: String(producto_id),
        cantidad: '',
        costo_unitario: asText(costo_unitario),
      })
  return [...lines.values()]
}

/** How many of each product an order still waits for. */
const awaitedBy = ({ lines }: Ordered): Map<string, number> => {
  // Here a repeated product is added up: 4 and 6 of the same make 10. Keys are text, because they
  // are looked up by a line's `producto_id`.
  const awaited = new Map<string, number>()
  for (const { producto_id, cantidad } of lines)
    if (producto_id) awaited.set(String(producto_id), sum([awaited.get(String(producto_id)), cantidad]))
  return awaited
}

/**
 * Ids and amounts become text, as the fields hold them. A cost that came from the stock is left
 * empty, so that saving a correction doesn't turn it into one somebody typed.
 */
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
      costo_unitario: line.es_del_stock ? '' : asText(line.costo_unitario),
    }),
  ),
  desconocidos: [] as string[],
})

export default function StockMovementCreate(props: StockMovementCreateProps) {
  const { movimiento, productos = [], almacenes = [] } = props
  // The kind this form was begun as, which for a new movement goes into the form's `of`. What the
  // field shows is `fields.tipo`, and in a correction only that one changes.
  const [tipo, setTipo] = useState(props.tipo ?? 'entrada')
  // The order counts for an entry only. Under another kind its lines, hints, notes and `orden_id`
  // all fall away with it.
  const pedido = tipo === 'entrada' ? props.pedido : null
  const expected = linesOf(pedido)
  const awaited = pedido && awaitedBy(pedido)
  const arrived = pedido?.ingresos ?? []
  // What was ordered without being tied to a product can't become a line, so the note names it
  // instead.
  const strangers = pedido?.lines.filter(({ producto_id }) => !producto_id) ?? []
  // A single warehouse is chosen beforehand. For a transfer it fills the origin only, or both ends
  // would be the same place.
  const only = almacenes.length === 1 ? String(almacenes[0]!.id) : ''
  // `of` keeps what is half-written apart: the id of a corrected movement, 'orden 12' for order
  // 12, or else the kind, such as 'salida'.
  const form = useWriteForm(
    () =>
      movimiento
        ? stored(movimiento)
        : {
            tipo,
            fecha: today(),
            almacen_origen_id: only,
            almacen_destino_id: tipo === 'transferencia' ? '' : only,
            motivo: pedido ? `Orden ${pedido.numero_oc}` : '',
            items: expected.length > 0 ? expected : [emptyLine()],
            desconocidos: [],
          },
    { of: movimiento?.id ?? (pedido ? `orden ${pedido.id}` : tipo), isEdit: movimiento !== undefined },
  )
  const { fields, errors, change, send, reset } = form
  // Lines get removed and are put in another order on submit. With the index as key, a row's own
  // state, such as an opened product list, would pass to another line.
  const keys = useLineKeys(fields.items)

  // A half-written exit is found again under "Nueva Salida", also by whoever had begun it as something else.
  useAddressFor(movimiento ? {} : { tipo })
  // Holds what was typed while the form changes from one kind to another.
  const carried = useRef<typeof fields>(undefined)
  // Runs after every drawing, but acts only when something is carried and `tipo` has become its
  // kind. Clearing the ref is what ends it: otherwise each `change` would draw again and bring on
  // the next.
  useEffect(() => {
    if (carried.current?.tipo !== tipo) return
    change(carried.current)
    carried.current = undefined
  })
  const chooseKind = (next: string) => {
    // A correction stays the same movement whatever its kind, so there is no other form to carry
    // the fields to.
    if (movimiento) return change({ tipo: next })
    // The copy has to be taken before `reset`. From 'entrada' to 'salida' it waits, already marked
    // 'salida', until `tipo` says so too, and the effect above then writes it into the new form.
    carried.current = { ...fields, tipo: next }
    reset()
    setTipo(next)
  }

  const leaves = fields.tipo !== 'entrada'
  // For an entry no origin is passed, even if the field still holds one from an earlier kind.
  const { goods: inOrigin, reload: askOrigin } = useLeavingGoods(
    leaves ? fields.almacen_origen_id : '',
    movimiento,
  )
  // Every row gets this object, so making it anew at each keystroke would redraw them all in spite
  // of `memo`. Once the origin's stock is known, labels end in what it has, as in 'A1 - Martillo
  // (12)', with 0 for goods it lacks.
  const choices = useMemo(
    () =>
      choicesOf(
        productos.map(({ id, codigo, nombre }) => ({
          value: String(id),
          label: `${codigo} - ${nombre}${inOrigin ? ` (${round(inOrigin.get(id)?.cantidad ?? 0)})` : ''}`,
        })),
      ),
    [productos, inOrigin],
  )
  // Three answers that `MovementItemRow` tells apart: undefined for an entry, whose cost is typed;
  // a number, the average cost at the origin; null while that stock isn't known or lacks the
  // product.
  const leavingCostOf = ({ producto_id }: MovimientoItem) =>
    leaves ? (inOrigin?.get(Number(producto_id))?.costo_promedio ?? null) : undefined
  // One product with an unknown cost is enough to show '-' for the total, rather than a sum that
  // leaves it out. Lines without a product don't count here.
  const isWorthKnown = fields.items.every(line => !line.producto_id || leavingCostOf(line) !== null)

  const written = movimiento?.items ?? pedido?.lines ?? []
  // If a product stands on several written lines, the cost of the last one wins. A null cost lets
  // `costOf` go on to the prices, while 0 is taken as paid.
  const paid = new Map(written.map(line => [line.producto_id, line.costo_unitario]))
  /** What goods cost is what was paid for them; only without that the price has to do. */
  const costOf = ({ id, precio_compra, precio_unitario }: Goods) =>
    asText(paid.get(id) ?? (Number(precio_compra) > 0 ? precio_compra : precio_unitario))
  const changeUnknown = (edit: (codes: string[]) => string[]) =>
    change(now => ({ desconocidos: edit(now.desconocidos) }))
  const lines = useLines<Goods, MovimientoItem>({
    lines: fields.items,
    // Works on the items as they are when the change is made, not on those of this drawing, so
    // that quick scans one after another all count.
    change: edit => change(now => ({ items: edit(now.items) })),
    candidates: productos,
    // Either code finds the product, the typed one or the barcode.
    codesOf: ({ codigo, codigo_barras }) => [codigo, codigo_barras],
    nameOf: ({ nombre }) => nombre,
    idOf: ({ id }) => id,
    counted: 'cantidad',
    newLine: goods => ({ producto_id: String(goods.id), cantidad: '1', costo_unitario: costOf(goods) }),
    // `keptOr` is given three costs: the one in the line, the one the former product would have
    // filled in, and that of the new product.
    chosen: (line, goods, former) => ({
      ...line,
      costo_unitario: keptOr(line.costo_unitario, former && costOf(former), costOf(goods)),
    }),
    emptyLine,
    unknown: fields.desconocidos,
    changeUnknown,
    refresh: useGatheredReload(),
  })
  const orderedOf = ({ producto_id }: MovimientoItem) => {
    // No hint without an order or a product. Otherwise the wording depends on whether parts have
    // come in: then 1 gives 'Falta 1' and 5 'Faltan 5', before that the count is told as ordered.
    if (!awaited || !producto_id) return undefined
    const count = awaited.get(producto_id)
    if (!count) return 'Fuera de la orden'
    return arrived.length
      ? `${count === 1 ? 'Falta' : 'Faltan'} ${formatNumber(count)}`
      : counted(count, 'pedida')
  }
  // Fills only empty quantities, so what was counted by hand stays. A product the order doesn't
  // await remains empty.
  const fillAwaited = () =>
    change(now => ({
      items: now.items.map(line =>
        line.cantidad === '' ? { ...line, cantidad: asText(awaited?.get(line.producto_id)) } : line,
      ),
    }))
  /** What of the order hasn't come yet stands last, where it can stay behind. */
  const inOrderOfArrival = (items: MovimientoItem[]) =>
    awaited
      ? items.toSorted((one, other) => Number(one.cantidad === '') - Number(other.cantidad === ''))
      : items
  const submit = async () => {
    // The form takes the same order as what is sent, because errors come back by a line's place.
    // With quantities '', '5', '', '2' the lines sent are '5' and '2', at 0 and 1, and they have
    // to stand there in the form as well. The sort is stable, so lines keep their sequence
    // otherwise.
    change(now => ({ items: inOrderOfArrival(now.items) }))
    const options = {
      // Unknown codes belong to the form alone and are taken out. With an order, `ingresos_vistos`
      // says how many arrivals this page knew of.
      data: ({ desconocidos: _, ...now }: typeof fields) => ({
        ...now,
        items: awaited
          ? inOrderOfArrival(now.items).filter(({ cantidad }) => cantidad !== '')
          : filledLines(now.items, 'cantidad'),
        ...(pedido && { orden_id: pedido.id, ingresos_vistos: arrived.length }),
      }),
    }
    const outcome = movimiento
      ? await send('PUT', route('inventario.movimientos.update', movimiento.id), options)
      : await send('POST', route('inventario.movimientos.store'), options)
    tellRefusal(outcome, fields)
    // Somebody may have taken goods out meanwhile.
    if (outcome.kind === 'refused') askOrigin()
  }
  // A warehouse out of use is offered as origin, and as destination only if the corrected movement
  // went there, since its stored value would otherwise be missing from the list. Without `activo`
  // it counts as in use.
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
  // Rows and total take their cost from the same `leavingCostOf`, so they agree. The last line
  // left has no remove button, which keeps at least one to write in.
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
            onChange={event => chooseKind(event.target.value)}
          />
        </Field>
        <Field label="Fecha" required error={errors.fecha}>
          <Input
            type="date"
            max={today()}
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
      <LineTable
        label="Productos"
        layout={MOVEMENT_LAYOUT}
        heads={MOVEMENT_HEADS}
        onCode={lines.addByCode}
        onAdd={lines.add}
        unknown={fields.desconocidos}
        onForget={code => changeUnknown(codes => codes.filter(other => other !== code))}
        error={listError(errors, 'items')}
        note={
          pedido && (
            <>
              {awaited?.size ? (
                <p>
                  Escanea o escribe lo que llegó de la orden {pedido.numero_oc}; lo que falta se ingresa
                  después.{' '}
                  <button type="button" className="font-semibold underline" onClick={fillAwaited}>
                    Llegó todo
                  </button>
                </p>
              ) : (
                arrived.length > 0 && (
                  <p>
                    La orden {pedido.numero_oc} ya ingresó con {arrived.join(', ')}.
                  </p>
                )
              )}
              {strangers.length > 0 && (
                <p>
                  De la orden, esto no está entre tus productos:{' '}
                  {strangers
                    .map(({ nombre, cantidad }) => `${nombre} (${formatNumber(cantidad)})`)
                    .join(', ')}
                  .
                </p>
              )}
            </>
          )
        }
        foot={
          <p className="font-semibold tabular-nums">
            Total{' '}
            {isWorthKnown
              ? formatPesos(sum(fields.items.map(line => worthOf(line, leavingCostOf(line)))))
              : '-'}
          </p>
        }
      >
        {fields.items.map((line, index) => (
          <MovementItemRow
            key={keys[index]}
            line={line}
            index={index}
            choices={choices}
            ordered={orderedOf(line)}
            leavingCost={leavingCostOf(line)}
            errors={lineErrors(errors, 'items', index)}
            canRemove={fields.items.length > 1}
            actions={lines}
          />
        ))}
      </LineTable>
    </LinesPage>
  )
}
