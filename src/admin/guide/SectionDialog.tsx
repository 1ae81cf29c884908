/*
 * Edits a section of the guide, or writes a new one when none is given. Stored blocks become plain
 * text fields on the way in and blocks with lists again on the way out. In between, the form's
 * fields are the one copy: typing in, moving, adding or removing a block puts a new contenido
 * array into them. The surrounding dialog receives the form and the saving built from it.
 */
import { ArrowDown, ArrowUp, Plus, Trash2 } from 'lucide-react'
import { type DocContentBlock, type DocSection, SECTION_ICON_NAMES } from '@/admin/model/guide'
import { useSaving } from '@/admin/useSaving'
import { WritingDialog } from '@/admin/WritingDialog'
import { slugOf } from '@/lib/plainText'
import { useLineKeys } from '@/lib/useLineKeys'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * The keys are the values the form holds, the words are what people see. The type asks for a label
 * for each name in the list, so a name added there without one here does not compile.
 */
const ICON_NAMES: Record<(typeof SECTION_ICON_NAMES)[number], string> = {
  BookOpenIcon: 'Libro',
  Cog6ToothIcon: 'Engranaje',
  ChatBubbleBottomCenterTextIcon: 'Conversación',
  TicketIcon: 'Ticket',
  ShieldCheckIcon: 'Escudo',
  QuestionMarkCircleIcon: 'Pregunta',
}

/** A list is written one item a line. */
type WrittenBlock = { subtitulo: string; texto: string; lista: string }
/**
 * Missing parts become empty strings because the inputs are controlled and need a string. The list
 * ['a', 'b'] becomes "a\nb".
 */
const toWritten = ({ subtitulo, texto, lista }: DocContentBlock): WrittenBlock => ({
  subtitulo: subtitulo ?? '',
  texto: texto ?? '',
  lista: lista?.join('\n') ?? '',
})
/**
 * The way back: "a\nb" becomes ['a', 'b']. Splitting drops nothing, so a blank line goes out as an
 * empty item.
 */
const toBlock = ({ lista, ...texts }: WrittenBlock) => ({ ...texts, lista: lista.split('\n') })
/**
 * One object can stand for several empty blocks because an edit copies a block instead of changing
 * it.
 */
const EMPTY = toWritten({})

/**
 * Only a new section uses nextPlace; an existing one keeps its own orden.
 */
type SectionDialogProps = { section?: DocSection; nextPlace: number; onClose: () => void }

