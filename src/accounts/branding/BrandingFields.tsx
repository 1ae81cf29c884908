/*
 * Draws the editable part of a branding form in three groups: identity with logos, brand colours
 * shared by both appearances, and surface colours kept once per appearance. Values are read from
 * the form and written back with its set method, so no copy is held here. The caller owns the
 * mode, since its preview follows the same tab, and supplies the logo uploader. Default colours
 * come from lookOf called with empty settings.
 */
import { Image, LayoutPanelLeft, Palette } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ImageType } from '@/accounts/branding/BrandingImageUpload'
import { BrandingSection } from '@/accounts/branding/BrandingSection'
import { lookOf, type Mode } from '@/accounts/branding/look'
import type { BrandingForm } from '@/accounts/branding/useBrandingForm'
import type { BrandingColor, LOGOS } from '@/accounts/model/branding'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'
import { TabList } from '@/ui/Tabs'

type LogoField = {
  /**
   * Form field that holds the stored path, such as logo_dark_path.
   */
  field: (typeof LOGOS)[number]
  /**
   * Name the upload request uses for the same image, such as logo_dark; it differs from the form
   * field, so both are carried.
   */
  type: ImageType
  label: string
  description: string
}

/**
 * Each entry pairs a form field with its upload type. A mismatched pair would store the path of
 * one image under another.
 */
const LOGO_FIELDS: LogoField[] = [
  { field: 'logo_path', type: 'logo', label: 'Logo', description: 'Para fondos claros' },
  { field: 'logo_dark_path', type: 'logo_dark', label: 'Logo oscuro', description: 'Para fondos oscuros' },
  {
    field: 'logo_login_path',
    type: 'logo_login',
    label: 'Logo de inicio de sesión',
    description: 'Lo primero que ve tu gente',
  },
]

/** As many columns as leave room for a whole colour code. */
const COLORS = 'grid grid-cols-[repeat(auto-fill,minmax(9.25rem,1fr))] gap-4'

type BrandingFieldsProps = {
  form: BrandingForm
  mode: Mode
  onModeChange: (mode: Mode) => void
  /** Each editor uploads its images in its own way. */
  renderLogo: (logo: LogoField) => ReactNode
}

export function BrandingFields({ form, mode, onModeChange, renderLogo }: BrandingFieldsProps) {
  // Empty settings make lookOf return nothing but its defaults, so in dark mode body is #020617
  // whatever the company has chosen. The hints therefore keep naming the default while a field is
  // being edited.
  const usual = lookOf({}, mode)
  // Builds one colour field bound to its form entry and error. The hint repeats the standard
  // colour unless other words are given: the main button says "el acento", because its default
  // follows the accent chosen and not a fixed code. An empty string drops the hint, while leaving
  // the argument out would bring the standard colour back, as default parameters only replace
  // undefined.
  const color = (field: BrandingColor, label: string, standard?: string, words = standard) => (
    <ColorField
      key={field}
      label={label}
      value={form.data[field]}
      onChange={value => form.set(field, value)}
      description={words && `Por defecto ${words}`}
      error={form.errors[field]}
      usual={standard}
    />
  )
  // Picks the form entry for the appearance being edited: body_bg in light mode, body_bg_dark in
  // dark mode. As the field name is also the React key, changing tabs mounts fresh colour fields
  // instead of reusing those of the other appearance.
  const surface = (
    field:
      | 'body_bg'
      | 'sidebar_bg'
      | 'sidebar_text'
      | 'navbar_bg'
      | 'navbar_text'
      | 'card_bg'
      | 'card_border',
  ) => (mode === 'dark' ? (`${field}_dark` as const) : field)
  return (
    <>
      <BrandingSection title="Identidad" description="Cómo se llama y se ve la aplicación" icon={<Image />}>
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Nombre de la aplicación" error={form.errors.app_name}>
            <Input
              value={form.data.app_name}
              placeholder="Velora"
              onChange={event => form.set('app_name', event.target.value)}
            />
          </Field>
          <Field label="Tipografía" error={form.errors.font_family}>
            <Input
              value={form.data.font_family}
              placeholder="Ej: Georgia, serif"
              onChange={event => form.set('font_family', event.target.value)}
            />
          </Field>
        </div>
        <div className="mt-4 grid grid-cols-[repeat(auto-fill,minmax(min(17rem,100%),1fr))] gap-4">
          {LOGO_FIELDS.map(logo => (
            // The field keeps the picture it began with: a removed logo needs a new one.
            <div key={`${logo.field} ${form.data[logo.field] !== ''}`}>{renderLogo(logo)}</div>
          ))}
        </div>
      </BrandingSection>
      <BrandingSection title="Marca" description="Para ambas apariencias" icon={<Palette />}>
        <div className={COLORS}>
          {color('accent_color', 'Acento', usual.accent)}
          {color('btn_primary_bg', 'Botón principal', usual.accent, 'el acento')}
          {color('btn_primary_text', 'Texto del botón', usual.buttonText)}
          {color('success_color', 'Éxito', usual.success)}
          {color('warning_color', 'Pendiente', usual.warning)}
          {color('primary_color', 'Marca del menú', usual.accent, 'el acento')}
          {color('sidebar_active_bg', 'Menú: fondo actual', usual.activeBackground)}
          {color('sidebar_active_text', 'Menú: texto actual', usual.accent, 'el acento')}
          {color('sidebar_hover_bg', 'Menú: bajo el puntero', usual.sidebar, '')}
        </div>
      </BrandingSection>
      <BrandingSection
        title="Superficies"
        description="Cada apariencia tiene las suyas"
        icon={<LayoutPanelLeft />}
      >
        <TabList
          value={mode}
          onChange={value => onModeChange(value as Mode)}
          items={[
            { value: 'light', label: 'Apariencia clara' },
            { value: 'dark', label: 'Apariencia oscura' },
          ]}
          className="-mt-2 mb-4 border-border border-b"
        />
        <div className={COLORS}>
          {color(surface('body_bg'), 'Fondo de la página', usual.body)}
          {color(surface('card_bg'), 'Tarjetas y tablas', usual.card)}
          {color(surface('card_border'), 'Bordes', usual.border)}
          {color(surface('navbar_bg'), 'Barra superior', usual.navbar)}
          {color(surface('navbar_text'), 'Texto de la barra', usual.navbarText)}
          {color(surface('sidebar_bg'), 'Menú lateral', usual.sidebar)}
          {color(surface('sidebar_text'), 'Texto del menú', usual.sidebarText)}
        </div>
      </BrandingSection>
    </>
  )
}
