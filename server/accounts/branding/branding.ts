/*
 * Keeps the look of each company, such as logos and colours, and hands it to the client. The same
 * save and upload serve two sets of routes: one names the company in the address, the other takes
 * the user's own. Settings are stored under the company's id, and a shared prop gives every page
 * those of the user's company, or the platform owner's when there is none.
 */
import { BRANDING_FIELDS, type BrandingSettings, COLOR_FIELDS } from '@/accounts/model/branding'
import { collection } from '../../core/records'
import { back, page } from '../../core/replies'
import { get, post, put } from '../../core/routes'
import { shared } from '../../core/sharedProps'
import { storeFile } from '../../core/storage'
import { image, matches, max, oneOf, optional, type Rule, required, validate } from '../../core/validation'
import { askedCompany, PLATFORM_OWNER } from '../companies/records'
import { MAY } from '../permissions'

/** How each company dresses the client, under the company's own id. */
export const brandings = collection<BrandingSettings & { id: number }>('branding', { shared: true })

function settingsOf(company: number): BrandingSettings | null {
  const known = brandings.find(company)
  // Null means that nothing was ever saved. Otherwise each known field is present, null where it
  // has no value, and the record's id is left out.
  return known ? Object.fromEntries(BRANDING_FIELDS.map(field => [field, known[field] ?? null])) : null
}

/** Customers see the logo of whoever looks after them, and nothing else of it. */
export function brandingFor({ id_empresa_pertenece }: { id_empresa_pertenece: number }) {
  // The default covers a company without settings, so the result always has a logo_path, if only
  // null.
  const { logo_path = null } = settingsOf(id_empresa_pertenece) ?? {}
  return { logo_path }
}

/**
 * Takes six hexadecimal digits in either case: "#1A2b3C" passes, "#fff" and colour names don't.
 */
const color = [optional, matches(/^#[0-9a-f]{6}$/i)]
/**
 * The colours come second so that their stricter rule replaces the general one for the same field.
 */
const rules: Record<string, readonly Rule<unknown>[]> = {
  ...Object.fromEntries(BRANDING_FIELDS.map(field => [field, [optional, max(255)]])),
  ...Object.fromEntries(COLOR_FIELDS.map(field => [field, color])),
}

function save(company: number) {
  // The first save creates the record with the company's id, so that the update has something to
  // change.
  const record = brandings.find(company) ?? brandings.create({ id: company })
  brandings.update(company, validate(rules, { record }) as BrandingSettings)
  return back().with({ success: 'La apariencia quedó guardada.' })
}

async function upload(company: number) {
  const { image: file } = validate(
    { image: [required, image, max(10 * 1024)], type: [required, oneOf('logo', 'logo_dark', 'logo_login')] },
    { labels: { image: 'imagen' } },
  )
  // Files are kept apart by company, under branding/7 for company 7. The settings don't change
  // here: the caller gets the path and has to save it as one of the fields.
  const path = `/storage/${await storeFile(file, `branding/${company}`)}`
  return { success: true, path, message: 'Imagen subida exitosamente' }
}

/**
 * Unless told otherwise a route asks for the right to edit companies; the page that only shows the
 * settings passes the lesser one.
 */
const ofCompany = (rest: string, permission: string = MAY.editCompanies) => ({
  path: `/empresas/{empresa}/branding${rest}`,
  permission,
})
/**
 * These routes take the company from the signed-in user and never from the address, so this
 * permission reaches no other company.
 */
const own = { permission: MAY.changeLook }

export default [
  // Whoever belongs to no company is a guest of the platform.
  shared('branding', user => settingsOf(user?.id_empresa_pertenece || PLATFORM_OWNER)),

  get('empresas.branding.edit', ofCompany('', MAY.seeCompanies), ({ params }) => {
    const { id, nombre_empresa } = askedCompany(params)
    return page('accounts/branding/EmpresaBranding', {
      empresa: { id, nombre_empresa },
      settings: settingsOf(id),
    })
  }),
  put('empresas.branding.update', ofCompany(''), ({ params }) => save(askedCompany(params).id)),
  post('empresas.branding.upload', ofCompany('/upload'), ({ params }) => upload(askedCompany(params).id)),

  get('admin.theme.index', own, ({ user }) =>
    page('accounts/branding/ThemeSettings', { settings: settingsOf(user.id_empresa_pertenece) }),
  ),
  put('admin.theme.update', { path: '/admin/theme', ...own }, ({ user }) => save(user.id_empresa_pertenece)),
  post('admin.theme.upload', own, ({ user }) => upload(user.id_empresa_pertenece)),
]
