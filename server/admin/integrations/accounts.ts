/*
 * Links the company's Google or Microsoft account and sends a test mail from it. Linking takes two
 * steps: the first route shows a consent page and puts a random state in the session, the second
 * accepts the answer only if it brings that state back, and then saves the account's address.
 * Unlinking clears that address, and the test mail uses whichever account is linked.
 */
import { randomUUID } from 'node:crypto'
import type { AccountProvider } from '@/admin/model/integrations'
import { sendMail } from '../../core/outbox'
import { forbidden, notFound, refused } from '../../core/refusals'
import { redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { tokenOf } from '../../core/sessions'
import { email, max, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { linkedAccounts, save, storedIntegration } from './settings'

const NAMES: Record<AccountProvider, string> = { google: 'Google', microsoft: 'Microsoft' }
/**
 * Shared by all the routes here, so a change applies to linking, unlinking and the test mail
 * alike.
 */
const permission = [MAY.configureCompany, MAY.configureAll]

/**
 * Narrows the free text from the path to the two known providers. Handlers call it first, because
 * the result becomes part of a settings key and an index into NAMES.
 */
function asked(provider: string | undefined): AccountProvider {
  if (provider === 'google' || provider === 'microsoft') return provider
  throw notFound()
}

/** Stands in for the page on which the provider asks its user. */
const consentPage = (provider: AccountProvider, state: string, token: string) => `<!doctype html>
<html lang="es"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Cuenta de ${NAMES[provider]}</title>
<style>body{font:16px system-ui;display:grid;place-items:center;min-height:90vh;margin:1rem}
main{max-width:24rem}button{font:inherit;padding:.6rem 1.2rem;margin:.5rem .5rem 0 0}</style>
<main><h1>Cuenta de ${NAMES[provider]}</h1>
<p>Este servidor local hace de ${NAMES[provider]}. ¿Permites que Velora use la cuenta de la empresa?</p>
<form method="post" action="/oauth/${provider}/respuesta">
<input type="hidden" name="_token" value="${token}"><input type="hidden" name="state" value="${state}">
<button name="permitido" value="1">Permitir</button><button name="permitido" value="0">Cancelar</button>
</form></main></html>`

export default [
  get('oauth.pedir', { path: '/oauth/{proveedor}', permission }, ({ params, session }) => {
    const provider = asked(params.proveedor)
    // An integration that was never stored gives an empty object and so ends in the same redirect
    // as one with missing credentials.
    const { client_id, client_secret } = storedIntegration(`${provider}_oauth`)?.valores ?? {}
    if (!client_id || !client_secret)
      return redirect('admin.configuraciones.index').with({
        error: 'Primero debes guardar el Client ID y Client Secret',
      })
    // The same value goes into the session and into the form. Asking again overwrites it, so only
    // the latest consent page of a session can be answered.
    const state = randomUUID()
    session.values.oauthState = state
    // The page carries the state and the session's token, which is why it must not be kept in a
    // cache.
    return new Response(consentPage(provider, state, tokenOf(session)), {
      headers: { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store' },
    })
  }),

  post(
    'oauth.respuesta',
    { path: '/oauth/{proveedor}/respuesta', permission },
    ({ params, session, input, user }) => {
      const provider = asked(params.proveedor)
      // Read first and cleared on the next line, before any check: a state serves for one answer,
      // even if that answer is refused or says no.
      const { oauthState } = session.values
      session.values.oauthState = undefined
      // An answer to a question that this browser never asked would link somebody else's account.
      if (!oauthState || input.state !== oauthState) throw forbidden()
      // Only the exact string '1' counts as consent; a missing value is treated like the cancel
      // button.
      if (input.permitido !== '1')
        return redirect('admin.configuraciones.index').with({ error: 'No se vinculó la cuenta.' })
      const address = `cuenta.${provider}@empresa${user.id_empresa_pertenece}.test`
      save(`${provider}_oauth`, { cuenta: address })
      return redirect('admin.configuraciones.index').with({
        success: `Cuenta de ${NAMES[provider]} vinculada correctamente`,
      })
    },
  ),

  post('oauth.desvincular', { path: '/oauth/{proveedor}/disconnect', permission }, ({ params }) => {
    const provider = asked(params.proveedor)
    if (!linkedAccounts()[provider].connected) throw refused('No hay una cuenta vinculada.')
    // Only the address is set to null; the client id and secret are not part of this call.
    save(`${provider}_oauth`, { cuenta: null })
    return {
      success: true,
      message: `Cuenta de ${NAMES[provider]} desvinculada correctamente`,
    }
  }),

  post('oauth.email.test', { path: '/oauth/email/test', permission }, () => {
    const { destinatario, asunto, mensaje } = validate({
      destinatario: [required, email, max(200)],
      asunto: [required, max(200)],
      mensaje: [required, max(2000)],
    })
    const { google, microsoft } = linkedAccounts()
    // Google goes first if both are linked; Microsoft is used when Google has no address.
    const from = google.email ?? microsoft.email
    // Stops before anything is sent, since the mail needs a sender.
    if (!from) throw refused('Vincula primero una cuenta de Google o Microsoft.')
    sendMail(destinatario, asunto, mensaje, from)
    return { success: true, message: `Correo de prueba enviado desde ${from}` }
  }),
]
