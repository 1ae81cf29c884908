/*
 * Fills the conversation pane with a short presentation of the active channel: its logo on a
 * gradient, a title, two lines of text and a few features. The texts and colours come from one
 * table keyed by channel, and the component only lays them out, so a change of wording belongs in
 * the table. The logo is drawn plain, because its own colour would be lost on a gradient of
 * similar colours; it takes the white of the circle around it.
 */
import { Bot, Check, Heart, Image, Lock, type LucideIcon, MessagesSquare, Zap } from 'lucide-react'
import type { Channel } from '@/messaging/model/officialInbox'
import { ChannelLogo } from '@/messaging/officialInbox/header/ChannelLogo'

/**
 * What differs between the channels; the layout is the same for each of them.
 */
type Words = {
  title: string
  /**
   * Exactly two, since the component places them by index with a line break in between.
   */
  lines: [string, string]
  /**
   * An icon component, not an element, with its text. The text also serves as the React key, so it
   * must not occur twice within one channel.
   */
  features: [LucideIcon, string][]
  /**
   * A CSS value for the `background` style, not a class name.
   */
  gradient: string
  /**
   * Tints the icons of the features through a style as well. In each entry it is the colour with
   * which the gradient starts, so the two should change together.
   */
  color: string
}

/**
 * Typed by Channel, so a new channel can't be added to the model without its words here.
 */
const WORDS: Record<Channel, Words> = {
  whatsapp: {
    title: 'WhatsApp Business',
    lines: [
      'Envía y recibe mensajes sin tener que mantener tu teléfono conectado.',
      'Usa WhatsApp en hasta 4 dispositivos vinculados y 1 teléfono a la vez.',
    ],
    features: [
      [Lock, 'Cifrado de extremo a extremo'],
      [Check, 'API oficial de WhatsApp'],
      [Zap, 'Respuestas rápidas y templates'],
    ],
    gradient: 'linear-gradient(135deg, #25d366, #128c7e)',
    color: '#25d366',
  },
  messenger: {
    title: 'Facebook Messenger',
    lines: [
      'Gestiona conversaciones de tu página de Facebook.',
      'Responde a tus clientes directamente desde esta plataforma.',
    ],
    features: [
      [MessagesSquare, 'Mensajería directa con clientes'],
      [Bot, 'Respuestas automáticas'],
      [Zap, 'Respuestas rápidas'],
    ],
    gradient: 'linear-gradient(135deg, #0084FF, #00C6FF)',
    color: '#0084FF',
  },
  instagram: {
    title: 'Instagram Direct',
    lines: [
      'Gestiona los mensajes directos de tu cuenta de Instagram.',
      'Responde a consultas y mantén la comunicación con tus seguidores.',
    ],
    features: [
      [Image, 'Soporte de imágenes y multimedia'],
      [Heart, 'Conecta con tu audiencia'],
      [Zap, 'Respuestas rápidas'],
    ],
    gradient: 'linear-gradient(135deg, #E4405F, #FCAF45)',
    color: '#E4405F',
  },
}

/** In the place of a conversation, while none is open. */
export function EmptyState({ canalActivo = 'whatsapp' }: { canalActivo?: Channel }) {
  const { title, lines, features, gradient, color } = WORDS[canalActivo] ?? WORDS.whatsapp
  return (
    <div className="flex min-w-0 flex-1 flex-col items-center justify-center gap-4 p-6 text-center">
      <span
        className="flex size-20 items-center justify-center rounded-full text-white"
        style={{ background: gradient }}
      >
        <ChannelLogo canal={canalActivo} plain className="size-11" />
      </span>
      <h3 className="font-semibold text-lg">{title}</h3>
      <p className="text-muted-foreground">
        {lines[0]}
        <br />
        {lines[1]}
      </p>
      <ul className="flex flex-wrap justify-center gap-x-6 gap-y-2 text-muted-foreground">
        {features.map(([Icon, text]) => (
          <li key={text} className="flex items-center gap-2">
            <Icon className="size-4" style={{ color }} aria-hidden /> {text}
          </li>
        ))}
      </ul>
    </div>
  )
}
