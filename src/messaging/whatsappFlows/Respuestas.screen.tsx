/*
 * Shows the answers given to one WhatsApp flow as a filtered, paged list, with a dialog for the
 * data of a single answer. The search and the filter work through the list state that
 * useServerList returns, while the rows themselves are the `respuestas` prop. The only local state
 * is the record under view: a row's button sets it and closing the dialog clears it. In the dialog
 * the data is printed as indented JSON, cut into blocks so that a very long answer stays cheap to
 * draw.
 */
import { Head } from '@inertiajs/react'
import { CircleCheck, Clock, Download } from 'lucide-react'
import { useState } from 'react'
import { counted, formatDateTime } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import type { FlowResponseRecord, WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { FlowIcon } from '@/messaging/whatsappFlows/FlowIcon'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { Dialog } from '@/ui/Dialog'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

const moment = (value: string | null | undefined) => formatDateTime(value, '-')

/**
 * Asks for `completado` alone, so a whole record fits as its props: the table uses it directly as
 * a cell, and the dialog passes just the one field.
 */
const CompletionBadge = ({ completado }: Pick<FlowResponseRecord, 'completado'>) =>
  completado ? (
    <Badge tone="success" icon={<CircleCheck />}>
      Completado
    </Badge>
  ) : (
    <Badge icon={<Clock />}>En progreso</Badge>
  )

type RespuestasProps = {
  flow: Pick<WhatsAppFlowRecord, 'id' | 'name'>
  respuestas: LinkedData<FlowResponseRecord>
  filtros?: Filters
}

export default function Respuestas({ flow, respuestas, filtros = {} }: RespuestasProps) {
  const title = `Respuestas: ${flow.name}`
  // Undefined means that the dialog is closed. It holds the record itself, not its id, so the
  // dialog doesn't have to look it up in the rows again.
  const [shown, setShown] = useState<FlowResponseRecord>()
  const list = useServerList(route('whatsapp.flows-meta.respuestas', flow.id), filtros, { wait: 300 })
  const columns: Column<FlowResponseRecord>[] = [
    {
      key: 'from_phone',
      header: 'Teléfono',
      phone: 'title',
      // The plus sign is put on for display, here and in the dialog, so `from_phone` is expected
      // to come without one.
      cell: ({ from_phone }) => <span className="font-mono">+{from_phone}</span>,
    },
    { key: 'estado', header: 'Estado', phone: 'corner', cell: CompletionBadge },
    { key: 'current_screen', header: 'Pantalla actual', cell: ({ current_screen }) => current_screen || '-' },
    { key: 'created_at', header: 'Fecha inicio', cell: ({ created_at }) => moment(created_at) },
    { key: 'completed_at', header: 'Fecha completado', cell: ({ completed_at }) => moment(completed_at) },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      cell: answer => (
        <Button variant="ghost" size="small" onClick={() => setShown(answer)}>
          Ver datos
        </Button>
      ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={counted(respuestas.total ?? 0, 'respuesta registrada', 'respuestas registradas')}
          icon={<FlowIcon />}
          backHref={route('whatsapp.flows-meta.show', flow.id)}
          backLabel="Volver al flow"
          actions={[
            {
              label: 'Exportar CSV',
              icon: <Download />,
              variant: 'outline',
              external: true,
              href: route('whatsapp.flows-meta.respuestas.exportar', flow.id),
            },
          ]}
        />
      }
    >
      <Head title={title} />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por teléfono..." />
        <SelectFilter
          list={list}
          name="completado"
          all="Todos"
          options={[
            { value: 'true', label: 'Completados' },
            { value: 'false', label: 'En progreso' },
          ]}
        />
      </ListFilters>
      <DataTable
        label="Respuestas"
        rows={respuestas.data}
        rowKey={({ id }) => id}
        columns={columns}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={FlowIcon}
            none="No hay respuestas registradas"
            purpose="Aparecen aquí cuando un cliente llena el formulario."
          />
        }
      />
      <LinkPager data={respuestas} />
      <Dialog
        open={shown !== undefined}
        onOpenChange={isOpen => isOpen || setShown(undefined)}
        title="Detalle de respuesta"
        description={shown && `Teléfono: +${shown.from_phone}`}
      >
        {shown && <AnswerDetail answer={shown} />}
      </Dialog>
    </AppLayout>
  )
}

/**
 * A piece is cut at the first line break found from 6000 characters on, and after 12000 at the
 * latest.
 */
const PIECE = 6000

/** Of a long answer the browser lays out only what is in sight. Short ones are one piece; lines stay whole if they can. */
function piecesOf(text: string): string[] {
  const pieces: string[] = []
  // With breaks at 5990 and 6010, the first piece is characters 0 to 6009 and the next one starts
  // at 6011. With 20000 characters and no break, the pieces are 12000 and 8000 long. Empty text
  // gives no piece.
  for (let start = 0; start < text.length; ) {
    const line = text.indexOf('\n', start + PIECE)
    const end = line < 0 || line > start + 2 * PIECE ? start + 2 * PIECE : line
    pieces.push(text.slice(start, end))
    // The break itself is dropped, since each piece is drawn as a block and so starts a new line
    // anyway; kept, it would add an empty line. A cut inside a line drops nothing.
    start = text[end] === '\n' ? end + 1 : end
  }
  return pieces
}

/**
 * Anything falsy in `response_data` reads as no data, while an empty object still prints as {}.
 * The pieces keep their order within one answer, so their place serves as key. The spans must be
 * blocks, because `content-visibility` has no effect on plain inline elements; 30rem stands in for
 * the height of one not drawn yet.
 */
const AnswerDetail = ({ answer }: { answer: FlowResponseRecord }) => (
  <div className="flex flex-col gap-4">
    <div className="flex flex-wrap gap-2">
      <CompletionBadge completado={answer.completado} />
      {answer.current_screen && <Badge>Pantalla: {answer.current_screen}</Badge>}
    </div>
    <div>
      <p className="mb-1 font-medium">Datos recopilados:</p>
      <pre
        {...scrollsByKeyboard}
        className="wrap-anywhere max-h-72 overflow-y-auto whitespace-pre-wrap rounded-md bg-muted p-3 text-xs"
      >
        {answer.response_data
          ? piecesOf(JSON.stringify(answer.response_data, null, 2)).map((piece, place) => (
              <span
                key={place}
                className="block [contain-intrinsic-size:auto_30rem] [content-visibility:auto]"
              >
                {piece}
              </span>
            ))
          : 'Sin datos registrados'}
      </pre>
    </div>
    <div className="grid gap-2 text-muted-foreground phone:grid-cols-2">
      <p>Fecha inicio: {moment(answer.created_at)}</p>
      <p>Fecha completado: {moment(answer.completed_at)}</p>
    </div>
  </div>
)
