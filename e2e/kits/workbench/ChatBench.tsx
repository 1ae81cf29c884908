/*
 * Feeds the endless list with a conversation that grows at both ends. Messages are calculated from
 * their ids, which run without gaps, so older ones count down below zero and new ones count up
 * from the last.
 */
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { EndlessList } from '@/ui/EndlessList'

const count = Number(new URLSearchParams(location.search).get('count') ?? 200)
const WORDS = 'El terminal no lee tarjetas desde ayer en la tarde y el comercio pide una visita hoy mismo. '

type Message = { id: number; texto: string; propio: boolean }
/**
 * The same id always gives the same text, with lengths that vary. Id 3 repeats the sentence twice
 * and cuts it at 20 + 111 = 131 characters. `Math.abs` is needed for older ids: a negative
 * remainder could make `repeat` throw.
 */
const message = (id: number): Message => ({
  id,
  texto: `${id}. ${WORDS.repeat(1 + ((Math.abs(id) * 7) % 5))}`.slice(0, 20 + ((Math.abs(id) * 37) % 400)),
  propio: id % 3 === 0,
})
const from = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => message(first + index))

export function ChatBench() {
  const [messages, setMessages] = useState(() => from(1, count))
  const [target, setTarget] = useState<number | null>(null)
  // Starting at id 1 this adds -49 to 0. The list stops asking once the first id is -200 or lower,
  // which happens at -249; the button has no such limit.
  const older = () => setMessages(all => [...from(all[0]!.id - 50, 50), ...all])
  return (
    <div className="flex h-[calc(100dvh-2rem)] max-w-2xl flex-col gap-3">
      <div className="flex gap-2">
        <Button variant="outline" onClick={() => setMessages(all => [...all, message(all.at(-1)!.id + 1)])}>
          Llega uno
        </Button>
        <Button variant="outline" onClick={older}>
          Anteriores
        </Button>
        <Button variant="outline" onClick={() => setTarget(20)}>
          Ir al 20
        </Button>
      </div>
      <EndlessList
        label="Conversación"
        className="card min-h-0 flex-1 overflow-hidden"
        items={messages}
        target={target}
        onOlder={messages[0]!.id > -200 ? older : undefined}
      >
        {({ texto, propio }) => (
          <div className="px-3 py-1">
            <p
              className={`w-fit max-w-4/5 rounded-lg px-3 py-2 ${propio ? 'ml-auto bg-primary-soft' : 'bg-muted'}`}
            >
              {texto}
            </p>
          </div>
        )}
      </EndlessList>
    </div>
  )
}
