import { Hash, ListChecks, Pencil, Plus, Tag, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { CentralList, CentralPage, PlaceholderLines, refreshAction } from '@/callcentre/frame/CentralPage'
import { CENTRAL_ROWS, CentralRow, IconAction } from '@/callcentre/frame/CentralRow'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import {
  type CentralDisposition,
  type CentralTag,
  isTagColor,
  USUAL_TAG_COLOR,
} from '@/callcentre/model/catalogues'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'
import { TabList } from '@/ui/Tabs'

type Lists = { tags: CentralTag[]; dispositions: CentralDisposition[] }
const NONE: Lists = { tags: [], dispositions: [] }

export default function CentralTagsDispositionsPage() {
  const [tab, setTab] = useState('tags')
  const [dialog, setDialog] = useState<{ kind: 'tag' | 'disposition'; tag?: CentralTag }>()
  const central = useCentral<Lists>('clasificación', {
    read: async signal => {
      const [tags, dispositions] = await Promise.all([
        readList<CentralTag>(route('admin.central.api.tags'), signal),
        readList<CentralDisposition>(route('admin.central.api.dispositions'), signal),
      ])
      return { tags, dispositions }
    },
    failed: 'Error al cargar datos',
  })
  const { tags, dispositions } = central.data ?? NONE

  const removeTag = async (tagId: number) => {
    if (!window.confirm('¿Eliminar esta etiqueta?')) return
    await central.act('DELETE', route('admin.central.api.tags.destroy', { tagId }), {
      failed: 'Error al eliminar',
      edit: lists => ({ ...lists, tags: lists.tags.filter(({ id }) => id !== tagId) }),
    })
  }
  const removeDisposition = async (dispositionId: number) => {
    if (!window.confirm('¿Eliminar esta disposición?')) return
    await central.act('DELETE', route('admin.central.api.dispositions.destroy', { dispositionId }), {
      failed: 'Error al eliminar',
      edit: lists => ({
        ...lists,
        dispositions: lists.dispositions.filter(({ id }) => id !== dispositionId),
      }),
    })
  }
  return (
    <CentralPage
      title="Tags y Disposiciones"
      subtitle="Etiquetas y disposiciones para clasificar interacciones"
      icon={<Tag />}
      badge={
        <Badge>
          {tags.length} tags · {dispositions.length} disposiciones
        </Badge>
      }
      actions={[refreshAction(central.reload, { busy: central.loading })]}
      error={central.error}
    >
      <TabList
        value={tab}
        onChange={setTab}
        className="border-border border-b"
        items={[
          { value: 'tags', label: 'Tags', icon: <Hash /> },
          { value: 'dispositions', label: 'Disposiciones', icon: <ListChecks /> },
        ]}
      />
      {tab === 'tags' ? (
        <Card
          title="Etiquetas"
          action={<NewButton onClick={() => setDialog({ kind: 'tag' })}>Nueva Tag</NewButton>}
        >
          <CentralList
            of={central}
            count={tags.length}
            icon={Tag}
            empty="No hay etiquetas configuradas"
            placeholder={<PlaceholderLines />}
            isInCard
          >
            <ul className={CENTRAL_ROWS}>
              {tags.map(tag => (
                <CentralRow
                  key={tag.id}
                  mark={
                    <span
                      className="size-4 shrink-0 rounded-full border border-border"
                      style={{ background: isTagColor(tag.color) ? tag.color : USUAL_TAG_COLOR }}
                      aria-hidden
                    />
                  }
                  title={tag.name}
                  actions={
                    <>
                      <IconAction
                        label={`Editar ${tag.name}`}
                        icon={<Pencil />}
                        onClick={() => setDialog({ kind: 'tag', tag })}
                      />
                      <IconAction
                        label={`Eliminar ${tag.name}`}
                        icon={<Trash2 />}
                        onClick={() => void removeTag(tag.id)}
                        isDestructive
                      />
                    </>
                  }
                >
                  {tag.description}
                </CentralRow>
              ))}
            </ul>
          </CentralList>
        </Card>
      ) : (
        <Card
          title="Disposiciones"
          action={<NewButton onClick={() => setDialog({ kind: 'disposition' })}>Nueva Disposición</NewButton>}
        >
          <CentralList
            of={central}
            count={dispositions.length}
            icon={ListChecks}
            empty="No hay disposiciones configuradas"
            placeholder={<PlaceholderLines />}
            isInCard
          >
            <ul className={CENTRAL_ROWS}>
              {dispositions.map(({ id, name, description }) => (
                <CentralRow
                  key={id}
                  title={name}
                  actions={
                    <IconAction
                      label={`Eliminar ${name}`}
                      icon={<Trash2 />}
                      onClick={() => void removeDisposition(id)}
                      isDestructive
                    />
                  }
                >
                  {description}
                </CentralRow>
              ))}
            </ul>
          </CentralList>
        </Card>
      )}
      {dialog && <EntryDialog {...dialog} onClose={() => setDialog(undefined)} onSaved={central.saved} />}
    </CentralPage>
  )
}

const NewButton = ({ onClick, children }: { onClick: () => void; children: string }) => (
  <Button size="small" onClick={onClick}>
    <Plus /> {children}
  </Button>
)

type EntryDialogProps = {
  kind: 'tag' | 'disposition'
  tag?: CentralTag
  onClose: () => void
  onSaved: () => void
}

function EntryDialog({ kind, tag, onClose, onSaved }: EntryDialogProps) {
  const isTag = kind === 'tag'
  const url = tag
    ? route('admin.central.api.tags.update', { tagId: tag.id })
    : isTag
      ? route('admin.central.api.tags.store')
      : route('admin.central.api.dispositions.store')
  return (
    <CentralEntryDialog
      title={tag ? 'Editar Etiqueta' : isTag ? 'Crear Etiqueta' : 'Crear Disposición'}
      of={`${kind} ${tag?.id ?? 'nueva'}`}
      start={{
        name: tag?.name ?? '',
        color: tag?.color || USUAL_TAG_COLOR,
        description: tag?.description ?? '',
      }}
      isEdit={tag !== undefined}
      url={url}
      failed="Error al guardar"
      check={({ color }) =>
        isTagColor(color) ? {} : { color: 'Escribe # y seis cifras o letras de la A a la F.' }
      }
      onClose={onClose}
      onSaved={onSaved}
    >
      {({ fields, errors, change }) => (
        <>
          <Field label="Nombre" required error={errors.name}>
            <Input
              required
              maxLength={120}
              value={fields.name}
              onChange={event => change({ name: event.target.value })}
            />
          </Field>
          {isTag && (
            <ColorField
              label="Color"
              value={fields.color}
              usual={USUAL_TAG_COLOR}
              onChange={color => change({ color })}
              error={errors.color}
            />
          )}
          <Field label="Descripción (opcional)" error={errors.description}>
            <Textarea
              maxLength={500}
              value={fields.description}
              onChange={event => change({ description: event.target.value })}
            />
          </Field>
        </>
      )}
    </CentralEntryDialog>
  )
}
