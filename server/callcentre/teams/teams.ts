/*
 * Serves the team screen of the call centre and the data behind it, all under one permission. The
 * page route only names its component; the team records themselves go through the routes that
 * `catalogue` makes, while a separate route looks up a team's agents among the extensions.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { max, optional, required } from '../../core/validation'
import { catalogue } from '../centre/catalogue'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { extensions, teams } from '../records'

const permission = MAY.manageTeams

export default [
  get('admin.central.teams.index', { permission }, () => page('callcentre/teams/CentralTeamsPage')),
  get(
    'admin.central.api.teams.agents',
    { path: '/admin/central/api/teams/{teamId}/agents', permission },
    answered(({ params }) => {
      const { agentes } = teams.findOrFail(params.teamId)
      // An id in `agentes` that no extension has drops out silently.
      return extensions.where(({ id }) => agentes.includes(id)).map(({ id, fullname }) => ({ id, fullname }))
    }),
  ),
  ...catalogue('admin.central.api.teams', {
    permission,
    records: teams,
    writes: 'admin.central.teams',
    param: 'team',
    can: ['update', 'destroy'],
    rules: { name: [required, max(120)], description: [optional, max(500)] },
    sent: ({ id, name, description }) => ({ id, name, description }),
  }),
]
