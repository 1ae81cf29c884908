/*
 * Lets a customer fill in the public part of its company record without signing in. A user who may
 * see companies creates a link, which can go out by mail or WhatsApp; two open routes then show
 * the form and take it back. Both ask `openLink` first, and the token alone tells whose data is
 * meant.
 */
import { PUBLIC_FIELDS } from '@/crm/model/publicForm'
import { ownAddress } from '../../core/address'
import { nowIso } from '../../core/clock'
import { open } from '../../core/guards'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { back, page, redirect } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { transaction } from '../../core/transaction'
import { email, flag, max, optional, required, validate } from '../../core/validation'
import { companyLabels, companyRules } from '../companies/companyRules'
import { MAY } from '../permissions'
import { companies } from '../records'
import { formLinks, newLink, openLink } from './links'

const PATH = '/formulario-empresa/{token}'
const FORM = 'crm/publicForm/PublicCompanyForm'

/**
 * Serves records and rules alike. It keeps the public fields and turns an absent value into null,
 * so the set of keys doesn't vary with the record.
 */
const only = <T extends object>(record: T) =>
  Object.fromEntries(PUBLIC_FIELDS.map(field => [field, record[field as keyof T] ?? null])) as {
    [Field in (typeof PUBLIC_FIELDS)[number] & keyof T]: T[Field]
  }

export default [
  post(
    'crm.empresas.generar-formulario',
    { path: '{empresa}', permission: MAY.seeCompanies },
    ({ user, params }) => {
      const company = companies.findOrFail(params.empresa)
      // Validated ahead of the rest, since these flags decide whether the email and the phone
      // below are required.
      const { enviar_email, enviar_whatsapp } = validate({ enviar_email: [flag], enviar_whatsapp: [flag] })
      const { email_destino, telefono_destino, mensaje_personalizado } = validate(
        {
          email_destino: enviar_email ? [required, email, max(255)] : [optional],
          telefono_destino: enviar_whatsapp ? [required, max(30)] : [optional],
          mensaje_personalizado: [optional, max(1000)],
        },
        {
          labels: { email_destino: 'correo', telefono_destino: 'teléfono', mensaje_personalizado: 'mensaje' },
        },
      )
      // Comes after both validations, so refused input leaves no open link behind.
      const { token } = newLink(user.id_empresa_pertenece, company.id)
      const address = ownAddress() + urlOf('crm.formulario.show', { token })
      // Without a message the text is the address alone, with no blank lines before it.
      const text = [mensaje_personalizado, address].filter(Boolean).join('\n\n')
      if (enviar_email && email_destino) sendMail(email_destino, 'Datos de su empresa', text)
      if (enviar_whatsapp && telefono_destino) sendWhatsApp(telefono_destino, text)
      const success = enviar_email || enviar_whatsapp ? 'Enlace enviado.' : 'Enlace creado.'
      return back().with({ success, formulario_url: address })
    },
  ),

  get('crm.formulario.show', { guard: open, path: PATH }, ({ params }) => {
    const found = openLink(params.token)
    if ('reason' in found) return page('crm/publicForm/FormLinkUnavailable', found.reason)
    return page(FORM, { token: params.token, empresa: only(found.company) }).confidential()
  }),

  post('crm.formulario.store', { guard: open, path: PATH }, ({ params }) => {
    const token = params.token!
    // Asked again, because the link may have expired or been used since the form was shown.
    const found = openLink(token)
    if ('reason' in found)
      return redirect('crm.formulario.show', { token }).with({
        error: 'Este enlace ya no está disponible. No se guardó ningún cambio.',
      })
    const { link, company } = found
    const data = validate(only(companyRules), { labels: companyLabels, record: company })
    // Both writes belong together: a used link without the data would shut the customer out, and
    // saved data with an unused link could be sent again.
    transaction(() => {
      formLinks.everywhere.update(link.id, { usado_at: nowIso() })
      // Nobody is signed in on this route, so the tenant has to come from the link.
      companies.of(link.id_empresa_pertenece).update(company.id, data)
    })
    // Answers with the page itself, as a redirect to the show route would find the link already
    // used.
    return page(FORM, { token, enviado: true }).confidential()
  }),
]
