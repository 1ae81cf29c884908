/*
 * Collects pieces by their codes and posts them as one movement. A code goes from the field to
 * `codes`, which looks it up on the server: one match enters the form's `items`, several open a
 * doubt that is settled on the page, and none gives an error verdict. Submitting is disabled while
 * lookups wait or doubts are open, and lost codes have to be confirmed first. The log of codes is
 * cleared only once the write is done.
 */
import { Head } from '@inertiajs/react'
import { ArrowLeftRight, Trash2 } from 'lucide-react'
import { memo, useState } from 'react'
import { type EquipmentRecord, movementKinds } from '@/fieldservice/model/equipment'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { CodeField } from '@/shell/codes/CodeField'
import { CodeLog } from '@/shell/codes/CodeLog'
import { type CodeVerdict, useCodes } from '@/shell/codes/useCodes'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { SubmitBar } from '@/shell/forms/FormCard'
import { isDone } from '@/shell/forms/judgedWrite'
import { ListError } from '@/shell/forms/ListError'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { WaitingFields } from '@/shell/forms/WaitingFields'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/** What the list keeps of a piece; `ubicacion_id` is where it was when somebody scanned it. */
type Scanned = { equipo_id: number; ubicacion_id: number | null; codigo: string; que: string; donde: string }

/**
 * Reduces a record to what a row shows and the request needs. Missing parts are dropped before
 * joining, so a type "Router" without a model and with serial "A1" gives "Router · A1", and a
 * piece with none of the three gives an empty string. A missing place stays null for the request
 * but reads "Sin ubicación" in the row.
 */
const scanned = (piece: EquipmentRecord): Scanned => ({
  equipo_id: piece.id,
  ubicacion_id: piece.ubicacion_id ?? null,
  codigo: piece.codigo_interno,
  que: [piece.tipo_equipo?.nombre, piece.modelo, piece.numero_serie].filter(Boolean).join(' · '),
  donde: piece.ubicacion?.nombre ?? 'Sin ubicación',
})

/** Several pieces have the scanned code. It is asked about on the page: in a dialog the next scan would press a button. */
type Doubt = { code: string; pieces: EquipmentRecord[] }

/**
 * The kinds for which a place is marked as required; `transferencia` is in both lists because it
 * has two ends. The lists drive the mark and the hint in `place`, not which fields are shown: both
 * places are there for every kind.
 */
const NEEDS_ORIGIN = ['egreso', 'transferencia']
/**
 * The form starts as `ingreso`, so at first the destination is the required one.
 */
const NEEDS_DESTINATION = ['ingreso', 'devolucion', 'transferencia']

