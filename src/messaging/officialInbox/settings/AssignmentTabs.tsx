/*
 * Edits the assignment rules, one per context, with a tab for each context that the company's
 * modules allow. The form starts from the stored rule, or from the usual rule where none is
 * stored, and fills any gaps so that a complete rule is sent. Saving puts the server's rule into
 * the loaded reply; resetting takes the stored rule out, returns the form to the usual values and
 * then reloads. Both pass an edit function to the parent, which owns the reply.
 */
import { useState } from 'react'
import { type AssignmentContext, type AutoAssignConfig, usualRule } from '@/messaging/model/autoAssignment'
import type { ModuleConfig } from '@/messaging/officialInbox/settings/AsignacionConfigManager'
import { AssignmentForm } from '@/messaging/officialInbox/settings/AssignmentForm'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { writeJson } from '@/shell/forms/write'
import { Button, SubmitButton } from '@/ui/Button'
import { TabList } from '@/ui/Tabs'

/**
 * A context without an entry has no stored rule, which is normal.
 */
type Rules = Partial<Record<AssignmentContext, AutoAssignConfig>>

export type RulesReply = {
  configs?: Rules
  roles?: { id: number; name: string }[]
  /** Keys with their labels. */
  estrategias?: Record<string, string>
  contextos?: Partial<Record<AssignmentContext, string>>
}

type AssignmentTabsProps = {
  reply: RulesReply
  moduleConfig: ModuleConfig
  /**
   * Takes a function and not a finished reply, so an answer that comes late is merged into the
   * reply as it is by then, without undoing changes made meanwhile.
   */
  onChange: (edit: (reply: RulesReply | undefined) => RulesReply) => void
  onReload: () => void
}

const EMOJIS: Record<AssignmentContext, string> = { general: '🌐', crm: '💼', qpl: '🎫' }

/**
 * Returns a copy, since the rules belong to the parent's state and mustn't be changed in place.
 */
const without = (rules: Rules | undefined, context: AssignmentContext): Rules => {
  const { [context]: _, ...rest } = rules ?? {}
  return rest
}

/** One rule for each context. What is edited in one tab waits there while another is saved or reset. */
export function AssignmentTabs({ reply, moduleConfig, onChange, onReload }: AssignmentTabsProps) {
  const [context, setContext] = useState<AssignmentContext>('general')
  // `of` ties the form to the context on screen, which is what keeps the edits of the tabs apart.
  // `complete` also narrows the rule to its seven known fields, so anything else stored with it
  // isn't sent back.
  const form = useWriteForm(() => complete(reply.configs?.[context] ?? usualRule(context)), {
    of: context,
    isEdit: true,
  })
  // Separate from the form's own busy flag, so each button shows only its own request.
  const resetting = useBusy<void>()

  // `general` is there whatever the modules say, which makes it a valid first tab. With only
  // `crm_enabled` set the tabs are `general` and `crm`.
  const contexts: AssignmentContext[] = [
    'general',
    ...(moduleConfig.crm_enabled ? (['crm'] as const) : []),
    ...(moduleConfig.qpl_enabled ? (['qpl'] as const) : []),
  ]
  const labelOf = (one: AssignmentContext) => reply.contextos?.[one] ?? one

  const save = async () => {
    const url = route('whatsapp.chat-oficial.asignacion-config.store')
    const outcome = await form.sendJson<{ config: AutoAssignConfig }>('POST', url, {
      success: 'Configuración guardada correctamente',
      failed: 'Error al guardar configuración',
    })
    if (outcome.kind !== 'recorded') return
    const { config } = outcome.data
    // `context` is the one in which save was pressed, so the answer is filed there even if the
    // user has changed tabs by then. The server's version of the rule is stored, not the one that
    // was sent.
    onChange(known => ({ ...known, configs: { ...known?.configs, [context]: config } }))
  }

  // Nothing changes on screen until the server has confirmed; a refusal leaves both the stored
  // rule and the edits.
  const reset = () => {
    if (
      !confirm(`¿Estás seguro de resetear la configuración de "${labelOf(context)}" a valores por defecto?`)
    )
      return
    void resetting.run(async () => {
      const url = route('whatsapp.chat-oficial.asignacion-config.reset')
      const outcome = await writeJson(
        'POST',
        url,
        { contexto: context },
        { success: 'Configuración reseteada', failed: 'Error al resetear configuración' },
      )
      if (outcome.kind !== 'recorded') return
      onChange(known => ({ ...known, configs: without(known?.configs, context) }))
      // The values are given outright because `reply` in this closure still holds the rule that
      // was just removed.
      form.reset(complete(usualRule(context)))
      onReload()
    })
  }

  // The form has the context as its key, so changing tabs builds new inputs and doesn't carry
  // focus or half-typed input from one rule to another.
  return (
    <>
      <TabList
        value={context}
        onChange={value => setContext(value as AssignmentContext)}
        items={contexts.map(one => ({ value: one, label: `${EMOJIS[one]} ${labelOf(one)}` }))}
        className="mb-4 border-border border-b"
      />
      <form
        key={context}
        className="flex flex-col gap-5"
        onSubmit={event => {
          event.preventDefault()
          void save()
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        <AssignmentForm
          rule={form.fields}
          roles={reply.roles ?? []}
          strategies={reply.estrategias ?? {}}
          onChange={form.change}
        />
        <div className="flex flex-wrap justify-end gap-2 max-phone:flex-col-reverse">
          <Button variant="outline" disabled={resetting.busy} aria-busy={resetting.busy} onClick={reset}>
            Resetear a valores por defecto
          </Button>
          <SubmitButton busy={form.busy}>Guardar configuración</SubmitButton>
        </div>
      </form>
    </>
  )
}

/** Stored rules may lack what came later. */
const complete = (rule: AutoAssignConfig) => ({
  contexto: rule.contexto,
  estrategia: rule.estrategia,
  rol_id: rule.rol_id ?? null,
  solo_online: rule.solo_online ?? true,
  max_chats_por_agente: rule.max_chats_por_agente ?? 0,
  activo: rule.activo ?? true,
  prioridad_qpl_creador: rule.prioridad_qpl_creador ?? true,
})
