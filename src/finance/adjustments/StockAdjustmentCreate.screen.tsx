/*
 * Records a stock count, or corrects an earlier one, by setting what was counted beside what the
 * warehouse holds. Choosing a warehouse loads its stock, which feeds the product choices, the
 * average costs and the book quantity of each line. Lines are edited through `useLines`; when
 * fresh stock arrives, `compared` renews the book quantities and leaves the counts alone. On
 * sending, the unknown codes are dropped and the lines filtered, and a refusal loads the stock
 * again, which starts that comparison anew.
 */
import { Link } from '@inertiajs/react'
import { ClipboardCheck } from 'lucide-react'
import { useMemo, useState } from 'react'
import {
  AdjustmentItemRow,
  type AjusteItem,
  COUNT_HEADS,
  COUNT_LAYOUT,
} from '@/finance/adjustments/AdjustmentItemRow'
import { type Held, useWarehouseStock } from '@/finance/adjustments/useWarehouseStock'
import { type AjusteInventario, adjustmentReasons } from '@/finance/model/stock'
import { LinesPage } from '@/finance/movements/LinesPage'
import { LineTable } from '@/finance/movements/LineTable'
import { filledLines, keptOr } from '@/finance/movements/lines'
import { choicesOf } from '@/finance/movements/ProductChoice'
import { tellRefusal } from '@/finance/movements/tellRefusal'
import { useLines } from '@/finance/movements/useLines'
import { round } from '@/lib/amounts'
import { today } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { lineErrors, listError } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { Looked } from '@/ui/Looked'

type StockAdjustmentCreateProps = {
  /** One that goes on after somebody looked at it. */
  ajuste?: AjusteInventario
  almacenes?: { id: number; nombre: string }[]
  /** Counts that wait for a decision: nobody need count the same shelf again. */
  enRevision?: { id: number; numero: string; almacen_id: number; creador: string | null }[]
}

/**
 * A function, so that each new line is an object of its own. An empty `cantidad_contada` means not
 * counted yet, whereas '0' is a count that found nothing.
 */
const emptyLine = (): AjusteItem => ({
  producto_id: '',
  cantidad_sistema: '0',
  cantidad_contada: '',
  costo_unitario: '',
})
const asText = (value: number | null | undefined) => String(value ?? '')
/**
 * One shared array, so that `held` keeps its identity while no stock is loaded. A fresh `[]` per
 * render would differ from `known` each time and set state without end.
 */
const NOTHING: Held[] = []

/**
 * The form works with text, so ids and quantities become strings here. Later comparisons with
 * `===` rely on that.
 */
const stored = (count: AjusteInventario) => ({
  almacen_id: String(count.almacen_id),
  tipo: String(count.tipo),
  fecha: count.fecha,
  descripcion: count.descripcion ?? '',
  items: count.items.map(
    (line): AjusteItem => ({
      producto_id: String(line.producto_id),
      cantidad_sistema: String(line.cantidad_sistema),
      cantidad_contada: String(line.cantidad_contada),
      costo_unitario: asText(line.costo_unitario),
    }),
  ),
  desconocidos: [] as string[],
})

