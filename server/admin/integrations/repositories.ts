/*
 * Keeps the links to GitHub repositories: one page lists them with the choices for their form, and
 * three routes create, change and remove them. What comes in goes through `sent`, what goes out
 * through `shown`, and the two agree on `MASK` as the sign for a token that exists. The token's
 * text is not part of what `sent` returns; the record learns just whether there is one, in
 * `tiene_token`.
 */
import { MASK } from '@/admin/model/integrations'
import { fullName } from '@/lib/people'
import type { Saved } from '../../core/records'
import { invalid } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { personName, users } from '../../core/staff'
import { flag, idOf, list, matches, max, optional, required, unique, validate } from '../../core/validation'
import { milestones, projects } from '../../projects/records'
import { MAY } from '../permissions'
import { repositories, type StoredRepository } from '../records'

const may = { permission: MAY.linkRepositories }
const one = { ...may, path: '/admin/github-integraciones/{integracion}' }

/**
 * `tiene_token` is taken out of the spread and answered as `token_acceso`: the mask for a kept
 * token, an empty text for none. The form can send that value back unchanged, and `sent` then
 * knows that nobody touched it.
 */
const shown = ({ tiene_token, ...repository }: Saved<StoredRepository>) => ({
  ...repository,
  token_acceso: tiene_token ? MASK : '',
  hito: milestones.find(repository.hito_default_id)?.titulo ?? null,
  usuario: personName(repository.usuario_default_id),
})

/** What the form sent; a token that was left alone stays. */
function sent(record?: Saved<StoredRepository>) {
  const { token_acceso, branch_filter, ...fields } = validate(
    {
      repositorio: [required, max(200), matches(/^[\w.-]+\/[\w.-]+$/), unique(repositories, 'repositorio')],
      token_acceso: [optional, max(500)],
      branch_filter: [optional, list, max(50)],
      'branch_filter.*': [required, max(200)],
      hito_default_id: [optional, idOf(milestones)],
      usuario_default_id: [optional, idOf(users)],
      activo: [flag],
    },
    {
      labels: { branch_filter: 'ramas', hito_default_id: 'hito', usuario_default_id: 'usuario' },
      ...(record && { record, shown: shown(record) }),
    },
  )
  // A missing token becomes an empty text here, and that ends in `tiene_token: false`. Emptying
  // the field therefore removes the token, while the mask leaves the record's own value as it was.
  const token = token_acceso ?? ''
  // A bullet in anything but the whole mask means that somebody edited the mask in part. Without
  // this check such a remnant would count as a new token.
  if (token !== MASK && token.includes('•')) throw invalid({ token_acceso: 'Escribe el token completo.' })
  // `activo` is on unless it is exactly false, and an empty list of branches is kept as null, so
  // there is one way to say that no filter is set.
  return {
    repositorio: fields.repositorio,
    hito_default_id: fields.hito_default_id ?? null,
    usuario_default_id: fields.usuario_default_id ?? null,
    activo: fields.activo !== false,
    branch_filter: branch_filter?.length ? (branch_filter as string[]) : null,
    tiene_token: token === MASK ? record?.tiene_token === true : token !== '',
  }
}

export default [
  get('admin.github-integraciones.index', may, () =>
    page('admin/repositories/GithubIntegraciones', {
      integraciones: repositories.all().map(shown),
      hitos: milestones.all().map(({ id, titulo, proyecto_id }) => ({
        id,
        nombre: [projects.find(proyecto_id)?.nombre, titulo].filter(Boolean).join(' · '),
      })),
      usuarios: users
        .where({ estado_usuario: 'Activo' })
        .map(person => ({ id: person.id, nombre: fullName(person) })),
    }).confidential(),
  ),
  post('admin.github-integraciones.store', may, () => {
    repositories.create(sent())
    return back()
  }),
  put('admin.github-integraciones.update', one, ({ params }) => {
    const record = repositories.findOrFail(params.integracion)
    repositories.update(record.id, sent(record))
    return back()
  }),
  del('admin.github-integraciones.destroy', one, ({ params }) => {
    repositories.remove(params.integracion!)
    return back()
  }),
]
