/*
 * Lets people look after their own account: personal data, photo, signature, linked Google
 * address, name and e-mail, and leaving altogether. Writes go to the id of the signed-in user, not
 * to one from the request. A new phone number or e-mail address passes through passwordFirst and
 * tellChange before it is stored. Signatures go to private storage, and the guard here decides who
 * gets to see them.
 */
import { fullName } from '@/lib/people'
import { guardedFiles } from '../../core/guardedFiles'
import { account } from '../../core/guards'
import { invalid } from '../../core/refusals'
import { back, page, RedirectReply, redirect } from '../../core/replies'
import { del, get, patch, post } from '../../core/routes'
import { renewSession } from '../../core/sessions'
import { permissionsOf } from '../../core/staff'
import { storeFile, storePrivate } from '../../core/storage'
import { email, idOf, image, max, optional, required, unique, validate } from '../../core/validation'
import { passwordFirst, tellChange } from '../auth/freshPassword'
import { passwordRequirements } from '../auth/passwords'
import { cities, countries, countryChoices, regions } from '../geography/records'
import { namesIn } from '../names'
import { MAY } from '../permissions'
import { demandPassword } from '../sessions/ownPassword'
import { sentSessions } from '../sessions/sessions'
import { keepingAdministrator } from '../users/authority'
import { people, sentPerson } from '../users/records'

/**
 * 10 × 1024 = 10240, which makes ten megabytes when max measures a file in kilobytes. For text
 * fields the same rule limits the length.
 */
const TEN_MEGABYTES = 10 * 1024

export default [
  get('profile.edit', { path: '/profile' }, ({ user, session }) =>
    page('accounts/profile/Profile', {
      usuario: sentPerson(people.findOrFail(user.id)),
      sessions: sentSessions(user, session),
      passwordRequirements,
      ...countryChoices(),
    }),
  ),

  patch('profile.update-personal', { path: '/profile/personal' }, ({ user, session }) => {
    const values = validate(
      {
        nombre: [required, max(100)],
        apellido: [optional, max(100)],
        numero_documento: [optional, max(30), unique(people, 'numero_documento')],
        telefono_corporativo: [optional, max(30)],
        direccion: [optional, max(255)],
        id_pais: [optional, idOf(countries)],
        id_region: [optional, idOf(regions)],
        id_ciudad: [optional, idOf(cities)],
      },
      { record: user, labels: { numero_documento: 'documento', telefono_corporativo: 'teléfono' } },
    )
    // Cutting at '?' drops an earlier editar=datos, so that the page doesn't come back in that
    // state after saving. Splitting always yields a first piece, hence the '!'.
    const profile = back().url.split('?')[0]!
    // A new password can be asked for there.
    if ((values.telefono_corporativo ?? '') !== (user.telefono_corporativo ?? '')) {
      // Null, a missing value and '' count as the same number, so people without a phone can save
      // their other data without being asked. The address handed over brings them back to the data
      // they were editing.
      passwordFirst(session, `${profile}?editar=datos`)
      tellChange(user, 'el teléfono')
    }
    // The surname is optional in the form but stored as an empty string when missing, not as null.
    people.update(user.id, { ...values, apellido: values.apellido ?? '' })
    return new RedirectReply(profile).with({ success: 'Tus datos quedaron guardados.' })
  }),

  post('users.update-photo', async ({ user }) => {
    const { foto_perfil } = validate(
      { foto_perfil: [required, image, max(TEN_MEGABYTES)] },
      { labels: { foto_perfil: 'foto' } },
    )
    // The file is stored before the record changes: if storing fails, the record still points to
    // the earlier photo.
    people.update(user.id, { foto_perfil_url: `/storage/${await storeFile(foto_perfil, 'fotos')}` })
    return back().with({ success: 'Tu foto quedó guardada.' })
  }),

  post('users.update-signature', async ({ user }) => {
    const { firma_usuario } = validate(
      { firma_usuario: [required, image, max(TEN_MEGABYTES)] },
      { labels: { firma_usuario: 'firma' } },
    )
    // The guard for signatures finds the signer by this exact string, so the way it is built must
    // stay in step with what the guard receives.
    people.update(user.id, { firma_usuario_url: `/storage/${await storePrivate(firma_usuario, 'firmas')}` })
    return back().with({ success: 'Tu firma quedó guardada.' })
  }),

  guardedFiles('firmas', ({ user }, firma_usuario_url) => {
    // Signers see their own signature, and holders of MAY.seeUsers see those of others. Without a
    // user the comparison of ids is undefined with undefined, thus true; the check on signer in
    // the return is what refuses then. A signature that has been replaced matches no record any
    // more and is refused too.
    const signer = user && people.first({ firma_usuario_url })
    const isSeen = signer?.id === user?.id || (user && permissionsOf(user).includes(MAY.seeUsers))
    return signer && isSeen ? {} : undefined
  }),

  post('profile.google.connect', ({ user }) => {
    const { google_email } = validate(
      { google_email: [required, email, max(255)] },
      { labels: { google_email: 'correo de Google' } },
    )
    // Google's own page would ask for consent here and send the user back.
    people.update(user.id, { google_linked: true, google_email })
    return back().with({ success: `Tu cuenta de Google ${google_email} quedó vinculada.` })
  }),

  del('profile.google.disconnect', { path: '/profile/google' }, ({ user }) => {
    people.update(user.id, { google_linked: false, google_email: null })
    return back().with({ success: 'Tu cuenta de Google quedó desvinculada.' })
  }),

  // Also for those whose address is still to be confirmed: they may have mistyped it.
  get('profile.information', { guard: account }, ({ user }) =>
    page('accounts/profile/UpdateProfileInformationForm', {
      mustVerifyEmail: user.email_verified_at === null,
      status: null,
    }),
  ),
  get('profile.password', () => page('accounts/profile/UpdatePasswordForm')),
  get('profile.delete', () => page('accounts/profile/DeleteUserForm')),

  patch('profile.update', { path: '/profile', guard: account }, ({ user, session }) => {
    // The form has one field for the name while the record keeps two, so the joined name is
    // supplied for comparison. The address has to be unique in people.everywhere, the document
    // number above only in people.
    const { name, ...rest } = validate(
      { name: [required, max(255)], email: [required, email, max(255), unique(people.everywhere, 'email')] },
      {
        record: user,
        shown: { ...user, name: fullName(user) },
        labels: { name: 'nombre', email: 'correo electrónico' },
      },
    )
    const address = rest.email.toLowerCase()
    // Both sides are in lower case, so a change of capitals alone asks for no password and sends
    // no notice.
    if (address !== user.email.toLowerCase()) {
      passwordFirst(session)
      tellChange(user, 'el correo')
    }
    // Passing the user lets namesIn keep the two names as they are when the text is unchanged. A
    // new address starts unconfirmed, which the information page reads from the null.
    people.update(user.id, {
      ...namesIn(name, user),
      email: address,
      email_verified_at: address === user.email ? user.email_verified_at : null,
    })
    return back()
  }),

  del('profile.destroy', { path: '/profile' }, ({ user, session }) => {
    demandPassword(user)
    // Built here but not thrown: keepingAdministrator receives it together with the change, for
    // the case that nobody would be left to administer the company. The record isn't removed, only
    // marked 'Borrar'.
    const last = invalid({ password: 'Eres la única persona que administra la empresa.' })
    keepingAdministrator(last, () => people.update(user.id, { estado_usuario: 'Borrar' }))
    // Comes after the change, so whoever is refused stays signed in.
    renewSession(session, null)
    return redirect('welcome')
  }),
]
