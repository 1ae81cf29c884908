/*
 * The dialog that writes a version of the changelog, new or existing, along with its list of
 * changes. The changes are one field of the form, so adding, editing or removing a line hands
 * `change` a new array, and the whole list is sent with the rest on saving. `useSaving` picks
 * between creating and updating, and `WritingDialog` brings form, saving and upload state
 * together.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { type ChangelogChange, type ChangelogEntry, WRITTEN_KINDS } from '@/admin/model/wiki'
import { useSaving } from '@/admin/useSaving'
import { WritingDialog } from '@/admin/WritingDialog'
import { uploadImage, VERSION_TOOLS } from '@/admin/wiki/writingTools'
import { today } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { RichText } from '@/ui/RichText'
import { SwitchField } from '@/ui/Switch'

/**
 * `changelog` is null for a new version. `onClose` goes straight to the dialog; nothing here calls
 * it after a save.
 */
type ModalChangelogProps = { changelog: ChangelogEntry | null; onClose: () => void }

export function ModalChangelog({ changelog, onClose }: ModalChangelogProps) {
  // Asked at each opening: a page may stand open past midnight.
  const [day] = useState(() => today())
  // A new version starts with the day of opening, no changes, active and not highlighted. An
  // existing one keeps its own date. `cambios` falls back to an empty array so that the list below
  // can be counted and mapped without a check.
  const form = useWriteForm(
    () => ({
      version: changelog?.version ?? '',
      fecha: changelog?.fecha ?? day,
      titulo: changelog?.titulo ?? '',
      descripcion: changelog?.descripcion ?? '',
      cambios: changelog?.cambios ?? [],
      destacado: changelog?.destacado ?? false,
      activo: changelog?.activo ?? true,
    }),
    { of: changelog?.id ?? 'new', isEdit: changelog !== null },
  )
  // Like the other fields, the list of changes is altered only through `change`; its rows are
  // never written to in place, since they may be the very objects of the `changelog` prop.
  const { fields, errors, change, busy } = form
  const { cambios } = fields
  // The lines have no id of their own, so their keys come from here, and `keys[at]` belongs to
  // `cambios[at]`. The position wouldn't do as a key: after removing the second of three lines,
  // the third would take over the second's inputs, and with them its focus.
  const keys = useLineKeys(cambios)
  // True while the description's editor reports an upload; the dialog is told, as it holds the
  // button that saves.
  const [isUploading, setUploading] = useState(false)
  // There is no `data` here, so the fields go out as they stand, including a line whose
  // description is still empty. `create` serves a new version and also one that was deleted while
  // it was being edited.
  const saving = useSaving(form, {
    create: {
      url: route('wiki.changelogs.store'),
      success: 'Changelog creado',
      failed: 'Error al crear changelog',
    },
    update: changelog
      ? {
          url: route('wiki.changelogs.update', changelog.id),
          success: 'Changelog actualizado',
          failed: 'Error al actualizar changelog',
        }
      : undefined,
  })
  // Replaces one line with a merged copy and keeps the others as they are. With three lines,
  // `edit(1, { tipo: 'mejora' })` changes the kind of the second and leaves its description alone.
  // A position outside the list changes nothing.
  const edit = (at: number, changes: Partial<ChangelogChange>) =>
    change({ cambios: cambios.map((row, place) => (place === at ? { ...row, ...changes } : row)) })
  // A new line is added at the end with the kind 'feature' and no description. Removing uses
  // `toSpliced`, which returns a shortened copy where `splice` would cut the form's own array.
  // Positions count from 0 but the labels from 1, so the line at 0 is announced as change 1, and
  // the numbers close up after a removal.
  return (
    <WritingDialog
      title={changelog ? 'Editar Changelog' : 'Nuevo Changelog'}
      description={
        changelog
          ? 'Modifica la versión y los cambios registrados.'
          : 'Crea un nuevo changelog para documentar los cambios de la aplicación.'
      }
      submitText={changelog ? 'Actualizar' : 'Crear'}
      form={form}
      busy={busy}
      saving={saving}
      isUploading={isUploading}
      onClose={onClose}
    >
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Versión" required error={errors.version}>
          <Input
            placeholder="1.0.0"
            value={fields.version}
            onChange={event => change({ version: event.target.value })}
          />
        </Field>
        <Field label="Fecha" required error={errors.fecha}>
          <Input type="date" value={fields.fecha} onChange={event => change({ fecha: event.target.value })} />
        </Field>
      </div>
      <Field label="Título" error={errors.titulo}>
        <Input
          placeholder="Título opcional del changelog"
          value={fields.titulo}
          onChange={event => change({ titulo: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <RichText
          label="Descripción"
          height={300}
          tools={VERSION_TOOLS}
          value={fields.descripcion}
          onChange={descripcion => change({ descripcion })}
          upload={uploadImage}
          onUploading={setUploading}
        />
      </Field>
      <section aria-label="Cambios" className="flex flex-col gap-2">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <h3 className="font-medium text-muted-foreground text-sm">Cambios (lista estructurada)</h3>
          <Button
            variant="outline"
            size="small"
            onClick={() => change({ cambios: [...cambios, { tipo: 'feature', descripcion: '' }] })}
          >
            <Plus /> Agregar Cambio
          </Button>
        </div>
        {cambios.length === 0 && (
          <p className="rounded-md border border-border border-dashed p-4 text-center text-muted-foreground">
            No hay cambios agregados. Haz clic en "Agregar Cambio" para comenzar.
          </p>
        )}
        {cambios.map(({ tipo, descripcion }, at) => (
          <div key={keys[at]} className="flex gap-2 max-phone:flex-wrap">
            <NativeSelect
              aria-label={`Tipo del cambio ${at + 1}`}
              className="phone:w-56!"
              value={tipo}
              options={WRITTEN_KINDS.map(({ value, label }) => ({ value, label }))}
              onChange={event => edit(at, { tipo: event.target.value })}
            />
            <Input
              aria-label={`Descripción del cambio ${at + 1}`}
              className="min-w-0 flex-1"
              placeholder="Descripción del cambio"
              value={descripcion}
              onChange={event => edit(at, { descripcion: event.target.value })}
            />
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar el cambio ${at + 1}`}
              onClick={() => change({ cambios: cambios.toSpliced(at, 1) })}
            >
              <Trash2 className="text-error-ink" />
            </Button>
          </div>
        ))}
      </section>
      <SwitchField
        label="Changelog destacado"
        checked={fields.destacado}
        onCheckedChange={destacado => change({ destacado })}
      />
      <SwitchField
        label="Changelog activo"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </WritingDialog>
  )
}
