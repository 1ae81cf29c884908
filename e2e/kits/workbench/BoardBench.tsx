/*
 * Shows a board of deals and a sortable list with a parent that owns the data, as a real screen
 * would. The components report a move with the new order of ids; the bench rebuilds its state from
 * that order and passes it back down. What happened last, or the present order, is printed in an
 * `output` element where a test can read it.
 */
import { useState } from 'react'
import { Board } from '@/ui/Board'
import { Button } from '@/ui/Button'
import { TwoLines } from '@/ui/DataTable'
import { Input } from '@/ui/Field'
import { SortableList } from '@/ui/SortableList'

const STAGES = [
  { id: 1, title: 'Nuevo', tone: 'info' },
  { id: 2, title: 'Contactado', tone: 'primary' },
  { id: 3, title: 'Propuesta', tone: 'warning' },
  { id: 4, title: 'Ganado', tone: 'success' },
  { id: 5, title: 'Perdido', tone: 'error' },
] as const

type Deal = { id: number; titulo: string; empresa: string; etapa_id: number }

const count = Number(new URLSearchParams(location.search).get('count') ?? 12)
/**
 * Every seventh deal, starting with the first, has a long company name to try the wrapping. Stages
 * go 1 to 4 in turn, so deal 6 (index 5) is in stage 2, and stage 5 starts empty.
 */
const DEALS: Deal[] = Array.from({ length: count }, (_, index) => ({
  id: index + 1,
  titulo: `Negocio ${index + 1}`,
  empresa: index % 7 ? 'Comercial Andes' : 'Sociedad de Inversiones y Rentas del Pacífico Sur Limitada',
  etapa_id: (index % 4) + 1,
}))

/** Answers like a server: the order it was sent, a while later. Column "Perdido" refuses. */
export function BoardBench() {
  const [deals, setDeals] = useState(DEALS)
  const [news, setNews] = useState('')
  const save = async (deal: Deal, column: number, order: (string | number)[]) => {
    await new Promise(resolve => setTimeout(resolve, 50))
    // Written before the refusal below, so a refused move is reported too. Only the first six ids
    // are shown.
    setNews(`${deal.titulo} → ${column} [${order.slice(0, 6).join(' ')}]`)
    if (column === 5) return false
    // Works on the deals as they are after the wait, so one that arrived meanwhile is kept. Cards
    // named in `order` take the target column and go to the end in that order; the others keep
    // their places. Every id in `order` must exist among the deals.
    setDeals(deals => {
      const there = order.map(id => ({ ...deals.find(deal => deal.id === id)!, etapa_id: column }))
      return [...deals.filter(({ id }) => !order.includes(id)), ...there]
    })
  }
  // Puts the newcomer first, in the stage of the first deal, to show what the board does when
  // cards change from outside.
  const arrive = () => setDeals(deals => [{ ...DEALS[0]!, id: 9999, titulo: 'Recién llegado' }, ...deals])
  return (
    <>
      <div className="flex items-center gap-3 pb-3">
        <Button variant="outline" onClick={arrive}>
          Llega otro
        </Button>
        <output>{news}</output>
      </div>
      <Board
        stacked={new URLSearchParams(location.search).has('stacked')}
        label="Negocios por etapa"
        columns={[...STAGES]}
        cards={deals}
        columnOf={deal => deal.etapa_id}
        nameOf={deal => deal.titulo}
        canMove={deal => deal.id !== 4}
        onOpen={deal => setNews(`Abierto: ${deal.titulo}`)}
        onMove={(deal, { column, order }) => save(deal, Number(column), order)}
      >
        {deal => <TwoLines first={deal.titulo} second={deal.empresa} />}
      </Board>
    </>
  )
}

const QUESTIONS = ['¿Está conectado?', '¿Imprime?', '¿Lee tarjetas?', '¿Firmó el cliente?'].map(
  (texto, index) => ({ id: index + 1, texto }),
)

/** A form that keeps the order itself. */
export function ListBench() {
  // `order` holds ids, so each move looks the questions up again and stores them in the new
  // sequence, which the `output` prints.
  const [questions, setQuestions] = useState(QUESTIONS)
  return (
    <div className="max-w-lg">
      <SortableList
        label="Preguntas"
        items={questions}
        nameOf={question => question.texto}
        onMove={(_question, { order }) =>
          setQuestions(questions => order.map(id => questions.find(question => question.id === id)!))
        }
      >
        {question => <Input defaultValue={question.texto} aria-label={`Pregunta ${question.id}`} />}
      </SortableList>
      <output className="mt-4 block">{questions.map(({ id }) => id).join(' ')}</output>
    </div>
  )
}
