/*
 * The form for creating a campaign and for editing one, split into tabs over a single set of
 * fields. Each edit goes through `change`; those of steps pass through `changeSteps`, which orders
 * the newest steps, applies the edit and settles the result for the campaign's kind. Steps that
 * some recipients have already got are taken from `campana` instead of the fields, both on screen
 * and when saving. Text typed at such a step is shown apart, to be kept as another step or
 * dropped. A refused submit opens the first tab with a complaint.
 */
import { FileText, ListOrdered, Plus, Users } from 'lucide-react'
import { memo, useCallback, useState } from 'react'
import {
  type CampaignFields,
  campaignBody,
  campaignFields,
  emptyStep,
  orderedSteps,
  type StepDraft,
  typedTooLate,
} from '@/messaging/campaigns/form/campaignFields'
import { RecipientChoice } from '@/messaging/campaigns/form/RecipientChoice'
import { CampaignStepEditor, type StepTemplate } from '@/messaging/campaigns/steps/CampaignStepEditor'
import {
  type Campaign,
  type CampaignKind,
  campaignActions,
  campaignStates,
  MOST_STEPS,
  settledSteps,
} from '@/messaging/model/campaigns'
import { newRowId } from '@/messaging/rowId'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { listError } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SafeHtml } from '@/ui/SafeHtml'
import { TabList } from '@/ui/Tabs'

const KINDS = [
  { value: 'email', label: 'Solo email' },
  { value: 'whatsapp', label: 'Solo WhatsApp' },
  { value: 'mixta', label: 'Mixta: email y WhatsApp' },
]
/**
 * `fields` matches the start of an error's name. It decides which tab is marked as wrong and which
 * one opens after a refused submit, so a field that no pattern covers would have its complaint
 * point to no tab. The patterns have no `g` flag, with which `test` would remember its position
 * between calls.
 */
const TABS = [
  {
    value: 'datos',
    label: 'Campaña',
    icon: <FileText key="icon" />,
    fields: /^(nombre|descripcion|tipo|fecha)/,
  },
  { value: 'destinatarios', label: 'Destinatarios', icon: <Users key="icon" />, fields: /^contacto_qpl_ids/ },
  { value: 'pasos', label: 'Pasos', icon: <ListOrdered key="icon" />, fields: /^pasos/ },
]

export type CampaignFormProps = {
  campana?: Campaign
  whatsappTemplates?: StepTemplate[]
  /** Ids of steps that some recipients have got. */
  pasos_enviados?: number[]
}

/**
 * With `campana` it edits, without it it creates. The empty defaults mean that a new campaign has
 * no sent steps, so nothing in it is locked.
 */
