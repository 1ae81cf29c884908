import { router } from '@inertiajs/react'
import { useState } from 'react'
import { toSave, type WorkingCopy } from '@/fieldservice/workOrders/designer/workingCopy'
import type { OtTemplateRecord } from '@/fieldservice/workOrders/template'
import { useTenantId } from '@/lib/useTenantId'
import { editHeaders, pageMadeAt } from '@/shell/forms/edits'
import { newFilling } from '@/shell/forms/keyOfTries'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'

const FAILED = 'No se pudo guardar la plantilla'

type Saved = { plantilla: OtTemplateRecord }

/** Sends a template, its new logo first. It never waits on the device: the designer keeps the work until it is stored. */
export function useTemplateSaving(servicio: number, plantilla: OtTemplateRecord | null | undefined) {
  const empresa = useTenantId()
  const { busy, run } = useBusy<WorkingCopy | undefined>()
  const [madeAt, setMadeAt] = useState(pageMadeAt)
  const [filling] = useState(newFilling)
  const address = (action: string, place = {}) =>
    route(`fieldservice.plantillas-ot.${action}`, { empresa, servicio, ...place })

  const upload = async (logo: File) => {
    const body = new FormData()
    body.append('logo', logo)
    const outcome = await writeJson<{ path: string }>('POST', address('logo'), body, { failed: FAILED })
    return outcome.kind === 'recorded' ? outcome.data.path : undefined
  }

  /** Gives what was stored, or nothing. `before`: what the copy was made of, for colleagues have changed other parts. */
  const save = (copy: WorkingCopy, before: WorkingCopy, logo: File | null) =>
    run(async () => {
      const logo_path = logo ? await upload(logo) : copy.branding.logo_path
      if (logo && !logo_path) return undefined
      const whole = logo ? { ...copy, branding: { ...copy.branding, logo_path } } : copy
      const outcome = await writeJson<Saved>(
        plantilla ? 'PUT' : 'POST',
        plantilla ? address('update', { plantilla: plantilla.id }) : address('store'),
        toSave(whole),
        {
          success: 'Plantilla guardada',
          failed: FAILED,
          filling,
          headers: plantilla ? editHeaders(toSave(before), toSave(whole), madeAt) : {},
        },
      )
      // It has told what a colleague changed: the next try means it.
      if (outcome.kind === 'refused') setMadeAt(undefined)
      if (outcome.kind !== 'recorded') return undefined
      // The page is that of the stored template from now on, also when somebody comes back to it.
      const { plantilla: stored } = outcome.data
      router.replace({
        url: address('edit', { plantilla: stored.id }),
        props: props => ({ ...props, plantilla: stored }),
        preserveState: true,
        preserveScroll: true,
      })
      return whole
    })

  return { busy, save }
}
