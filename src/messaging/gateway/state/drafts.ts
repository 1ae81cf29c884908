import { chatNumber } from '@/lib/phones'
import type { GatewayConversation } from '@/messaging/model/gateway'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'

type WithPhone = Pick<GatewayConversation, 'telefono'>

/**
 * What belongs to a conversation on this device goes by its number: one that begins here gets its id with the first
 * message.
 */
export const numberOf = ({ telefono }: WithPhone): string => chatNumber(telefono)

/** What is half written waits in its own conversation. */
export const drafts = keptInput('textmebot', '')
export const useDraft = (conversation: WithPhone): string => useKeptInput(drafts, numberOf(conversation))

const LINE = 'textmebot '
/** Where its unsent messages wait. */
export const lineOf = (conversation: WithPhone): string => LINE + numberOf(conversation)
/** The number of its conversation, if it is one of this inbox. */
export const numberOfLine = (line: string) => (line.startsWith(LINE) ? line.slice(LINE.length) : undefined)
