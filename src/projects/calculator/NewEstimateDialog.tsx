/*
 * Asks for the basic data of an estimate and creates it with its three cost groups empty. The form
 * hook holds the fields, the errors and the busy state, and this component decides when to send
 * and when to close. The dialog closes just when the write counts as done; otherwise it stays open
 * with what was typed.
 */
import { StepInInput } from '@/projects/calculator/StepInInput'
import { ESTIMATE_CURRENCIES, monthsOf, USUAL_MONTHS } from '@/projects/model/estimates'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect } from '@/ui/Field'

type NewEstimateDialogProps = {
  open: boolean
  onClose: () => void
  /** The project that it is about, if any. */
  project?: number
}

/**
 * Serves as the starting values and as what the form returns to after a creation, so the next one
 * begins from the same point.
 */
const EMPTY = { nombre: '', descripcion: '', moneda: 'CLP', meses_proyeccion: USUAL_MONTHS }

export function NewEstimateDialog({ open, onClose, project }: NewEstimateDialogProps) {
  // The project's id is part of the form's name, which sets the form of one project apart from
  // another's and from the calculator's, where there is no project.
  const form = useWriteForm(EMPTY, { of: `estimación ${project ?? ''}`, isShown: open })
  const { fields, errors, change, busy } = form
  const create = async () => {
    // The same test that disables the button, repeated so that create holds to it however it is
    // called. The trimming is for the test alone: " ERP " passes and is sent with its spaces.
    if (!fields.nombre.trim()) return
    // Without a project the last spread adds nothing, so proyecto_id is absent from the data
    // rather than null.
    const outcome = await form.send('POST', route('proyectos.calculadora.store'), {
      data: {
        ...fields,
        recursos_humanos: [],
        infraestructura: [],
        implementacion: [],
        ...(project && { proyecto_id: project }),
      },
      preserveScroll: true,
      queuedAs: { title: `Estimación ${fields.nombre}` },
    })
    // This has to come before the reset, or a refused write would wipe the fields that the user
    // needs to correct.
    if (!isDone(outcome)) return
    form.reset(EMPTY)
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Nueva Estimación"
      description="Ingresa los datos básicos para comenzar"
      submitText="Crear"
      busyText="Creando..."
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void create()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          value={fields.nombre}
          placeholder="Ej: Proyecto ERP 2026"
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Input
          value={fields.descripcion}
          placeholder="Breve descripción..."
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Moneda" error={errors.moneda}>
          <NativeSelect
            value={fields.moneda}
            options={ESTIMATE_CURRENCIES}
            onChange={event => change({ moneda: event.target.value })}
          />
        </Field>
        <Field label="Meses Proyección" error={errors.meses_proyeccion}>
          <StepInInput
            value={fields.meses_proyeccion}
            min={1}
            max={120}
            read={monthsOf}
            onValueChange={meses_proyeccion => change({ meses_proyeccion })}
          />
        </Field>
      </div>
    </FormDialog>
  )
}
