/*
 * Shows in a badge whether a channel is connected. For WhatsApp the state is looked up, and the
 * words and the tone are derived from it separately; the other channels get a fixed badge and no
 * lookup. Once the reply lists numbers, the badge becomes the trigger of a tooltip with the state
 * of each.
 */
import { ExternalLink, TriangleAlert } from 'lucide-react'
import { routeIfKnown } from '@/lib/routes'
import { useLookup } from '@/lib/useLookup'
import type { Channel, NumbersState } from '@/messaging/model/officialInbox'
import { ChannelLogo } from '@/messaging/officialInbox/header/ChannelLogo'
import { getChannelConfig } from '@/messaging/officialInbox/header/channels'
import { Badge, type Tone } from '@/ui/Badge'
import { Tooltip } from '@/ui/Tooltip'

/**
 * Another channel, or a route that isn't known, ends as a null address. The hook is called in
 * those cases too, because React needs the same hooks at each render.
 */
export function useNumbersState(canal: Channel) {
  const address = canal === 'whatsapp' && routeIfKnown('whatsapp.chat-oficial.estado-conexion')
  return useLookup<NumbersState>(address || null)
}

/**
 * Compares the exact text of the server's message, so a change of wording there would turn off the
 * link to the settings. Before any data has come the answer is false.
 */
export const isUnset = (state: NumbersState | undefined) => state?.mensaje === 'No configurado'

/** Whether the channel works: for WhatsApp, which of the company's numbers are connected. */
export function ConnectionState({ canal }: { canal: Channel }) {
  // Stands above the early returns, as a hook may not be skipped when the channel changes.
  const { data, loading } = useNumbersState(canal)
  if (canal !== 'whatsapp') {
    return (
      <Badge tone="success" icon={<ChannelLogo canal={canal} className="size-3.5" />}>
        {getChannelConfig(canal).titleMobile} Activo
      </Badge>
    )
  }
  if (isUnset(data)) {
    return (
      <a
        href="/admin/configuraciones"
        target="_blank"
        rel="noopener noreferrer"
        title="Configurar WhatsApp en Admin Panel"
      >
        <Badge tone="warning" icon={<TriangleAlert className="size-3.5" />}>
          No configurado <ExternalLink className="ml-0.5 inline size-3" aria-hidden />
        </Badge>
      </a>
    )
  }
  const numbers = data?.numeros ?? []
  const words = wordsOf(data, loading)
  const badge = <Badge tone={toneOf(data, loading)}>{words}</Badge>
  // Without numbers a tooltip would have nothing to list, so the badge stays bare.
  if (numbers.length === 0) return badge
  return (
    <Tooltip text={<Numbers numbers={numbers} />}>
      <button
        type="button"
        aria-label={[
          words,
          ...numbers.map(({ nombre, conectado }) => `${nombre}: ${conectado ? '✓' : '✗'}`),
        ].join('\n')}
      >
        {badge}
      </button>
    </Tooltip>
  )
}

/**
 * With 2 of 3 numbers connected this gives "2/3 en línea". With one number or none it says "En
 * línea" if `conectado` is set, else the server's message, and "Desconectado" if that is missing
 * or empty.
 */
function wordsOf(data: NumbersState | undefined, loading: boolean): string {
  if (loading && !data) return 'Verificando...'
  if (data && data.resumen.total > 1) return `${data.resumen.conectados}/${data.resumen.total} en línea`
  return data?.conectado ? 'En línea' : data?.mensaje || 'Desconectado'
}

/**
 * Counts 3 of 3 give success, 2 of 3 warning and 0 of 3 error. A total of 0 must not pass as "all
 * connected", hence the check before the comparison. A lookup that ended without data counts as 0
 * of 0 and gives error.
 */
function toneOf(data: NumbersState | undefined, loading: boolean): Tone {
  // Only the first load counts as checking: while newer data is fetched, the tone goes on
  // following the data at hand.
  if (loading && !data) return 'warning'
  const { conectados, total } = data?.resumen ?? { conectados: 0, total: 0 }
  if (total > 0 && conectados === total) return 'success'
  return conectados > 0 ? 'warning' : 'error'
}

/**
 * The content of the tooltip. It uses spans throughout, laid out by classes, and a star marks the
 * default number.
 */
function Numbers({ numbers }: { numbers: NumbersState['numeros'] }) {
  return (
    <span className="block py-0.5">
      <b className="font-semibold">Estado de números</b>
      {numbers.map(({ id, nombre, conectado, es_predeterminado }) => (
        <span key={id} className="flex justify-between gap-4">
          <span>
            {nombre}
            {es_predeterminado && ' ★'}
          </span>
          <span>{conectado ? '● Conectado' : '○ Desconectado'}</span>
        </span>
      ))}
    </span>
  )
}
