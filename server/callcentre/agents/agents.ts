/*
 * Keeps the agents of the call centre, each of which ties an extension to a person of the staff.
 * Creating and changing share input(), which validates the form and leaves out an empty password
 * or state, so that each route decides what stands in their place. The synchronisation adds agents
 * without a form, for extensions that no agent has yet.
 */
import { filtered, sentFilters } from '../../core/lists'
import { invalid } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { personName, personOf, users } from '../../core/staff'
import { flag, idOf, integer, matches, max, min, required, unique, validate } from '../../core/validation'
import { answered, noteSync } from '../centre/connection'
import { MAY } from '../permissions'
import { agents, type CallCentreAgent, extensions } from '../records'

const permission = MAY.manageAgents

const input = (record?: CallCentreAgent) => {
  // These two are taken out of the rest because they go back in only when something was written in
  // them.
  const { sip_password, estado, ...values } = validate(
    {
      nombre: [required, max(120)],
      // Telephones find the exchange by their extension alone, whoever's they are.
      xcally_internal: [
        required,
        max(20),
        matches(/^[\w.+-]+$/),
        unique(agents.everywhere, 'xcally_internal'),
      ],
      xcally_user_id: [required, integer, min(1)],
      id_usuario: [required, idOf(users)],
      sip_password: [max(128)],
      webrtc_enabled: [required, flag],
      estado: [max(30)],
    },
    {
      record,
      labels: {
        xcally_internal: 'extensión interna',
        xcally_user_id: 'xCALLY User ID',
        id_usuario: 'ID Usuario',
        sip_password: 'contraseña SIP',
      },
    },
  )
  const { id_usuario, webrtc_enabled } = values
  // All three have to match, so an agent that is inactive or has no telephone in the browser does
  // not stand in the way. At creation record is undefined and whatever is found refuses the form.
  const other = agents.first({ id_usuario, webrtc_enabled: true, estado: 'activo' })
  // A browser has one telephone: the second one would never ring.
  if (webrtc_enabled && other && other.id !== record?.id)
    throw invalid({ id_usuario: `Ya contesta en Velora la extensión ${other.xcally_internal}.` })
  // An empty password must not appear here even as an empty string, or a change would overwrite
  // the stored one.
  return { ...values, ...(estado && { estado }), ...(sip_password && { sip_password }) }
}

export default [
  get('admin.central.agentes.index', { permission }, () => {
    // The name of the person is not a field of the agent, so the search gets it through a
    // function.
    const found = filtered(agents.all(), {
      search: ['nombre', 'xcally_internal', ({ id_usuario }) => personName(id_usuario)],
    })
    // The SIP password is removed before the agents go to the page.
    const data = found.map(({ sip_password: _, ...agent }) => ({
      ...agent,
      usuario: personOf(agent.id_usuario),
    }))
    return page('callcentre/agents/CentralAgentsPage', { agentes: { data }, filters: sentFilters() })
  }),
  post('admin.central.agentes.store', { permission }, () => {
    // The defaults stand first so that input() can replace them; the other way round, they would
    // undo what was sent.
    agents.create({ sip_password: null, estado: 'activo', ...input() })
    return back().with({ success: 'Agente creado.' })
  }),
  put('admin.central.agentes.update', { permission }, ({ params }) => {
    const agent = agents.findOrFail(params.agente)
    agents.update(agent.id, input(agent))
    return back().with({ success: 'Agente actualizado.' })
  }),
  del('admin.central.agentes.destroy', { permission }, ({ params }) => {
    agents.remove(agents.findOrFail(params.agente).id)
    return back().with({ success: 'Agente eliminado.' })
  }),

  // The call centre's extensions that nobody here has yet.
  post(
    'admin.central.agentes.sync',
    { permission },
    answered(() => {
      // Looks everywhere, as the rule of the form does, so an extension that is held elsewhere is
      // not added a second time.
      const known = new Set(agents.everywhere.all().map(({ xcally_internal }) => xcally_internal))
      const fresh = extensions.where(({ internal }) => !known.has(internal))
      for (const { id, fullname, internal } of fresh) {
        // Starts without a person or a browser telephone. The form requires a person, so the first
        // change has to name one.
        agents.create({
          id_usuario: null,
          xcally_user_id: id,
          xcally_internal: internal,
          nombre: fullname,
          sip_password: null,
          webrtc_enabled: false,
          estado: 'activo',
        })
      }
      // Comes after the loop, so a creation that throws leaves the time of the last
      // synchronisation as it was.
      noteSync()
      return { nuevos: fresh.length }
    }),
  ),
]
