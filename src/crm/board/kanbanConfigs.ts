/*
 * Describes the boards for companies, contacts and deals as plain data: the columns with their
 * tones, the field that holds the status, and what each card shows. A column's `id` is the very
 * value compared with a record's status and sent back after a move, so changing one changes what
 * is stored, whereas `label` is only for display. Fields that are not named here fall back to the
 * defaults in the board component.
 */
import type { Tone } from '@/ui/Badge'

/**
 * Ids should be unique within a board, because a status is matched to its column by id alone.
 */
export type KanbanColumn = { id: string; label: string; tone?: Tone; color?: string | null }

/** Which of a record's fields its card shows, and under which names they come. */
export type KanbanCardConfig = {
  titleField?: string
  subtitleField?: string
  showAvatar?: boolean
  /**
   * Read only when `showAvatar` is on; an empty value is passed to the avatar as null.
   */
  avatarField?: string
  showEmail?: boolean
  emailField?: string
  showPhone?: boolean
  phoneField?: string
  showValue?: boolean
  valueField?: string
  /**
   * Names the field that holds the currency, not the currency itself.
   */
  currencyField?: string
  showDate?: boolean
  dateField?: string
  showCompany?: boolean
  /**
   * Points to a nested object on the record; `companyNameField` is then looked up inside that
   * object, not on the record.
   */
  companyField?: string
  companyNameField?: string
  showContact?: boolean
  contactField?: string
  contactNameField?: string
  /**
   * Naming a field is enough to show the badge, as there is no flag for it.
   */
  badgeField?: string
  badgeVariant?: Tone
}

type KanbanConfig = { columns: KanbanColumn[]; statusField?: string; cardConfig: KanbanCardConfig }

/**
 * `satisfies` checks each entry against `KanbanConfig` but keeps the exact keys, so a misspelt
 * board name fails to compile. Only contacts have a `sin_` column to catch records without a known
 * status.
 */
export const KANBAN_CONFIGS = {
  empresas: {
    statusField: 'estado',
    columns: [
      { id: 'lead', label: 'Lead', tone: 'info' },
      { id: 'prospecto', label: 'Prospecto', tone: 'warning' },
      { id: 'cliente', label: 'Cliente', tone: 'success' },
      { id: 'inactivo', label: 'Inactivo', tone: 'neutral' },
      { id: 'otro', label: 'Otro', tone: 'primary' },
    ],
    cardConfig: {
      titleField: 'nombre_empresa',
      subtitleField: 'industria',
      showAvatar: true,
      avatarField: 'logo',
      showEmail: true,
      showPhone: true,
    },
  },
  contactos: {
    columns: [
      { id: 'sin_estado', label: 'Sin Estado', tone: 'neutral' },
      { id: 'activo', label: 'Activo', tone: 'success' },
      { id: 'prospecto', label: 'Prospecto', tone: 'warning' },
      { id: 'inactivo', label: 'Inactivo', tone: 'neutral' },
      { id: 'otro', label: 'Otro', tone: 'primary' },
    ],
    cardConfig: {
      titleField: 'nombre_completo',
      subtitleField: 'cargo',
      showAvatar: true,
      showEmail: true,
      showPhone: true,
      showCompany: true,
    },
  },
  deals: {
    statusField: 'etapa',
    columns: [
      { id: 'prospecto', label: 'Prospecto', tone: 'neutral' },
      { id: 'calificado', label: 'Calificado', tone: 'info' },
      { id: 'propuesta', label: 'Propuesta', tone: 'warning' },
      { id: 'negociacion', label: 'Negociación', tone: 'warning' },
      { id: 'ganado', label: 'Ganado', tone: 'success' },
      { id: 'perdido', label: 'Perdido', tone: 'error' },
    ],
    cardConfig: {
      titleField: 'titulo',
      subtitleField: 'descripcion',
      showValue: true,
      showCompany: true,
      showContact: true,
      showDate: true,
      dateField: 'fecha_cierre_estimada',
    },
  },
} satisfies Record<string, KanbanConfig>
