/*
 * Holds the fixed texts of each channel and answers which channels exist. The table is the one
 * source for both, so the list of channels follows from its keys. One lookup is strict and gives
 * undefined for an unknown name, the other always finds a set of texts.
 */
import type { Channel } from '@/messaging/model/officialInbox'

type ChannelConfig = {
  title: string
  titleMobile: string
  subtitle: string
  /** Of the document. */
  headTitle: string
  configTitle: string
}

const CONFIGS: Record<Channel, ChannelConfig> = {
  whatsapp: {
    title: 'WhatsApp Oficial',
    titleMobile: 'WhatsApp',
    subtitle: 'Gestión de conversaciones WhatsApp',
    headTitle: 'WhatsApp Oficial - Chat',
    configTitle: 'Configuración de WhatsApp y Autoasignación',
  },
  messenger: {
    title: 'Facebook Messenger',
    titleMobile: 'Messenger',
    subtitle: 'Gestión de conversaciones Messenger',
    headTitle: 'Messenger - Chat',
    configTitle: 'Configuración de Messenger y Autoasignación',
  },
  instagram: {
    title: 'Instagram Direct',
    titleMobile: 'Instagram',
    subtitle: 'Gestión de conversaciones Instagram',
    headTitle: 'Instagram Direct - Chat',
    configTitle: 'Configuración de Instagram y Autoasignación',
  },
}

/**
 * In the order of the table above, which is also the order of the tabs.
 */
export const CHANNELS = Object.keys(CONFIGS) as Channel[]

/** The channel that an address names. */
export const knownChannel = (name: string | null): Channel | undefined =>
  CHANNELS.find(known => known === name)

/**
 * Takes any string and falls back to WhatsApp's texts. Checking for an own key matters for a name
 * such as "toString", which a plain index would find on the prototype.
 */
export const getChannelConfig = (canal: string): ChannelConfig =>
  Object.hasOwn(CONFIGS, canal) ? CONFIGS[canal as Channel] : CONFIGS.whatsapp
