/*
 * Edits the branding of one company picked from a list. The form and the chosen appearance are
 * held here and shared, so a change in the fields shows at once in the panel preview beside them.
 * An uploaded logo only puts its path into the form; the company's settings change when the form
 * is saved.
 */
import { useState } from 'react'
import { AdminPanelPreview } from '@/accounts/branding/AdminPanelPreview'
import { BrandingEditorPage } from '@/accounts/branding/BrandingEditorPage'
import { BrandingFields } from '@/accounts/branding/BrandingFields'
import { BrandingImageUpload } from '@/accounts/branding/BrandingImageUpload'
import type { Mode } from '@/accounts/branding/look'
import { useBrandingForm } from '@/accounts/branding/useBrandingForm'
import type { BrandingSettings } from '@/accounts/model/branding'
import { backAction } from '@/shell/PageHeader'

type EmpresaBrandingProps = {
  empresa: { id: number; nombre_empresa: string }
  /**
   * Null is passed on as it is to useBrandingForm.
   */
  settings: BrandingSettings | null
}

/** How a company dresses the client. */
export default function EmpresaBranding({ empresa, settings }: EmpresaBrandingProps) {
  // Shared by the surface tabs and the preview, so both show the same appearance. It starts light
  // and isn't part of the form.
  const [mode, setMode] = useState<Mode>('light')
  // The company's id goes into this route and into the upload route below, so both requests
  // concern the company shown.
  const form = useBrandingForm(settings, route('empresas.branding.update', empresa.id))
  return (
    <BrandingEditorPage
      title="Apariencia"
      subtitle={empresa.nombre_empresa}
      actions={[backAction(route('empresas.index'))]}
      form={form}
      preview={<AdminPanelPreview data={form.data} mode={mode} />}
    >
      <BrandingFields
        form={form}
        mode={mode}
        onModeChange={setMode}
        renderLogo={({ field, ...logo }) => (
          <BrandingImageUpload
            {...logo}
            currentPath={form.data[field]}
            uploadRoute={route('empresas.branding.upload', empresa.id)}
            onUploadSuccess={path => form.set(field, path)}
          />
        )}
      />
    </BrandingEditorPage>
  )
}
