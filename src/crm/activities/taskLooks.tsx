/*
 * Gives task kinds and states their icon and Tailwind classes, with a fallback for values that
 * have no look of their own. The options of the short form come from the same table as the looks.
 */
import {
  Circle,
  CircleAlert,
  CircleCheck,
  FileText,
  type LucideIcon,
  Mail,
  Phone,
  Target,
  Users,
  Video,
} from 'lucide-react'
import { TASK_KINDS, type TaskKind } from '@/crm/model/tasks'

/** The kinds of the short form. Cards draw all others as `otro`. */
export const KIND_LOOKS = {
  llamada: [Phone, 'bg-success-soft text-success-ink'],
  reunion: [Users, 'bg-info-soft text-info-ink'],
  email: [Mail, 'bg-primary-soft text-primary-ink'],
  seguimiento: [Target, 'bg-warning-soft text-warning-ink'],
  presentacion: [FileText, 'bg-error-soft text-error-ink'],
  demo: [Video, 'bg-cyan-500/15 text-cyan-800 dark:text-cyan-300'],
  otro: [Circle, 'bg-muted text-muted-foreground'],
} as const satisfies Partial<Record<TaskKind, [LucideIcon, string]>>

/**
 * `Object.hasOwn` keeps inherited names out: `toString` gives `otro`, where `in` would have
 * accepted it.
 */
export const shownKind = (kind: string) =>
  Object.hasOwn(KIND_LOOKS, kind) ? (kind as keyof typeof KIND_LOOKS) : 'otro'

/**
 * Follows the order of the keys in `KIND_LOOKS`, so moving an entry there also moves its option.
 */
export const QUICK_KINDS = (Object.keys(KIND_LOOKS) as (keyof typeof KIND_LOOKS)[]).map(value => ({
  value,
  label: TASK_KINDS[value].label,
}))

const STATE_LOOKS: Record<string, [LucideIcon, string]> = {
  en_progreso: [CircleAlert, 'text-info'],
  completada: [CircleCheck, 'text-success'],
}
/**
 * Look of any state that `STATE_LOOKS` does not list, unknown ones included.
 */
const PENDING: [LucideIcon, string] = [Circle, 'text-warning']

export const stateLook = (state: string) =>
  Object.hasOwn(STATE_LOOKS, state) ? STATE_LOOKS[state]! : PENDING
