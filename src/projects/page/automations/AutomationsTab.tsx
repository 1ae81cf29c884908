/*
 * Lists a project's automation rules, each as a trigger followed by its action, and lets those who
 * can manage them add, edit, switch and delete them. The rows come from the page's props by way of
 * useDeletion, and changes are written to the server rather than to a local copy. The state edited
 * decides whether the one dialog is open and for which rule. The dialog keeps both configurations
 * as part of its form and leaves their controls to the components of ConfigFields.
 */
import { ArrowRight, Plus, Zap } from 'lucide-react'
import { useState } from 'react'
import {
  AUTOMATION_ACTIONS,
  AUTOMATION_TRIGGERS,
  describeAction,
  describeTrigger,
  EMPTY_AUTOMATION_RULE,
  hindranceOf,
  labelIn,
  type ProjectAutomationRule,
  type StoredRule,
} from '@/projects/model/automation'
import {
  ActionConfigFields,
  type ConfigChoices,
  TriggerConfigFields,
} from '@/projects/page/automations/ConfigFields'
import type { TabProps } from '@/projects/page/pageProps'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { Switch, SwitchField } from '@/ui/Switch'

/**
 * Members, guests and milestones default to empty lists, so the tab can draw before or without
 * them. Without canManage the rules stay readable, but the switches are disabled and the buttons
 * to add, edit and delete are absent.
 */