/** What somebody counted between the shelves, beside what the books say. */
export default function StockAdjustmentCreate(props: StockAdjustmentCreateProps) {
  const { ajuste, almacenes = [], enRevision = [] } = props
  // A correction starts from the stored count, a new one from today with one empty line. A sole
  // warehouse is chosen at once; with several the field stays empty, and the lines wait for a
  // choice.
  const form = useWriteForm(
    () =>
      ajuste
        ? stored(ajuste)
        : {
            almacen_id: almacenes.length === 1 ? String(almacenes[0]!.id) : '',
            tipo: 'conteo_fisico',
            fecha: today(),
            descripcion: '',
            items: [emptyLine()],
            desconocidos: [],
          },
    { of: ajuste?.id, isEdit: ajuste !== undefined },
  )
  const { fields, errors, change, send } = form
  const keys = useLineKeys(fields.items)
  const stock = useWarehouseStock(fields.almacen_id)
  const held = stock.data?.data ?? NOTHING
  // Rebuilt on each render without harm to the memoized rows, because they get the plain number
  // out of it and not the map.
  const costs = new Map(held.map(row => [String(row.producto_id), row.costo_promedio]))
  // Kept until the stock changes: each row gets this list, and a new one would redraw them all.
  const choices = useMemo(
    () =>
      choicesOf(
        held.map(({ producto_id, cantidad, producto }) => ({
          value: String(producto_id),
          label: `${producto.codigo} - ${producto.nombre} (${round(cantidad)})`,
        })),
      ),
    [held],
  )
  const present = useMemo(
    () => new Map(held.map(row => [String(row.producto_id), asText(row.cantidad)])),
    [held],
  )
  /** Of an earlier count, lines that nobody touches were compared then: what came and went since isn't missing. */
  const formerly = (line: AjusteItem) =>
    ajuste?.items.find(
      one =>
        String(ajuste.almacen_id) === fields.almacen_id &&
        String(one.producto_id) === line.producto_id &&
        String(one.cantidad_contada) === line.cantidad_contada,
    )
  // Say an earlier count had 10 in the books and 7 counted, and the stock is 5 now. Left at 7, the
  // line keeps 10 and its -3; changed to 6, it is compared with 5 and shows +1. A product that the
  // stock doesn't list keeps its figure. An unchanged line comes back as the same object, which
  // the check below and the memoized rows depend on.
  const compared = (line: AjusteItem): AjusteItem => {
    const system = asText(formerly(line)?.cantidad_sistema) || present.get(line.producto_id)
    return system === undefined || system === line.cantidad_sistema
      ? line
      : { ...line, cantidad_sistema: system }
  }
  // Stock that moved while somebody counted: the counts stay, and their differences are those of now.
  const [known, setKnown] = useState(held)
  // Runs during render, so the new figures are in place before anything is painted. `setKnown` has
  // to be called whenever the two differ, or the next render would enter here again.
  if (known !== held) {
    setKnown(held)
    // A copy may be older than what the lines say.
    if (!stock.data?.isCopy && fields.items.some(line => compared(line) !== line))
      change(now => ({ items: now.items.map(compared) }))
  }

  // Takes an edit instead of a finished list, so that it works on the newest codes and not on
  // those of the last render.
  const changeUnknown = (edit: (codes: string[]) => string[]) =>
    change(now => ({ desconocidos: edit(now.desconocidos) }))
  const lines = useLines<Held, AjusteItem>({
    lines: fields.items,
    // In a correction each edit runs through `compared`, because a changed count no longer matches
    // the earlier one and needs the present stock, and typing the old count again brings back the
    // old figure. In a new count the book quantity is set when the product is.
    change: edit => change(now => ({ items: ajuste ? edit(now.items).map(compared) : edit(now.items) })),
    candidates: held,
    // A typed or scanned code may be the product's own or its barcode.
    codesOf: ({ producto }) => [producto.codigo, producto.codigo_barras],
    nameOf: ({ producto }) => producto.nombre,
    idOf: ({ producto_id }) => producto_id,
    counted: 'cantidad_contada',
    // A line that starts from a product begins with one piece counted, unlike an empty line, which
    // begins uncounted.
    newLine: row => ({
      producto_id: String(row.producto_id),
      cantidad_sistema: String(row.cantidad || 0),
      cantidad_contada: '1',
      costo_unitario: asText(row.costo_promedio),
    }),
    // Another product brings its own book quantity, while the count stays. `keptOr` gets the
    // present cost and the averages of the former and the new product, so that a cost typed by
    // hand can be told from one that was filled in.
    chosen: (line, row, former) => ({
      ...line,
      cantidad_sistema: String(row.cantidad || 0),
      costo_unitario: keptOr(line.costo_unitario, asText(former?.costo_promedio), asText(row.costo_promedio)),
    }),
    emptyLine,
    unknown: fields.desconocidos,
    changeUnknown,
    refresh: stock.reload,
    where: 'en el almacén seleccionado',
  })
  const chooseWarehouse = async (almacen_id: string) => {
    // A count of '0' is work done too, so just the empty text passes as uncounted.
    const isCounted = fields.items.some(({ cantidad_contada }) => cantidad_contada !== '')
    const question = {
      title: '¿Contar en otro almacén?',
      description: 'Lo que contaste en este se borra.',
      confirmText: 'Cambiar de almacén',
    }
    // Declining leaves `almacen_id` as it was, and with it the select. Otherwise the lines go,
    // since their book quantities and costs belong to the warehouse that is left.
    if (isCounted && !(await ask(question))) return
    change({ almacen_id, items: [emptyLine()], desconocidos: [] })
  }
  const submit = async () => {
    const options = {
      // The unknown codes are a reminder on this page and no part of the count, so they are taken
      // out before sending.
      data: ({ desconocidos: _, ...now }: typeof fields) => ({
        ...now,
        items: filledLines(now.items, 'cantidad_contada'),
      }),
    }
    const outcome = ajuste
      ? await send('PUT', route('inventario.ajustes.update', ajuste.id), options)
      : await send('POST', route('inventario.ajustes.store'), options)
    tellRefusal(outcome, fields)
    // A refusal may come from stock that has moved meanwhile; reloading brings the figures that
    // the lines are then compared with.
    if (outcome.kind === 'refused') stock.reload()
  }
  // Ids are compared as text because the form holds them so; while no warehouse is chosen nothing
  // matches and the notice stays away.
  const others = enRevision.filter(({ almacen_id }) => String(almacen_id) === fields.almacen_id)
  return (
    <LinesPage
      title={ajuste ? `Corregir ${ajuste.numero}` : 'Nuevo Ajuste'}
      subtitle="Cuenta lo que hay: la diferencia se revisa antes de cambiar el stock"
      icon={<ClipboardCheck />}
      back={ajuste ? route('inventario.ajustes.show', ajuste.id) : route('inventario.ajustes.index')}
      form={form}
      hasWarehouses={almacenes.length > 0}
      submitText={ajuste ? 'Guardar Cambios' : 'Guardar Ajuste'}
      disabled={!fields.almacen_id}
      onSubmit={() => void submit()}
    >
      {ajuste?.motivo_rechazo && <Alert tone="warning">Rechazado: {ajuste.motivo_rechazo}</Alert>}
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
            max={today()}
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
      {others.length > 0 && (
        <Alert tone="info">
          En este almacén ya hay conteos en revisión:{' '}
          {others.map(({ id, numero, creador }, place) => (
            <span key={id}>
              {place > 0 && ', '}
              <Link href={route('inventario.ajustes.show', id)} className="underline">
                {numero}
              </Link>
              {creador && ` de ${creador}`}
            </span>
          ))}
          . Si cuentas lo mismo, vale el último conteo.
        </Alert>
      )}
      {fields.almacen_id && (
        <Looked of={stock}>
          {({ data, isCopy }) => (
            <LineTable
              label="Productos contados"
              layout={COUNT_LAYOUT}
              heads={COUNT_HEADS}
              onCode={lines.addByCode}
              onAdd={lines.add}
              unknown={fields.desconocidos}
              onForget={code => changeUnknown(codes => codes.filter(other => other !== code))}
              error={listError(errors, 'items')}
              note={
                isCopy
                  ? 'Sin conexión: las cantidades del sistema son las últimas que este dispositivo conoce.'
                  : data.length === 0 &&
                    'Según el sistema, en este almacén no hay nada que contar. Lo que llegó se registra como entrada.'
              }
            >
              {fields.items.map((line, index) => (
                <AdjustmentItemRow
                  key={keys[index]}
                  line={line}
                  index={index}
                  choices={choices}
                  average={costs.get(line.producto_id)}
                  error={lineErrors(errors, 'items', index)?.producto_id}
                  canRemove={fields.items.length > 1}
                  actions={lines}
                />
              ))}
            </LineTable>
          )}
        </Looked>
      )}
    </LinesPage>
  )
}