export default function MovimientoCreate({
  ubicaciones = [],
}: {
  /** Those that were given up are left, and nothing goes there. */
  ubicaciones?: { id: number; nombre: string; activo?: boolean }[]
}) {
  const empresa = useTenantId()
  // Place ids are strings because a select deals in strings, and '' means that nothing is chosen.
  // The cast gives the empty `items` its element type.
  const form = useWriteForm(() => ({
    tipo: 'ingreso',
    origen_id: '',
    destino_id: '',
    guia_despacho_numero: '',
    observaciones: '',
    items: [] as Scanned[],
  }))
  const { fields, errors, change, send, busy } = form
  // Kept beside the form's fields, so an unsettled code is never part of the data that is sent.
  const [doubts, setDoubts] = useState<Doubt[]>([])

  // Adds a piece or refreshes the entry it already has, and returns the verdict for the log. A
  // lookup with one match and a click in a doubt both end here; the click makes no use of the
  // verdict.
  const add = (piece: EquipmentRecord): CodeVerdict => {
    // Serves only the wording of the verdict. The list itself is decided inside `change` from the
    // state handed to it, so two lookups that end close together neither lose a piece nor add one
    // twice.
    const isKnown = fields.items.some(({ equipo_id }) => equipo_id === piece.id)
    change(now => {
      // A piece keeps its position when it is scanned again. With pieces 4 and 9 in the list, 9 is
      // found at index 1 and replaced there in a copy, while 12 gives -1 and is appended as the
      // third.
      const known = now.items.findIndex(({ equipo_id }) => equipo_id === piece.id)
      // Scanned again it is where somebody has put it meanwhile.
      return { items: known < 0 ? [...now.items, scanned(piece)] : now.items.with(known, scanned(piece)) }
    })
    // `||` and not `??`, because `que` is an empty string when the piece has no type, model or
    // serial.
    return isKnown
      ? { tone: 'warning', text: 'Ya está en la lista' }
      : { tone: 'success', text: scanned(piece).que || 'Agregado' }
  }
  // The returned verdict belongs to the code just taken. A call that fails is not caught here, so
  // the rejection passes on to `useCodes`.
  const codes = useCodes(async code => {
    const address = route('fieldservice.inventario.equipos.buscar', { empresa, codigo: code })
    const found = await call<EquipmentRecord[]>('GET', address)
    if (found.length === 0) return { tone: 'error', text: 'Ningún equipo tiene este código ni esta serie' }
    if (found.length === 1) return add(found[0]!)
    // An open doubt about the same code is replaced instead of doubled, since the code is both the
    // key of its alert and what `settle` removes it by.
    setDoubts(doubts => [...doubts.filter(doubt => doubt.code !== code), { code, pieces: found }])
    return { tone: 'warning', text: `${found.length} equipos lo usan: elige uno más abajo` }
  })

  // Works by the piece's id and not by its position, which shifts as other rows are removed.
  const remove = (piece: number) =>
    change(now => ({ items: now.items.filter(({ equipo_id }) => equipo_id !== piece) }))

  const list = route('fieldservice.inventario.movimientos.index', empresa)
  // Builds the select for either end. A place counts as inactive only when `activo` is exactly
  // `false`, so one without the flag stays a valid destination; as origin an inactive place is
  // kept and labelled. The hint needs both an empty list and a required end: for an `ingreso`
  // without places it appears under the destination alone.
  const place = (name: 'origen_id' | 'destino_id', label: string, needed: string[]) => (
    <Field
      label={label}
      required={needed.includes(fields.tipo)}
      hint={
        ubicaciones.length === 0 &&
        needed.includes(fields.tipo) && (
          <NothingToChoose
            prop="ubicaciones"
            permission="gestionar inventario field service"
            href={route('fieldservice.inventario.ubicaciones.create', empresa)}
            linkText="Crea la primera"
          >
            Todavía no hay ubicaciones.
          </NothingToChoose>
        )
      }
      error={errors[name]}
    >
      <NativeSelect
        value={fields[name]}
        options={[
          { value: '', label: '—' },
          ...ubicaciones
            .filter(({ activo }) => activo !== false || name === 'origen_id')
            .map(({ id, nombre, activo }) => ({
              value: String(id),
              label: activo === false ? `${nombre} (inactiva)` : nombre,
            })),
        ]}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  const submit = async () => {
    // Lost codes never became items, so the movement would go out without them. An entry may still
    // lack a verdict, hence the `?.`.
    const unknown = codes.entries.filter(({ verdict }) => verdict?.isLost).length
    const question = {
      title: `¿Registrar sin ${counted(unknown, 'código')}?`,
      description: 'Sin conexión no se pudo buscar a qué equipo corresponde.',
      confirmText: 'Registrar así',
    }
    // With no lost code the dialog is skipped altogether. A refusal returns before anything is
    // sent, so the list and the log stay as they were.
    if (unknown > 0 && !(await ask(question))) return
    // The items are cut down to the id and the place at scan time; the other texts only serve the
    // rows. The mapping keeps their order, which the errors by position rely on.
    const outcome = await send('POST', route('fieldservice.inventario.movimientos.store', empresa), {
      data: {
        ...fields,
        items: fields.items.map(({ equipo_id, ubicacion_id }) => ({ equipo_id, ubicacion_id })),
      },
    })
    // After a write that isn't done the log stays, so the user still sees which codes were lost.
    if (isDone(outcome)) codes.clear()
  }
  return (
    <AppLayout
      header={<PageHeader title="Nuevo Movimiento" icon={<ArrowLeftRight />} actions={[backAction(list)]} />}
    >
      <Head title="Nuevo Movimiento" />
      <form
        noValidate
        className="flex max-w-4xl flex-col gap-4"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a page.
          event.preventDefault()
          void submit()
        }}
      >
        {form.draft && <DraftNotice {...form.draft} />}
        <WaitingFields of={form.waiting}>
          <Card title="Movimiento" className="grid gap-4 phone:grid-cols-2">
            <Field label="Tipo" required error={errors.tipo}>
              <NativeSelect
                value={fields.tipo}
                options={movementKinds.options}
                onChange={event => change({ tipo: event.target.value })}
              />
            </Field>
            <Field label="Guía de despacho" error={errors.guia_despacho_numero}>
              <Input
                value={fields.guia_despacho_numero}
                onChange={event => change({ guia_despacho_numero: event.target.value })}
              />
            </Field>
            {place('origen_id', 'Origen', NEEDS_ORIGIN)}
            {place('destino_id', 'Destino', NEEDS_DESTINATION)}
            <Field label="Observaciones" error={errors.observaciones} className="col-span-full">
              <Textarea
                rows={2}
                value={fields.observaciones}
                onChange={event => change({ observaciones: event.target.value })}
              />
            </Field>
          </Card>
          <CodeField
            aria-label="Código o serie"
            placeholder="Escanea o escribe un código o una serie"
            onCode={codes.take}
          />
          <CodeLog codes={codes} />
          <section className="card" aria-label="Equipos">
            <p className="border-border border-b p-3 font-semibold">Equipos ({fields.items.length})</p>
            <ListError errors={errors} list="items" className="p-3" />
            <ul className="divide-y divide-border">
              {fields.items.map((item, index) => {
                // Errors on pieces are keyed by position: `items.2.equipo_id` belongs to the third
                // row. The cast allows a key that is built while rendering.
                const complaint = (errors as Record<string, string>)[`items.${index}.equipo_id`]
                return <ScannedRow key={item.equipo_id} item={item} complaint={complaint} onRemove={remove} />
              })}
            </ul>
          </section>
          {doubts.map(({ code, pieces }) => {
            // Shared by the choice of a piece and by "Ninguno", which closes the doubt without
            // adding anything. Once the last doubt is gone it no longer holds back the submit
            // button.
            const settle = () => setDoubts(doubts => doubts.filter(doubt => doubt.code !== code))
            return (
              <Alert key={code} tone="warning">
                <p>
                  ¿Qué equipo con el código <b className="font-mono">{code}</b> se mueve?
                </p>
                <div className="mt-2 flex flex-wrap gap-2">
                  {pieces.map(piece => (
                    <Button
                      key={piece.id}
                      variant="outline"
                      onClick={() => {
                        add(piece)
                        settle()
                      }}
                    >
                      {piece.codigo_interno} · {scanned(piece).que}
                    </Button>
                  ))}
                  <Button variant="ghost" onClick={settle}>
                    Ninguno
                  </Button>
                </div>
              </Alert>
            )
          })}
          <SubmitBar
            cancelHref={list}
            submitText="Registrar Movimiento"
            busyText="Guardando..."
            busy={busy}
            disabled={codes.waiting > 0 || doubts.length > 0}
          />
        </WaitingFields>
      </form>
    </AppLayout>
  )
}