export function AutomationsTab(props: TabProps) {
  const { proyecto, miembros = [], invitados = [], hitos = [], canManage } = props
  // The cast checks nothing, and there is no default as for the other lists: the page has to send
  // the rules for this tab.
  const rules = props.automatizaciones as StoredRule[]
  // Undefined keeps the dialog closed, 'new' opens it empty and a rule opens it with that rule's
  // fields.
  const [edited, setEdited] = useState<StoredRule | 'new'>()
  // Used only to find what hinders a rule. Guests whose access has expired are left out, so they
  // do not count as people a rule can still rely on.
  const people = [...miembros, ...invitados.filter(({ ha_expirado }) => !ha_expirado)]
  // Gives milestones the shape that ConfigChoices asks for: { id: 4, titulo: 'Entrega' } becomes {
  // id: 4, nombre: 'Entrega' }.
  const milestones = hitos.map(({ id, titulo }) => ({ id, nombre: titulo }))
  const { list, remove } = useDeletion(
    { data: rules },
    {
      // The route is nested, so it takes the project's id first and the rule's second; swapping
      // them would address another record.
      address: id => route('proyectos.automatizaciones.destroy', [proyecto.id, id]),
      question: ({ nombre }: StoredRule) => `¿Eliminar la regla "${nombre}"?`,
    },
  )
  // Is false for those who cannot manage, which React draws as nothing. It has two places, but
  // only one at a time: above the list when there are rules, inside the empty state when there are
  // none.
  const add = canManage && (
    <Button onClick={() => setEdited('new')}>
      <Plus /> Nueva regla
    </Button>
  )
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-muted-foreground">Lo que debe pasar solo, cuando algo cambia en una tarea.</p>
        {list.data.length > 0 && add}
      </div>
      {list.data.length === 0 && (
        <div className="card">
          <EmptyState icon={Zap} title="No hay reglas todavía" action={add} />
        </div>
      )}
      <ul className="flex flex-col gap-3">
        {list.data.map(rule => {
          // Worked out on each render and not stored, so the warning follows the current people
          // and milestones, for example after a milestone is deleted.
          const hindrance = hindranceOf(rule, people, milestones)
          return (
            <li key={rule.id} className="card flex items-start gap-3 p-4">
              <RuleSwitch project={proyecto.id} rule={rule} disabled={!canManage} />
              <div className="min-w-0 flex-1">
                <p className="font-semibold">{rule.nombre}</p>
                {rule.descripcion && <p className="text-muted-foreground">{rule.descripcion}</p>}
                <p className="mt-2 flex flex-wrap items-center gap-x-2 gap-y-1">
                  <span className="font-medium">{labelIn(AUTOMATION_TRIGGERS, rule.trigger_tipo)}</span>
                  <span className="text-muted-foreground">{describeTrigger(rule)}</span>
                  <ArrowRight className="size-4 text-muted-foreground" aria-label="entonces" />
                  <span className="font-medium">{labelIn(AUTOMATION_ACTIONS, rule.accion_tipo)}</span>
                  <span className="text-muted-foreground">{describeAction(rule, miembros, milestones)}</span>
                </p>
                {hindrance && <p className="mt-1 text-warning-ink">{hindrance}</p>}
              </div>
              {canManage && (
                <span className="flex">
                  <EditAndDeleteIcons
                    of={rule.nombre}
                    edit={() => setEdited(rule)}
                    onDelete={() => void remove(rule)}
                  />
                </span>
              )}
            </li>
          )
        })}
      </ul>
      {edited && (
        <RuleDialog
          project={proyecto.id}
          rule={edited === 'new' ? undefined : edited}
          members={miembros}
          milestones={milestones}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  )
}

type RuleSwitchProps = { project: number; rule: StoredRule; disabled: boolean }

/**
 * A component of its own because every row needs its own busy state, and hooks cannot be called
 * inside the map over the rules. The position comes from the rule's activo and no local state, so
 * a click does not move the switch by itself: it shows the new value once the props carry it. The
 * request sends activo alone, which leaves the rule's other fields out of it.
 */
function RuleSwitch({ project, rule: { id, nombre, activo }, disabled }: RuleSwitchProps) {
  // While the write runs the switch is disabled, so a second click cannot send the opposite value
  // alongside the first.
  const { busy, run } = useBusy()
  return (
    <Switch
      aria-label={`Regla "${nombre}" activa`}
      checked={activo}
      disabled={disabled || busy}
      onCheckedChange={next =>
        void run(() =>
          write(
            'PUT',
            route('proyectos.automatizaciones.update', [project, id]),
            { activo: next },
            { preserveScroll: true, queuedAs: { title: `Regla ${nombre}` } },
          ),
        )
      }
    />
  )
}

/**
 * Without a rule the dialog creates one; with a rule it edits that one.
 */
type RuleDialogProps = ConfigChoices & { project: number; rule?: StoredRule; onClose: () => void }

/**
 * Copies only what the form may change, so the ids and anything else stored with a rule stay out
 * of the request.
 */
const fieldsOf = (rule?: StoredRule): ProjectAutomationRule => {
  // The same constant object serves each new rule, so it must not be mutated. The controls below
  // pass new objects to change instead.
  if (!rule) return EMPTY_AUTOMATION_RULE
  const { id: _, proyecto_id, ...fields } = rule
  // Written out key by key: a required field added to ProjectAutomationRule fails to compile here
  // until it is copied too.
  return {
    nombre: fields.nombre,
    descripcion: fields.descripcion,
    trigger_tipo: fields.trigger_tipo,
    trigger_config: fields.trigger_config,
    accion_tipo: fields.accion_tipo,
    accion_config: fields.accion_config,
    activo: fields.activo,
  }
}

/**
 * Mounted only while edited is set, so closing it removes the form and its state. Choosing another
 * trigger or action empties the matching configuration, because its keys belong to the former
 * kind: estado_origen means nothing to a rule about due dates.
 */
function RuleDialog({ project, rule, members, milestones, onClose }: RuleDialogProps) {
  // The name tells forms apart by project and rule: 'regla 7/12' for rule 12 of project 7, 'regla
  // 7/nueva' for one not yet created.
  const form = useWriteForm(fieldsOf(rule), {
    of: `regla ${project}/${rule?.id ?? 'nueva'}`,
    isEdit: rule !== undefined,
  })
  const { fields, errors, change, busy } = form
  const save = async () => {
    // Address and method must change together: an existing rule is a PUT to its own address, a new
    // one a POST to the project's collection.
    const address = rule
      ? route('proyectos.automatizaciones.update', [project, rule.id])
      : route('proyectos.automatizaciones.store', project)
    const outcome = await form.send(rule ? 'PUT' : 'POST', address, {
      preserveScroll: true,
      queuedAs: { title: `Regla ${fields.nombre}`, href: route('proyectos.show', project) },
    })
    // With any other outcome the dialog stays open, so what was typed is kept and errors can show
    // at their fields.
    if (isDone(outcome)) onClose()
  }
  // Submitting needs a name that is more than spaces, a trigger and an action. The configurations
  // are not part of that condition. An error about accion_config appears at the action's select,
  // since ActionConfigFields takes no errors.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={rule ? 'Editar regla' : 'Nueva regla'}
      submitText={rule ? 'Guardar cambios' : 'Crear regla'}
      busy={busy}
      disabled={!fields.nombre.trim() || !fields.trigger_tipo || !fields.accion_tipo}
      onSubmit={() => void save()}
      className="phone:max-w-2xl"
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <fieldset className="flex flex-col gap-3 rounded-sm border border-border p-3">
        <legend className="px-1 font-semibold">Cuando</legend>
        <Field label="Disparador" required error={errors.trigger_tipo}>
          <NativeSelect
            value={fields.trigger_tipo}
            placeholder="Elegir disparador"
            options={AUTOMATION_TRIGGERS}
            onChange={event => change({ trigger_tipo: event.target.value, trigger_config: {} })}
          />
        </Field>
        <TriggerConfigFields
          kind={fields.trigger_tipo}
          config={fields.trigger_config}
          onChange={trigger_config => change({ trigger_config })}
        />
      </fieldset>
      <fieldset className="flex flex-col gap-3 rounded-sm border border-border p-3">
        <legend className="px-1 font-semibold">Entonces</legend>
        <Field label="Acción" required error={errors.accion_tipo ?? errors.accion_config}>
          <NativeSelect
            value={fields.accion_tipo}
            placeholder="Elegir acción"
            options={AUTOMATION_ACTIONS}
            onChange={event => change({ accion_tipo: event.target.value, accion_config: {} })}
          />
        </Field>
        <ActionConfigFields
          kind={fields.accion_tipo}
          config={fields.accion_config}
          onChange={accion_config => change({ accion_config })}
          members={members}
          milestones={milestones}
        />
      </fieldset>
      <SwitchField label="Activa" checked={fields.activo} onCheckedChange={activo => change({ activo })} />
    </FormDialog>
  )
}