export function SectionDialog({ section, nextPlace, onClose }: SectionDialogProps) {
  // The ?? keeps stored values that || would replace: an orden of 0 stays 0 and an inactive
  // section stays inactive. A new section starts with one empty block, but one stored without
  // blocks opens without any.
  const form = useWriteForm(
    () => ({
      titulo: section?.titulo ?? '',
      slug: section?.slug ?? '',
      descripcion: section?.descripcion ?? '',
      icono: section?.icono ?? 'BookOpenIcon',
      orden: section?.orden ?? nextPlace,
      activo: section?.activo ?? true,
      contenido: section?.contenido.map(toWritten) ?? [EMPTY],
    }),
    { of: section?.id ?? 'new', isEdit: section !== undefined },
  )
  const { fields, errors, change, busy } = form
  const blocks = fields.contenido
  // Blocks have no id. With their position as key, focus would stay at the place and not follow
  // the block when it is moved.
  const keys = useLineKeys(blocks)
  // The update address needs an id, so it exists only when a section was given.
  const saving = useSaving(form, {
    create: {
      url: route('documentacion.store'),
      success: 'Sección creada exitosamente',
      failed: 'Error al crear la sección',
    },
    update: section
      ? {
          url: route('documentacion.update', section.id),
          success: 'Sección actualizada exitosamente',
          failed: 'Error al actualizar la sección',
        }
      : undefined,
    // Lists are split only when sending. While somebody types they stay text, so a line break just
    // typed at the end is kept.
    data: typed => ({ ...typed, contenido: typed.contenido.map(toBlock) }),
  })
  // Copies the array and the one block at this place; the other blocks stay the same objects.
  const edit = (at: number, changes: Partial<WrittenBlock>) =>
    change({ contenido: blocks.map((block, place) => (place === at ? { ...block, ...changes } : block)) })
  // The block is taken out first, so the target counts in the shortened list: with [a, b, c],
  // move(0, 1) gives [b, c] and then [b, a, c]. The place it comes from must exist; the arrows are
  // disabled at the ends to keep both places in range.
  const move = (from: number, to: number) =>
    change({ contenido: blocks.toSpliced(from, 1).toSpliced(to, 0, blocks[from]!) })

  // In the order field, an empty or unreadable entry becomes 0, because parseInt gives NaN there.
  // The last block can be removed too, which leaves an empty list that the add button fills again.
  return (
    <WritingDialog
      title={section ? 'Editar Sección' : 'Nueva Sección'}
      submitText={section ? 'Actualizar' : 'Crear'}
      form={form}
      busy={busy}
      saving={saving}
      onClose={onClose}
    >
      <Field label="Título" required error={errors.titulo}>
        <Input
          value={fields.titulo}
          onChange={event => {
            const titulo = event.target.value
            // The key follows the title until somebody writes one.
            const follows = !section && fields.slug === slugOf(fields.titulo)
            // Title and key change together. The test above compares the key with the title before
            // this keystroke, so a key left one step behind would no longer match and would stop
            // following. An existing section keeps its key when its title changes.
            change({ titulo, ...(follows && { slug: slugOf(titulo) }) })
          }}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-3">
        <Field label="Clave" required error={errors.slug} hint="La guía se abre en la sección introduccion.">
          <Input value={fields.slug} onChange={event => change({ slug: event.target.value })} />
        </Field>
        <Field label="Icono" error={errors.icono}>
          <NativeSelect
            value={fields.icono}
            options={SECTION_ICON_NAMES.map(value => ({ value, label: ICON_NAMES[value] }))}
            onChange={event => change({ icono: event.target.value })}
          />
        </Field>
        <Field label="Orden" error={errors.orden}>
          <Input
            type="number"
            value={fields.orden}
            onChange={event => change({ orden: Number.parseInt(event.target.value, 10) || 0 })}
          />
        </Field>
      </div>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      {blocks.map((block, at) => (
        <fieldset key={keys[at]} className="flex flex-col gap-3 rounded-md border border-border p-3">
          <legend className="px-1 font-medium text-sm">Bloque {at + 1}</legend>
          <Field label="Subtítulo">
            <Input value={block.subtitulo} onChange={event => edit(at, { subtitulo: event.target.value })} />
          </Field>
          <Field label="Texto">
            <Textarea value={block.texto} onChange={event => edit(at, { texto: event.target.value })} />
          </Field>
          <Field label="Lista" hint="Un punto por línea.">
            <Textarea value={block.lista} onChange={event => edit(at, { lista: event.target.value })} />
          </Field>
          <div className="flex justify-end">
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Subir el bloque ${at + 1}`}
              disabled={at === 0}
              onClick={() => move(at, at - 1)}
            >
              <ArrowUp />
            </Button>
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Bajar el bloque ${at + 1}`}
              disabled={at === blocks.length - 1}
              onClick={() => move(at, at + 1)}
            >
              <ArrowDown />
            </Button>
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar el bloque ${at + 1}`}
              onClick={() => change({ contenido: blocks.toSpliced(at, 1) })}
            >
              <Trash2 className="text-error-ink" />
            </Button>
          </div>
        </fieldset>
      ))}
      <Button variant="outline" onClick={() => change({ contenido: [...blocks, EMPTY] })}>
        <Plus /> Agregar bloque
      </Button>
      <SwitchField
        label="Sección activa"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </WritingDialog>
  )
}
