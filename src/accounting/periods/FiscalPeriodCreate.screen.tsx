/*
 * Lets a user create one fiscal period by hand, or have the twelve months of a year generated. The
 * page holds the form for the single period and a button that opens a dialog for the year. Each of
 * the two has its own useWriteForm, so their fields, errors and busy states do not mix. Both go
 * through send with a title in queuedAs that names what was asked for, and both limit the year to
 * 2000 through 2099.
 */
import { Head } from '@inertiajs/react'
import { CalendarPlus } from 'lucide-react'
import { useState } from 'react'
import { UpperCaseInput } from '@/accounting/fields/UpperCaseInput'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { WholeNumberInput } from '@/ui/WholeNumberInput'

/**
 * A function and not a constant, so that a tab left open over New Year offers the new year at its
 * next drawing.
 */
const thisYear = () => new Date().getFullYear()

export default function FiscalPeriodCreate() {
  const list = route('contabilidad.periodos.index')
  // YearDialog is mounted only while this is true, so closing it drops its component state and
  // every opening mounts a new one.
  const [isGenerating, setGenerating] = useState(false)
  // The starting values come from a function, which reads the year when it is called. Dates start
  // as empty text because date inputs take and give text such as "2026-01-31"; an empty one means
  // that no day is chosen.
  const { fields, errors, change, send, busy, waiting, draft } = useWriteForm(() => ({
    nombre: '',
    codigo: '',
    anio: thisYear(),
    fecha_inicio: '',
    fecha_fin: '',
  }))
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nuevo Período Contable"
          subtitle="Crear un período fiscal individual o generar 12 meses"
          actions={[backAction(list)]}
        />
      }
    >
      <Head title="Nuevo Período Contable" />
      <section className="flex max-w-2xl flex-wrap items-center gap-3 rounded-md border border-border border-dashed p-4">
        <div className="min-w-60 flex-1">
          <h3 className="font-semibold">Generación Automática</h3>
          <p className="text-muted-foreground">
            Crea automáticamente los 12 períodos mensuales de un año fiscal
          </p>
        </div>
        <Button variant="outline" onClick={() => setGenerating(true)}>
          <CalendarPlus /> Generar Año Completo
        </Button>
      </section>
      <FormCard
        draft={draft}
        waiting={waiting}
        title="Período Individual"
        browserChecks
        onSubmit={() =>
          send('POST', route('contabilidad.periodos.store'), {
            queuedAs: { title: `Crear el período ${fields.nombre}` },
          })
        }
        footer={
          <SubmitBar cancelHref={list} submitText="Crear Período" busyText="Guardando..." busy={busy} />
        }
      >
        <Field label="Nombre" required error={errors.nombre}>
          <Input
            value={fields.nombre}
            onChange={event => change({ nombre: event.target.value })}
            placeholder="Ej: Enero 2026"
          />
        </Field>
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Código" error={errors.codigo}>
            <UpperCaseInput
              value={fields.codigo}
              onValueChange={codigo => change({ codigo })}
              placeholder="Ej: 2026-01"
            />
          </Field>
          <Field label="Año Fiscal" required error={errors.anio}>
            <WholeNumberInput
              value={fields.anio}
              onChange={anio => change({ anio })}
              usual={thisYear()}
              min={2000}
              max={2099}
            />
          </Field>
          <Field label="Fecha Inicio" required error={errors.fecha_inicio}>
            <Input
              type="date"
              value={fields.fecha_inicio}
              onChange={event => change({ fecha_inicio: event.target.value })}
            />
          </Field>
          <Field label="Fecha Fin" required error={errors.fecha_fin}>
            <Input
              type="date"
              value={fields.fecha_fin}
              onChange={event => change({ fecha_fin: event.target.value })}
            />
          </Field>
        </div>
      </FormCard>
      {isGenerating && <YearDialog onClose={() => setGenerating(false)} />}
    </AppLayout>
  )
}

/**
 * Asks for nothing but a year. Its errors can therefore only be shown for anio, and this decides
 * below whether the dialog stays open.
 */
function YearDialog({ onClose }: { onClose: () => void }) {
  const { fields, errors, change, send, busy } = useWriteForm(() => ({ anio: thisYear() }))
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Generar Períodos del Año"
      description="Se crearán automáticamente 12 períodos mensuales (Enero a Diciembre). Los períodos ya existentes no se duplicarán."
      submitText="Generar 12 Períodos"
      busyText="Generando..."
      busy={busy}
      checksItself
      onSubmit={async () => {
        // The dialog waits for the outcome before it closes. Refused with an error for anio, it
        // stays open and the field shows the message; refused for another reason, or not refused
        // at all, it closes. The kind is tested first because errors is read only from a refused
        // outcome.
        const outcome = await send('POST', route('contabilidad.periodos.generar-anual'), {
          queuedAs: { title: `Generar los períodos de ${fields.anio}` },
        })
        // What can be mended here stays open.
        if (outcome.kind !== 'refused' || !('anio' in outcome.errors)) onClose()
      }}
    >
      <Field label="Año Fiscal" error={errors.anio}>
        <WholeNumberInput
          value={fields.anio}
          onChange={anio => change({ anio })}
          usual={thisYear()}
          min={2000}
          max={2099}
        />
      </Field>
    </FormDialog>
  )
}