export function CampaignForm({ campana, whatsappTemplates = [], pasos_enviados = [] }: CampaignFormProps) {
  const form = useWriteForm<CampaignFields>(() => campaignFields(campana), {
    of: campana?.id,
    isEdit: campana !== undefined,
  })
  const { fields, change, busy } = form
  // Widened to plain string keys, because complaints about steps come under names such as
  // `pasos.0.asunto`, which aren't fields of the form.
  const errors: Partial<Record<string, string>> = form.errors
  // Those of an existing campaign are added on its page.
  const tabs = TABS.filter(({ value }) => !campana || value !== 'destinatarios')
  const [tab, setTab] = useState(campana ? 'pasos' : 'datos')

  // What some have got stands as it went out. What was being typed at it stands beside it.
  const sent = campaignFields(campana).pasos.filter(({ id }) => id && pasos_enviados.includes(id))
  // Sent steps come first, in their saved version; of the given steps only the unsent ones follow.
  // With saved steps 7 and 8 and `pasos_enviados` [7], the result is the saved 7, then the form's
  // 8, then the new steps, which have no `id` yet. The order is not by step number, so what is
  // drawn goes through `orderedSteps` afterwards.
  const withSent = (steps: readonly StepDraft[]) => [
    ...sent,
    ...steps.filter(({ id }) => !id || !pasos_enviados.includes(id)),
  ]

  // Text typed at a step that has gone out in the meantime isn't sent along when editing:
  // `withSent` swaps in the saved version first. A new campaign has no such steps, so its fields
  // go to `campaignBody` as they are.
  const submit = async () => {
    const outcome = campana
      ? await form.send('PUT', route('crm.herramientas.campanas.update', campana.id), {
          data: fields => campaignBody({ ...fields, pasos: withSent(fields.pasos) }),
        })
      : await form.send('POST', route('crm.herramientas.campanas.store'), { data: campaignBody })
    // Only a refusal brings errors to look through; on any other outcome the tab stays where it
    // is.
    if (outcome.kind !== 'refused') return
    const wrong = Object.keys(outcome.errors)
    // Goes by the order of the tabs, not of the errors: with complaints about `pasos.1.asunto` and
    // `nombre`, "datos" opens. When editing, the recipients' tab is not in `tabs` and so can't be
    // opened.
    const first = tabs.find(({ fields }) => wrong.some(name => fields.test(name)))
    if (first) setTab(first.value)
  }
  // The first `change` does as well as the last one: each looks at the newest fields itself.
  const changeSteps = useCallback(
    (next: (steps: StepDraft[]) => StepDraft[]) =>
      change(now => ({ pasos: settledSteps(next(orderedSteps(now.pasos, now.tipo)), now.tipo) })),
    [],
  )
  // The list on screen. A row's `index` here also picks its errors, by names that start with
  // `pasos.<index>.`.
  const steps = orderedSteps(withSent(fields.pasos), fields.tipo)
  // Compares the form's own rows with the saved ones. `steps` wouldn't do, since the typed
  // versions of sent steps are already replaced there.
  const late = typedTooLate(fields.pasos, sent)
  // Puts the saved version back into the form's rows, which ends the warning about that step, and
  // adds `more` behind them. The typed row is found by `fila`, its saved counterpart by `id`; the
  // `!` relies on `late` holding only steps that are in `sent`.
  const giveBack = (step: StepDraft, more: StepDraft[] = []) =>
    changeSteps(steps => [
      ...steps.map(one => (one.fila === step.fila ? sent.find(({ id }) => id === step.id)! : one)),
      ...more,
    ])
  const wrongList = listError(errors, 'pasos')
  // One sent step is enough to disable the choice of channels, since another kind would settle all
  // the steps anew, the sent ones too.
  const isLocked = fields.pasos.some(({ id }) => id && pasos_enviados.includes(id))
  return (
    <FormCard
      waiting={form.waiting}
      draft={form.draft}
      onSubmit={() => void submit()}
      footer={
        <SubmitBar
          cancelHref={
            campana
              ? route('crm.herramientas.campanas.show', campana.id)
              : route('crm.herramientas.campanas.index')
          }
          submitText={campana ? 'Guardar Cambios' : 'Crear Campaña'}
          busy={busy}
        />
      }
    >
      {campana && !campaignActions(campana).includes('editar') && (
        <Alert tone="warning">
          Esta campaña está {campaignStates.label(campana.estado).toLowerCase()}.{' '}
          {campana.estado === 'activa'
            ? 'Ponla en pausa para guardar tus cambios; lo que escribas aquí se conserva.'
            : 'Ya no se puede cambiar: duplícala para enviarla de otra manera.'}
        </Alert>
      )}
      <TabList
        value={tab}
        onChange={setTab}
        items={tabs.map(({ value, label, icon, fields }) => ({
          value,
          icon,
          label: Object.keys(errors).some(name => fields.test(name)) ? (
            <span className="text-error-ink">
              {label} <span className="sr-only">(con errores)</span>●
            </span>
          ) : (
            label
          ),
        }))}
      />
      {tab === 'datos' && (
        <Card className="flex flex-col gap-4">
          <Field
            label="Nombre"
            required
            error={errors.nombre}
            hint="Los destinatarios pueden verlo en los mensajes"
          >
            <Input
              maxLength={150}
              value={fields.nombre}
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Descripción" error={errors.descripcion}>
            <Textarea
              rows={2}
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
          <div className="grid gap-4 phone:grid-cols-2">
            <Field label="Canales" required error={errors.tipo}>
              <NativeSelect
                value={fields.tipo}
                options={KINDS}
                disabled={isLocked}
                onChange={event => {
                  // The cast holds as long as the values in `KINDS` stay within `CampaignKind`.
                  const tipo = event.target.value as CampaignKind
                  // Kind and steps change together, so that no draw has steps settled for the
                  // former kind. They are settled for the `tipo` just picked, because `now.tipo`
                  // still holds the old one.
                  change(now => ({ tipo, pasos: settledSteps(now.pasos, tipo) }))
                }}
              />
            </Field>
            <Field
              label="Fecha de inicio"
              error={errors.fecha_inicio}
              hint="Sin fecha, sale en cuanto la inicies"
            >
              <Input
                type="datetime-local"
                value={fields.fecha_inicio}
                onChange={event => change({ fecha_inicio: event.target.value.slice(0, 16) })}
              />
            </Field>
          </div>
        </Card>
      )}
      {tab === 'destinatarios' && (
        <RecipientChoice
          elsewhere="Crea la campaña sin destinatarios: en su página se agregan también empresas y contactos del CRM."
          chosen={fields.contacto_qpl_ids}
          onChange={next => change(now => ({ contacto_qpl_ids: next(now.contacto_qpl_ids) }))}
        />
      )}
      {tab === 'pasos' && (
        <>
          {wrongList && <Alert tone="warning">{wrongList}</Alert>}
          {late.map(step => (
            <TypedTooLate
              key={step.fila}
              step={step}
              templates={whatsappTemplates}
              onKeep={() => {
                // The copy must lose its `id`: with it, `withSent` would take it for the sent step
                // and leave it out.
                const { id: _, ...typed } = step
                // The order of the spreads counts: defaults first, then what was typed, then the
                // values that must win. A fresh `fila` makes the copy a row of its own, as edits
                // and deletions find their row by it. The wait is set to 2 days, whatever had been
                // typed.
                giveBack(step, [{ ...emptyStep(fields.tipo), ...typed, fila: newRowId(), dias_espera: 2 }])
              }}
              onDiscard={() => giveBack(step)}
            />
          ))}
          {steps.map((step, index) => (
            <StepRow
              key={step.fila}
              step={step}
              index={index}
              tipo={fields.tipo}
              errors={errorsOf(errors, index)}
              whatsappTemplates={whatsappTemplates}
              canDelete={steps.length > 1}
              isSent={Boolean(step.id && pasos_enviados.includes(step.id))}
              onChange={changeSteps}
            />
          ))}
          <Button
            variant="outline"
            className="self-start"
            disabled={steps.length >= MOST_STEPS}
            onClick={() => changeSteps(steps => [...steps, emptyStep(fields.tipo)])}
          >
            <Plus /> Agregar paso
          </Button>
        </>
      )}
    </FormCard>
  )
}

