/*
 * Shows one stock adjustment with its lines and offers to correct, apply, reject or undo it, as
 * the server's flags allow. Two figures run through the page: the difference that was counted, and
 * the change that the line makes to the stock. Where they differ, another count came between, and
 * the page adds a warning and an extra column. Applying asks first and then writes from here,
 * while rejecting and undoing go through one shared dialog.
 */
import { Head } from '@inertiajs/react'
import { Ban, CircleCheck, ClipboardCheck, Pencil } from 'lucide-react'
import { useState } from 'react'
import type { AdjustmentRow } from '@/finance/adjustments/AjustesIndex.screen'
import { adjustmentReasons, adjustmentStates, type CountLine } from '@/finance/model/stock'
import { type LineColumn, type LineProduct, ProductLines } from '@/finance/stock/ProductLines'
import { TakeBackDialog } from '@/finance/stock/TakeBackDialog'
import { product, sum } from '@/lib/amounts'
import { counted, formatDateTime, formatDay, formatNumber, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

/** `otro`: another count that has changed the same product since. */
type Line = CountLine & { producto: LineProduct; otro?: string | null }
type AjusteShowProps = {
  /**
   * The row type of the list leaves out `items`; this page puts them back with their products.
   */
  ajuste: AdjustmentRow & { items: Line[]; revisor?: { name: string } | null }
  canApply?: boolean
  canUndo?: boolean
  canCorrect?: boolean
}

/**
 * Counted minus books: 7 counted against 10 gives -3. This stays what the count found, whatever
 * happened to the stock later.
 */
const differenceOf = ({ cantidad_contada, cantidad_sistema }: Line) =>
  sum([cantidad_contada, -cantidad_sistema])
/** Before it is applied, what it would change now. */
const changeOf = (line: Line) => line.aplicado ?? differenceOf(line)
/**
 * Up to three decimals, with a plus in front of a gain; a loss brings its own minus.
 */
const signed = (amount: number) => `${amount > 0 ? '+' : ''}${formatNumber(amount, '0', [0, 3])}`

export default function AjusteShow(props: AjusteShowProps) {
  const { ajuste, canApply = false, canUndo = false, canCorrect = false } = props
  const { id, numero, tipo, estado, fecha, items, almacen, creador, revisor, aplicado_el } = ajuste
  const { busy, run } = useBusy()
  const [isTakingBack, setTakingBack] = useState(false)
  // Lines whose change is zero don't count as products in the question before applying.
  const changed = items.filter(line => changeOf(line) !== 0)
  // A line with a difference of -3 whose `aplicado` is -1 lands here. So does one with an
  // `aplicado` of 0, since `??` in `changeOf` gives way to null and undefined alone. Without
  // `aplicado` both figures are the same and the line stays out.
  const overtaken = items.filter(line => changeOf(line) !== differenceOf(line))
  // A missing `otro` becomes an empty array, which `flatMap` drops, and the set names a count once
  // even if it overtook several lines: A, null, A gives just A.
  const others = [...new Set(overtaken.flatMap(({ otro }) => otro ?? []))]
  // Declining the question sends nothing. The write goes through `run`, whose `busy` disables this
  // button and the one for taking back.
  const apply = async () => {
    const description = `Cambia el stock de ${counted(changed.length, 'producto')} en ${almacen?.nombre ?? 'su almacén'}.`
    if (await ask({ title: `¿Aplicar ${numero}?`, description, confirmText: 'Aplicar' }))
      await run(() => write('POST', route('inventario.ajustes.aplicar', id), {}, { preserveScroll: true }))
  }
  // Past or present tense, depending on whether the adjustment has been applied. The column joins
  // the table only when some line was overtaken, as it would otherwise repeat the difference.
  const changes: LineColumn<Line> = [aplicado_el ? 'Cambió' : 'Cambia', line => signed(changeOf(line))]
  // Actions that aren't allowed stay in the list as `false` and are filtered out at the header.
  const actions: (PageHeaderAction | false)[] = [
    backAction(route('inventario.ajustes.index')),
    canCorrect && {
      label: 'Corregir',
      icon: <Pencil />,
      variant: 'outline',
      href: route('inventario.ajustes.edit', id),
    },
    (canApply || canUndo) && {
      label: canUndo ? 'Anular' : 'Rechazar',
      icon: <Ban />,
      variant: 'destructive',
      className: 'button-destructive',
      disabled: busy,
      // Opens the dialog without writing anything. `canUndo` decides between undoing and rejecting
      // in three places, the label here and the dialog's `isRejection` and `address`, and they
      // have to agree.
      onClick: () => setTakingBack(true),
    },
    canApply && {
      label: 'Aplicar',
      icon: <CircleCheck />,
      variant: 'success',
      className: 'button-success',
      disabled: busy,
      onClick: () => void apply(),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title={numero}
          subtitle={ajuste.descripcion}
          icon={<ClipboardCheck />}
          badge={<StatusBadge of={adjustmentStates} value={estado} />}
          actions={actions.filter(action => action !== false)}
        />
      }
    >
      <Head title={`Ajuste ${numero}`} />
      {ajuste.motivo_rechazo && <Alert tone="error">Rechazado: {ajuste.motivo_rechazo}</Alert>}
      {overtaken.length > 0 && (
        <Alert tone="warning">
          Otro conteo cambió después el stock de {counted(overtaken.length, 'producto')}
          {others.length > 0 && ` (${others.join(', ')})`}: aquí ya está descontado.
        </Alert>
      )}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <ProductLines
          lines={items}
          columns={[
            ['Sistema', line => formatNumber(line.cantidad_sistema, '0', [0, 3])],
            ['Contado', line => formatNumber(line.cantidad_contada, '0', [0, 3])],
            ['Diferencia', line => <b>{signed(differenceOf(line))}</b>],
            ...(overtaken.length > 0 ? [changes] : []),
          ]}
          foot={`Diferencia valorizada: ${formatPesos(sum(items.map(line => product(changeOf(line), line.costo_unitario))))}`}
        />
        <Card title="Datos">
          <Facts
            facts={[
              ['Tipo', adjustmentReasons.label(tipo)],
              ['Fecha', formatDay(fecha)],
              ['Almacén', almacen?.nombre ?? '-'],
              ['Contó', creador?.name ?? '-'],
              [estado === 'aplicado' ? 'Aplicó' : 'Rechazó', revisor ? revisor.name : false],
              ['El', aplicado_el ? formatDateTime(aplicado_el) : false],
            ]}
          />
        </Card>
      </div>
      <TakeBackDialog
        open={isTakingBack}
        onClose={() => setTakingBack(false)}
        number={numero}
        isRejection={!canUndo}
        address={route(canUndo ? 'inventario.ajustes.anular' : 'inventario.ajustes.rechazar', id)}
      />
    </AppLayout>
  )
}