/**
 * `onRemove` takes the id of the piece, not the index of the row.
 */
type ScannedRowProps = { item: Scanned; complaint?: string; onRemove: (piece: number) => void }

/** Two hundred of them stay as they are while the next one is scanned. */
const ScannedRow = memo(function ScannedRow({ item, complaint, onRemove }: ScannedRowProps) {
  // `content-visibility:auto` lets the browser skip drawing rows that are off screen, and the
  // intrinsic size reserves 3.75rem for a row not drawn yet. If the row's layout changes, that
  // height should follow, or the scrollbar will jump.
  return (
    <li className="flex items-center gap-3 px-3 py-2 [contain-intrinsic-size:auto_3.75rem] [content-visibility:auto]">
      <div className="min-w-0 flex-1">
        <b className="font-mono">{item.codigo}</b>
        <span className="block text-muted-foreground text-sm">
          {item.que} · {item.donde}
        </span>
        {complaint && (
          <span role="alert" className="text-error-ink text-sm">
            {complaint}
          </span>
        )}
      </div>
      <Button
        variant="ghost"
        size="icon"
        aria-label={`Quitar ${item.codigo}`}
        onClick={() => onRemove(item.equipo_id)}
      >
        <Trash2 className="text-error-ink" />
      </Button>
    </li>
  )
})
