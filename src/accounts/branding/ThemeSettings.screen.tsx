/*
 * Edits the look of the user's own company and can try it on the open page. The small preview
 * follows the form at every change, with defaults filled in by shownColors. The button instead
 * hands the raw form data to applyThemePreview, which sets variables on the document root for the
 * appearance the page is in, not for the chosen tab. After a save, endThemePreview removes those
 * variables again.
 */
import { Eye } from 'lucide-react'
import { use, useState } from 'react'
import { applyThemePreview, endThemePreview } from '@/accounts/branding/applyThemePreview'
import { BrandingEditorPage } from '@/accounts/branding/BrandingEditorPage'
import { BrandingFields } from '@/accounts/branding/BrandingFields'
import { lookOf, type Mode } from '@/accounts/branding/look'
import { ThemeImageUpload } from '@/accounts/branding/ThemeImageUpload'
import { ThemePreview } from '@/accounts/branding/ThemePreview'
import { useBrandingForm } from '@/accounts/branding/useBrandingForm'
import type { BrandingSettings } from '@/accounts/model/branding'
import { ThemeContext } from '@/shell/theme/ThemeContext'
import { Button } from '@/ui/Button'

/** The look of one's own company, to be tried on the open page before it is saved. */
export default function ThemeSettings({ settings }: { settings: BrandingSettings | null }) {
  // The theme in force only gives the starting tab; choosing another tab changes the fields and
  // the small preview, not the page's theme.
  const [mode, setMode] = useState<Mode>(use(ThemeContext).theme)
  const form = useBrandingForm(settings, route('admin.theme.update'))
  return (
    <BrandingEditorPage
      title="Apariencia"
      subtitle="Colores y logos de tu empresa"
      form={form}
      onSaved={endThemePreview}
      preview={
        <>
          <ThemePreview data={shownColors(form.data, mode)} mode={mode} />
          <Button variant="outline" onClick={() => applyThemePreview(form.data)}>
            <Eye />
            Probar en esta página
          </Button>
        </>
      }
    >
      <BrandingFields
        form={form}
        mode={mode}
        onModeChange={setMode}
        renderLogo={({ field, ...logo }) => (
          <ThemeImageUpload
            {...logo}
            currentPath={form.data[field]}
            onUploadSuccess={path => form.set(field, path)}
          />
        )}
      />
    </BrandingEditorPage>
  )
}

/** The small preview knows no usual colours, so it gets them filled in. */
function shownColors(data: BrandingSettings, mode: Mode): BrandingSettings {
  // Resolved for one appearance only, so the result suits a preview drawn in that same mode.
  const { body, navbar, navbarText, sidebar, sidebarText, accent } = lookOf(data, mode)
  const colors = { body_bg: body, navbar_bg: navbar, navbar_text: navbarText, sidebar_bg: sidebar }
  const surfaces = Object.entries({ ...colors, sidebar_text: sidebarText })
  // Must match the names ThemePreview reads. With no dark background chosen, dark mode yields
  // body_bg_dark: #020617; without the suffix the preview would find nothing there.
  const suffix = mode === 'dark' ? '_dark' : ''
  return {
    app_name: data.app_name,
    accent_color: accent,
    ...Object.fromEntries(surfaces.map(([field, color]) => [field + suffix, color])),
  }
}
