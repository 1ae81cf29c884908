/*
 * Describes what the call centre sends about voicemail, campaigns, web chat and text messages,
 * with a vocabulary for the types of campaign. Nearly all fields are optional, so whoever shows
 * them needs a fallback.
 */
import { defineVocabulary } from '@/ui/vocabulary'

export type CentralMailbox = {
  id: number
  name?: string | null
  mailbox?: string | null
  email?: string | null
  context?: string | null
  fullname?: string | null
}
/**
 * `origdate`, `createdAt` and `created_at` may each be missing, so none can be relied on alone.
 */
export type CentralVoicemailMessage = {
  id: number
  read?: boolean
  callerid?: string | null
  from?: string | null
  duration?: number | null
  origdate?: string | null
  createdAt?: string | null
  created_at?: string | null
  mailboxuser?: string | null
}

export type CentralCampaign = { id: number; name?: string | null; active?: boolean }

/** In the order in which they are asked for. */
export const campaignTypes = defineVocabulary({
  ivr: { label: 'IVR', tone: 'info' },
  preview: { label: 'Preview', tone: 'neutral' },
  progressive: { label: 'Progressive', tone: 'primary' },
  predictive: { label: 'Predictive', tone: 'error' },
})

/**
 * Here even `id` may be missing, unlike in a campaign or a mailbox, so it can't serve as a list
 * key by itself.
 */
export type CentralChatWebsite = {
  id?: number
  name?: string | null
  domain?: string | null
  url?: string | null
  active?: boolean
}
/**
 * `contact` and `lastMessage` can be null as a whole, and so can the text inside them.
 */
export type CentralChatInteraction = {
  id?: number
  contact?: { name?: string | null } | null
  status?: string | null
  lastMessage?: { body?: string | null } | null
}
export type CentralCannedAnswer = {
  id?: number
  key?: string | null
  name?: string | null
  value?: string | null
  content?: string | null
}

export type CentralSmsAccount = {
  id: number
  name?: string | null
  phone?: string | null
  number?: string | null
  active?: boolean
}
export type CentralSmsMessage = {
  id?: number
  /** `inbound` for received ones; everything else was sent. */
  direction?: string | null
  from?: string | null
  to?: string | null
  body?: string | null
  createdAt?: string | null
  created_at?: string | null
}
