import { useForm } from '@inertiajs/react'
import { BRANDING_FIELDS, type BrandingField, type BrandingSettings } from '@/accounts/model/branding'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'

export type BrandingForm = {
  data: Record<BrandingField, string>
  errors: Partial<Record<BrandingField, string>>
  set: (field: BrandingField, value: string) => void
  /** Empties all fields, so that the usual look holds again. */
  restore: () => void
  busy: boolean
  isDirty: boolean
  save: (onSaved?: () => void) => void
}

/** A company's branding on its way from one look to the next. */
export function useBrandingForm(settings: BrandingSettings | null, address: string): BrandingForm {
  const form = useForm(textsOf(settings))
  useUnsavedInput(form.isDirty)
  return {
    data: form.data,
    errors: form.errors,
    set: (field, value) => form.setData(data => ({ ...data, [field]: value })),
    restore: () => form.setData(textsOf(null)),
    busy: form.processing,
    isDirty: form.isDirty,
    save: onSaved =>
      form.put(address, {
        preserveScroll: true,
        onSuccess: () => {
          form.setDefaults()
          onSaved?.()
        },
      }),
  }
}

const textsOf = (settings: BrandingSettings | null) =>
  Object.fromEntries(BRANDING_FIELDS.map(field => [field, settings?.[field] ?? ''])) as BrandingForm['data']
