/*
 * Shows one month's billing for a list of technicians: a month picker, four figures and one block
 * per technician. The records sent by the server are copied into state. A block reports what
 * changed in its record, the change is merged into that copy, and the figures are worked out from
 * it at the next render, so a new bonus or payment needs no reload. A reload of `tecnicos` puts
 * new records in the copy's place. Mailing everybody works on the same list, and those who got no
 * mail appear in a panel above the blocks.
 */
import { Head, router } from '@inertiajs/react'
import { Mail, MapPinned, Receipt } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { MonthPicker } from '@/hr/billing/MonthPicker'
import { sendAllStatements } from '@/hr/billing/sendStatements'
import { TechnicianBlock } from '@/hr/billing/TechnicianBlock'
import {
  type BillingPeriod,
  periodName,
  pesos,
  type TechnicianBillingRecord,
  totalToPay,
} from '@/hr/model/billing'
import { sum } from '@/lib/amounts'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { ConfigPreciosZonaModal } from '@/servicedesk/model/ConfigPreciosZonaModal'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LeftOutRows } from '@/shell/lists/LeftOutRows'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { MetricCard } from '@/ui/MetricCard'

type TechnicianBillingIndexProps = {
  tecnicos?: TechnicianBillingRecord[]
  periodo: BillingPeriod
  /** What a successful visit pays where its place has no price. */
  valorVisita: number
}

export default function TechnicianBillingIndex(props: TechnicianBillingIndexProps) {
  useNeverWaits()
  // Bonuses and payments change without a visit: the way back must not offer them once more.
  useFreshProps('tecnicos')
  const { tecnicos = [], periodo, valorVisita } = props
  // The page brings its own copy up to date; a month that is loaded anew takes its place.
  const [held, setHeld] = useState({ sent: tecnicos, list: tecnicos })
  // Compared by identity while rendering: a new `tecnicos` replaces the copy, together with the
  // changes made to it here. React renders again at once, before the old month is shown. The
  // second test is needed because a missing prop never equals the empty list held in `sent`, and
  // the render would repeat without end.
  if (held.sent !== props.tecnicos && props.tecnicos) setHeld({ sent: tecnicos, list: tecnicos })
  const { list } = held
  const missed = useLeftOut('facturación de técnicos')
  const [isPricing, setPricing] = useState(false)
  const mailing = useBusy<void>()
  // A ref and not state, because the mailing that is under way reads it through a callback and has
  // to see the present value, not that of the render in which it began.
  const isLeft = useRef(false)
  useEffect(() => {
    // An effect can be cleaned up and run again on the same component, as in React's strict mode.
    // Without this line the flag would then stay true and the mailing would skip everybody.
    isLeft.current = false
    return () => {
      isLeft.current = true
    }
  }, [])

  // Merges into the newest state, so that two blocks whose calls end close together keep both
  // changes. `sent` stays untouched: if it differed from the prop, the next render would throw the
  // change away.
  const change = (id: number, changes: Partial<TechnicianBillingRecord>) =>
    setHeld(now => ({
      ...now,
      list: now.list.map(one => (one.tecnico_id === id ? { ...one, ...changes } : one)),
    }))
  const mailAll = async () => {
    // Gives undefined when nobody was written to, and the rows of an earlier mailing then stay. An
    // empty array counts as true, so a mailing without misses replaces them.
    const sin_cambios = await sendAllStatements(list, periodo, () => isLeft.current)
    if (sin_cambios) missed.keep(sin_cambios)
  }
  const total = sum(list.map(one => totalToPay(one)))
  const paid = sum(list.map(({ pago }) => pago?.monto))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Facturación de Técnicos"
          subtitle={periodName(periodo)}
          icon={<Receipt />}
          actions={[
            {
              label: 'Precios por zona',
              icon: <MapPinned />,
              variant: 'outline',
              onClick: () => setPricing(true),
            },
            {
              label: mailing.busy ? 'Enviando...' : 'Enviar a todos',
              icon: <Mail />,
              variant: 'outline',
              disabled: mailing.busy,
              onClick: () => void mailing.run(mailAll),
            },
          ]}
        />
      }
    >
      <Head title="Facturación de Técnicos - RRHH" />
      <MonthPicker
        mes={periodo.mes}
        anio={periodo.anio}
        onChange={month => router.get(route('rrhh.facturacion-tecnicos.index'), month)}
      />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-4">
        <MetricCard title="Total a pagar" value={pesos(total)} />
        <MetricCard title="Pagado" value={pesos(paid)} tone="success" />
        <MetricCard title="Visitas exitosas" value={sum(list.map(({ exitosas }) => exitosas))} />
        <MetricCard
          title="Boletas por revisar"
          value={list.filter(({ boleta }) => boleta?.estado === 'pendiente').length}
          tone="warning"
        />
      </div>
      {missed.rows.length > 0 && (
        <div className="card p-4 pb-2">
          <LeftOutRows rows={missed.rows} onClose={missed.forget} title="Sin su correo" />
        </div>
      )}
      {list.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={Receipt}
            none="No hay técnicos que facturar"
            purpose="Aparecen aquí los técnicos, con lo que ganaron por sus visitas del mes."
          />
        </div>
      ) : (
        list.map(billing => (
          // Sixty technicians are a long page: what is out of sight isn't laid out.
          <div
            key={billing.tecnico_id}
            className="[contain-intrinsic-size:auto_2.875rem] [content-visibility:auto]"
          >
            <TechnicianBlock
              billing={billing}
              periodo={periodo}
              flat={valorVisita}
              onChange={changes => change(billing.tecnico_id, changes)}
              onOutdated={() => router.reload({ only: ['tecnicos'] })}
            />
          </div>
        ))
      )}
      <ConfigPreciosZonaModal
        isOpen={isPricing}
        onClose={() => {
          setPricing(false)
          // What visits are worth may have changed.
          router.reload({ only: ['tecnicos'] })
        }}
      />
    </AppLayout>
  )
}
