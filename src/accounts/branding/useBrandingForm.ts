/*
 * Holds a company's branding texts while they are edited and sends them with PUT to the address
 * the caller gives. `useWriteForm` keeps the state; this hook seeds it and narrows it to the few
 * members a branding page needs.
 */
import { BRANDING_FIELDS, type BrandingField, type BrandingSettings } from '@/accounts/model/branding'
import type { FoundDraft } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export type BrandingForm = {
  data: Record<BrandingField, string>
  errors: Partial<Record<BrandingField, string>>
  set: (field: BrandingField, value: string) => void
  /** Empties all fields, so that the usual look holds again. */
  restore: () => void
  busy: boolean
  isDirty: boolean
  draft?: FoundDraft
  save: (onSaved?: () => void) => void
}

/** A company's branding on its way from one look to the next. */
export function useBrandingForm(settings: BrandingSettings | null, address: string): BrandingForm {
  const form = useWriteForm(textsOf(settings), { isEdit: true })
  const { fields, errors, change, changed, busy, send } = form
  return {
    data: fields,
    errors,
    set: (field, value) => change({ [field]: value }),
    restore: () => change(textsOf(null)),
    busy,
    isDirty: changed,
    draft: form.draft,
    save: async onSaved => {
      // `onSaved` waits for the answer and is skipped unless `isDone` accepts it.
      if (isDone(await send('PUT', address))) onSaved?.()
    },
  }
}

/**
 * A null or absent value becomes '', so each listed field holds a string even when there are no
 * settings.
 */
const textsOf = (settings: BrandingSettings | null) =>
  Object.fromEntries(BRANDING_FIELDS.map(field => [field, settings?.[field] ?? ''])) as BrandingForm['data']
