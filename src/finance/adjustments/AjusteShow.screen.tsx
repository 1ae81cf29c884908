import { Head } from '@inertiajs/react'
import { Ban, CircleCheck, ClipboardCheck } from 'lucide-react'
import { useState } from 'react'
import type { AdjustmentRow } from '@/finance/adjustments/AjustesIndex.screen'
import { adjustmentReasons, adjustmentStates, type CountLine } from '@/finance/model/stock'
import { type LineProduct, ProductLines } from '@/finance/stock/ProductLines'
import { product, sum } from '@/lib/amounts'
import { formatDay, formatNumber, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { isDone } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type Line = CountLine & { producto: LineProduct }
type AjusteShowProps = { ajuste: AdjustmentRow & { items: Line[] }; canApply: boolean }

const differenceOf = ({ cantidad_contada, cantidad_sistema }: Line) =>
  sum([cantidad_contada, -cantidad_sistema])
const signed = (amount: number) => `${amount > 0 ? '+' : ''}${formatNumber(amount, '0', [0, 3])}`

export default function AjusteShow({ ajuste, canApply }: AjusteShowProps) {
  const { id, numero, tipo, estado, fecha, items, almacen, creador, descripcion, motivo_rechazo } = ajuste
  const { busy, run } = useBusy()
  const [isRejecting, setRejecting] = useState(false)
  const post = (name: string, data = {}) =>
    run(() => write('POST', route(`inventario.ajustes.${name}`, id), data, { preserveScroll: true }))
  const apply = async () => {
    const changed = items.filter(line => differenceOf(line) !== 0).length
    const description = `Cambia el stock de ${changed} producto(s) en ${almacen?.nombre ?? 'su almacén'}.`
    if (await ask({ title: `¿Aplicar ${numero}?`, description, confirmText: 'Aplicar' }))
      await post('aplicar')
  }
  const value = sum(items.map(line => product(differenceOf(line), line.costo_unitario)))
  return (
    <AppLayout
      header={
        <PageHeader
          title={numero}
          subtitle={descripcion}
          icon={<ClipboardCheck />}
          badge={<StatusBadge of={adjustmentStates} value={estado} />}
          actions={[
            backAction(route('inventario.ajustes.index')),
            ...(canApply
              ? [
                  {
                    label: 'Rechazar',
                    icon: <Ban />,
                    variant: 'destructive' as const,
                    disabled: busy,
                    onClick: () => setRejecting(true),
                  },
                  {
                    label: 'Aplicar',
                    icon: <CircleCheck />,
                    variant: 'success' as const,
                    disabled: busy,
                    onClick: () => void apply(),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={`Ajuste ${numero}`} />
      {motivo_rechazo && <Alert tone="error">Rechazado: {motivo_rechazo}</Alert>}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <ProductLines
          lines={items}
          columns={[
            ['Sistema', line => formatNumber(line.cantidad_sistema, '0', [0, 3])],
            ['Contado', line => formatNumber(line.cantidad_contada, '0', [0, 3])],
            ['Diferencia', line => <b>{signed(differenceOf(line))}</b>],
          ]}
          foot={`Vale ${formatPesos(value)}`}
        />
        <Card title="Datos">
          <Facts
            facts={[
              ['Tipo', adjustmentReasons.label(tipo)],
              ['Fecha', formatDay(fecha)],
              ['Almacén', almacen?.nombre ?? '-'],
              ['Contó', creador?.name ?? '-'],
            ]}
          />
        </Card>
      </div>
      <ReasonDialog
        open={isRejecting}
        onClose={() => setRejecting(false)}
        title={`Rechazar ${numero}`}
        description="Quien contó leerá el motivo."
        label="Motivo del rechazo"
        missing="Escribe por qué se rechaza."
        submitText="Rechazar"
        busyText="Rechazando..."
        busy={busy}
        onSubmit={async motivo => {
          const outcome = await post('rechazar', { motivo })
          return outcome !== undefined && isDone(outcome as never)
        }}
      />
    </AppLayout>
  )
}