type TypedTooLateProps = {
  /**
   * The typed version, not the one that went out.
   */
  step: StepDraft
  /**
   * A WhatsApp step holds only the template's id, so its name is looked up here; with no match the
   * line stays empty.
   */
  templates: StepTemplate[]
  /**
   * Both ways put the saved version back in the form; this one also adds the typed text as a new
   * step.
   */
  onKeep: () => void
  onDiscard: () => void
}

/** What somebody was writing while the step went out. */
const TypedTooLate = ({ step, templates, onKeep, onDiscard }: TypedTooLateProps) => (
  <Alert tone="warning">
    <div className="flex flex-col gap-3">
      <p>El paso {step.numero_paso} salió mientras lo cambiabas. Esto es lo que habías escrito:</p>
      {step.canal === 'email' ? (
        <div className="flex flex-col gap-2 rounded-md border border-border bg-card p-3 text-foreground">
          <p className="wrap-anywhere font-medium">{step.asunto}</p>
          <SafeHtml html={step.cuerpo_html} className="mail-paper max-h-80 overflow-y-auto" />
        </div>
      ) : (
        <p>{templates.find(({ id }) => id === step.whatsapp_template_id)?.nombre}</p>
      )}
      <div className="flex flex-wrap gap-2">
        <Button size="small" onClick={onKeep}>
          Agregar como otro paso
        </Button>
        <Button size="small" variant="outline" onClick={onDiscard}>
          Descartar
        </Button>
      </div>
    </div>
  </Alert>
)

/** A step's own complaints, as text: the same text is no news for it. */
const errorsOf = (errors: Partial<Record<string, string>>, index: number): string =>
  JSON.stringify(
    Object.fromEntries(Object.entries(errors).filter(([name]) => name.startsWith(`pasos.${index}.`))),
  )

type StepRowProps = {
  /**
   * Rows are told apart by `fila`, since a step that was just added has no `id`.
   */
  step: StepDraft
  index: number
  tipo: CampaignKind
  /**
   * JSON of this row's errors under their full names, such as `pasos.1.asunto`; a row without
   * errors gets `{}`. The dot after the index keeps row 1 from picking up the errors of row 10.
   */
  errors: string
  whatsappTemplates: StepTemplate[]
  canDelete: boolean
  isSent: boolean
  /**
   * Has to stay the same function between draws, or `memo` would draw every row again. It takes a
   * function of the newest steps, not a finished list, so a row that was drawn long ago can't undo
   * what was changed in the others since.
   */
  onChange: (next: (steps: StepDraft[]) => StepDraft[]) => void
}

/** Drawn again only when something of its own changes: whole mails stand in the others. */
const StepRow = memo(({ step, errors, onChange, ...rest }: StepRowProps) => (
  <CampaignStepEditor
    {...rest}
    paso={step}
    errors={JSON.parse(errors)}
    onUpdate={(_, field, value) =>
      onChange(steps => steps.map(one => (one.fila === step.fila ? { ...one, [field]: value } : one)))
    }
    onDelete={() => onChange(steps => steps.filter(({ fila }) => fila !== step.fila))}
  />
))
