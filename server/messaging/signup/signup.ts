/*
 * Lets a company connect its WhatsApp numbers through the platform's sign-up window. The page
 * hands the browser the saved app and configuration ids and the address of a kit, which is the
 * platform's own or the one served by the sdk route. The code that the window yields comes back to
 * the callback, which exchanges it for an account and stores that as an official number. Settings
 * must be saved before the callback can succeed. The platform's addresses join the page policy
 * once a saved app is the platform's.
 */
import { reach } from '../../core/pages/policy'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { matches, max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { defaultNumber, officialNumbers, shownNumber } from '../templates'
import { STAND_IN, STAND_IN_APP } from './standIn'

const connects = { permission: MAY.connectNumbers }

/** By which app of the platform the company signs its numbers up. */
export const signupSettings = collection<{ id: number; app_id: string; configuration_id: string }>(
  'whatsapp_registro',
)
/**
 * The first record stands for the company's settings; it is undefined until they are first saved.
 */
const settings = () => signupSettings.all()[0]

/** Every other app is the platform's, and comes with the platform's own kit. */
const isPlatforms = ({ app_id }: { app_id: string }) => app_id !== '' && app_id !== STAND_IN_APP
const KITS = 'https://connect.facebook.net'

/**
 * Ids stay text, checked as 5 to 30 digits, so long ones lose no precision as numbers would.
 */
const ID = matches(/^\d{5,30}$/)

export default [
  reach(
    () => (signupSettings.everywhere.first(isPlatforms) ? [KITS, 'https://*.facebook.com'] : []),
    () => (signupSettings.everywhere.first(isPlatforms) ? [KITS] : []),
  ),

  get('whatsapp.embedded-signup.index', connects, () => {
    // Before the first save both ids are empty, and an empty app id counts as not the platform's,
    // so the page gets the local kit.
    const { app_id = '', configuration_id = '' } = settings() ?? {}
    return page('messaging/signup/EmbeddedSignup', {
      configuracion: { app_id, configuration_id },
      numeros: officialNumbers.all().map(shownNumber),
      sdk: isPlatforms({ app_id }) ? `${KITS}/es_LA/sdk.js` : urlOf('whatsapp.embedded-signup.sdk'),
    })
  }),

  get(
    'whatsapp.embedded-signup.sdk',
    { path: '/whatsapp/embedded-signup/sdk.js', ...connects },
    () => new Response(STAND_IN, { headers: { 'Content-Type': 'text/javascript; charset=utf-8' } }),
  ),

  post('whatsapp.embedded-signup.configuracion.store', connects, () => {
    const sent = validate(
      { app_id: [required, ID], configuration_id: [required, ID] },
      { record: settings(), labels: { app_id: 'App ID', configuration_id: 'Configuration ID' } },
    )
    const known = settings()
    // Updating in place keeps a single record, on which settings() relies when it takes the first.
    if (known) signupSettings.update(known.id, sent)
    else signupSettings.create(sent)
    return redirect('whatsapp.embedded-signup.index').with({ success: 'Configuración guardada.' })
  }),

  post('whatsapp.embedded-signup.callback', connects, () => {
    const sent = validate({
      code: [required, max(2000)],
      configuration_id: [required, ID],
      waba_id: [optional, ID],
      phone_number_id: [optional, ID],
      business_id: [optional, ID],
    })
    // The window ran with the configuration that the page had when it opened. If another was saved
    // since, the code belongs to the old one. Without settings the comparison fails too, so
    // exchange can count on them.
    if (sent.configuration_id !== settings()?.configuration_id)
      throw refused('La configuración cambió mientras conectabas el número. Inténtalo de nuevo.')
    // A refusal in here throws before any number is touched.
    const account = exchange(sent.code, sent)
    const known = officialNumbers.first({ phone_number_id: account.phone_number_id })
    // A number seen before keeps its alias and its default mark. A new one becomes the default
    // only if there is none yet.
    if (known) officialNumbers.update(known.id, { ...account, conectado: true })
    else
      officialNumbers.create({
        ...account,
        alias: null,
        es_predeterminado: defaultNumber() === undefined,
        conectado: true,
      })
    const success = `El número ${account.numero_telefono} quedó ${known ? 'conectado otra vez' : 'conectado'}.`
    return redirect('whatsapp.embedded-signup.index').with({ success })
  }),
]

type Account = { waba_id?: string | null; phone_number_id?: string | null }

/** The platform gives the account's key for the code, and says which number it was where the window didn't. */
function exchange(code: string, { waba_id, phone_number_id }: Account) {
  if (isPlatforms(settings()!))
    throw refused(
      'Meta autorizó el número, pero este servidor de demostración no puede completar la conexión con Meta.',
    )
  if (!code.startsWith('ok-')) throw refused('Meta no aceptó el código de autorización.')
  const id = phone_number_id ?? '562200419900'
  // The shown number is built from the last seven digits of the id: 562200419900 gives 041 and
  // 9900, so +56 2 2041 9900.
  return {
    phone_number_id: id,
    business_account_id: waba_id ?? '108200419900',
    numero_telefono: `+56 2 2${id.slice(-7, -4)} ${id.slice(-4)}`,
    access_token: `token-${code}`,
  }
}
