import { now, nowIso, whenClockMoves } from './clock'
import { due } from './due'
import { refused } from './refusals'

type OutsideService<Asked, Answer> = {
  /** Waits for the answer within the request. A refusal ends it with the service's text. */
  ask(asked: Asked): Promise<Answer>
  /** Goes on at once; `answered` hears the outcome later, after a restart too. */
  send(asked: Asked): void
}

type Outcome<Answer> = { answer: Answer } | { refusal: string }

type OutsideOptions<Asked, Answer> = {
  /** How long it takes, in ms. */
  after: number
  answer: (asked: Asked) => Answer
  /** The text with which it turns something down, such as a tax number that nobody has. */
  refuses?: (asked: Asked) => string | undefined
  answered?: (asked: Asked, outcome: Outcome<Answer>) => void
}

/** Stands in for a service that isn't here: the tax office, a payment gateway, a messenger's approval of texts. */
export function outside<Asked extends object, Answer>(
  name: string,
  { after, answer, refuses, answered }: OutsideOptions<Asked, Answer>,
): OutsideService<Asked, Answer> {
  const outcomeFor = (asked: Asked): Outcome<Answer> => {
    const refusal = orderedRefusal(name) ?? refuses?.(asked)
    return refusal === undefined ? { answer: answer(asked) } : { refusal }
  }
  const answers = due<Asked>(`servicio:${name}`, asked => answered?.(asked, outcomeFor(asked)))
  return {
    async ask(asked) {
      await untilPassed(after)
      const outcome = outcomeFor(asked)
      if ('refusal' in outcome) throw refused(outcome.refusal)
      return outcome.answer
    },
    send: asked => void answers.at(new Date(now() + after).toISOString(), asked),
  }
}

type Waiting = { until: string; goOn: () => void }
const waiting = new Set<Waiting>()

/** By the server's clock: tests needn't wait. */
function untilPassed(milliseconds: number): Promise<void> {
  return new Promise(resolve => {
    const one = { until: new Date(now() + milliseconds).toISOString(), goOn }
    const timer = setTimeout(goOn, milliseconds)
    function goOn() {
      clearTimeout(timer)
      waiting.delete(one)
      resolve()
    }
    waiting.add(one)
  })
}

whenClockMoves(() => {
  for (const { until, goOn } of waiting) if (until <= nowIso()) goOn()
})

let orders: { service: string; refusal: string }[] = []

/** Tests decide that the next answer of a service is a refusal. */
export const orderRefusal = (service: string, refusal: string) => void orders.push({ service, refusal })
export const forgetOrders = () => {
  orders = []
}

function orderedRefusal(service: string): string | undefined {
  const order = orders.find(order => order.service === service)
  orders = orders.filter(other => other !== order)
  return order?.refusal
}
