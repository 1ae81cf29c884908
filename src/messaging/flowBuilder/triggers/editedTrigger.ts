import type { FlowRecord } from '@/messaging/model/flows'
import { followRecord, isSame } from '@/shell/forms/edits'

export type Trigger = Pick<FlowRecord, 'trigger_tipo' | 'trigger_config'>

/** A trigger that somebody is changing, and what stood there when they began. */
export type EditedTrigger = Trigger & {
  base: Trigger
  /** Somebody else has changed the same since. */
  isDisputed?: boolean
}

const triggerOf = ({ trigger_tipo, trigger_config }: Trigger): Trigger => ({ trigger_tipo, trigger_config })

export const beginEditing = (flujo: Trigger): EditedTrigger => ({
  ...triggerOf(flujo),
  base: triggerOf(flujo),
})

/** What is being changed, with what colleagues have changed meanwhile: words of both sides stay. */
export function followedTrigger(edited: EditedTrigger, flujo: Trigger): EditedTrigger {
  const now = triggerOf(flujo)
  const { base = now } = edited
  if (isSame(base, now)) return edited
  const isSameKind = [edited, base, now].every(({ trigger_tipo }) => trigger_tipo === now.trigger_tipo)
  if (!isSameKind) return { ...edited, base: now, isDisputed: true }
  const { fields, news } = followRecord(
    { fields: edited.trigger_config, base: base.trigger_config },
    base.trigger_config,
    now.trigger_config,
  )
  return {
    ...edited,
    trigger_config: fields,
    base: now,
    isDisputed: edited.isDisputed || Object.keys(news).length > 0,
  }
}
