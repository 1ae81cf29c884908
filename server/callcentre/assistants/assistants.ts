/*
 * Serves the page of the assistants, the catalogue that lists and adds them, and a route that puts
 * a message to one of them. The catalogue gets no `can`, so it makes no routes to change or delete
 * an assistant.
 */
import { outside } from '../../core/outside'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { max, optional, required, validate } from '../../core/validation'
import { catalogue } from '../centre/catalogue'
import { demandConnection } from '../centre/connection'
import { MAY } from '../permissions'
import { assistants } from '../records'

const permission = MAY.manageAssistants

type Question = { name: string; instructions?: string | null; message: string }

/** The model behind the assistants. */
const model = outside<Question, string>('asistente', {
  after: 700,
  answer: ({ name, instructions, message }) =>
    `Soy ${name}. Preguntaste: «${message}». ${
      instructions ? `Respondo según mis instrucciones: ${instructions}` : 'Todavía no tengo instrucciones.'
    }`,
})

export default [
  get('admin.central.assistants.index', { permission }, () =>
    page('callcentre/assistants/CentralAssistantsPage'),
  ),
  ...catalogue('admin.central.api.ai.assistants', {
    permission,
    records: assistants,
    param: 'assistantId',
    rules: { name: [required, max(120)], instructions: [optional, max(5000)], model: [required, max(60)] },
  }),
  post(
    'admin.central.api.ai.assistants.message',
    { path: '/admin/central/api/ai/assistants/{assistantId}/message', permission },
    async ({ params }) => {
      // An unknown assistant ends the request first, before the connection or the message is
      // looked at.
      const { name, instructions } = assistants.findOrFail(params.assistantId)
      // The reply carries `response` instead of `data`, so this route is not wrapped in answered()
      // and has to demand the connection itself.
      demandConnection()
      const { message } = validate({ message: [required, max(4000)] }, { labels: { message: 'mensaje' } })
      return { success: true, response: await model.ask({ name, instructions, message }) }
    },
  ),
]
