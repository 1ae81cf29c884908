import { randomBytes } from 'node:crypto'
import { inDays, nowIso } from '../../core/clock'
import { collection } from '../../core/records'
import { companies } from '../records'

/** Lets a customer complete the data of its own company, once. */
type FormLink = {
  id: number
  id_empresa_pertenece: number
  crm_empresa_id: number
  token: string
  expira_at: string
  usado_at: string | null
}

export const formLinks = collection<FormLink>('crm_formularios_empresa', {
  tenant: 'id_empresa_pertenece',
  defaults: { usado_at: null },
})

const DAYS = 7

export const newLink = (tenant: number, company: number) =>
  formLinks.create({
    id_empresa_pertenece: tenant,
    crm_empresa_id: company,
    token: randomBytes(32).toString('base64url'),
    expira_at: inDays(DAYS),
    usado_at: null,
  })

type Found =
  | { link: FormLink; company: ReturnType<typeof companies.findOrFail> }
  | { reason: { razon: 'usado' | 'expirado'; fechaUso?: string | null; fechaExpiracion?: string } }

/** Whose data a link opens, or why it opens none. A link that never was says no more than an old one. */
export function openLink(token: string | undefined): Found {
  const link = formLinks.everywhere.first({ token })
  if (link?.usado_at) return { reason: { razon: 'usado', fechaUso: link.usado_at } }
  const company = link && companies.of(link.id_empresa_pertenece).find(link.crm_empresa_id)
  if (!company || link.expira_at <= nowIso())
    return { reason: { razon: 'expirado', fechaExpiracion: link?.expira_at } }
  return { link, company }
}
