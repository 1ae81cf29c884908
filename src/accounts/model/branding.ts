/** Colours that a company chooses for each appearance; the dark one's stand under the same name with `_dark`. */
const SURFACES = [
  'body_bg',
  'sidebar_bg',
  'sidebar_text',
  'navbar_bg',
  'navbar_text',
  'card_bg',
  'card_border',
] as const

/** Colours of both appearances. */
const ACCENTS = [
  'sidebar_active_bg',
  'sidebar_active_text',
  'sidebar_hover_bg',
  'accent_color',
  'primary_color',
  'btn_primary_bg',
  'btn_primary_text',
  'success_color',
  'warning_color',
] as const

export const LOGOS = ['logo_path', 'logo_dark_path', 'logo_login_path'] as const

type Surface = (typeof SURFACES)[number]
export type BrandingColor = Surface | `${Surface}_dark` | (typeof ACCENTS)[number]
export type BrandingField = BrandingColor | (typeof LOGOS)[number] | 'font_family' | 'app_name'

/** How a company dresses the client. What is empty keeps the usual look. */
export type BrandingSettings = { [Field in BrandingField]?: string | null }

export const COLOR_FIELDS: BrandingColor[] = [
  ...SURFACES,
  ...SURFACES.map(name => `${name}_dark` as const),
  ...ACCENTS,
]
export const BRANDING_FIELDS: BrandingField[] = [...COLOR_FIELDS, ...LOGOS, 'font_family', 'app_name']
