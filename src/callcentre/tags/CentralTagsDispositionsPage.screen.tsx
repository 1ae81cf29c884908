/*
 * Shows the tags and dispositions used to classify interactions, one tab for each, and lets the
 * user create and delete both and edit tags. useCentral holds the two lists as a single value:
 * read fills it, act sends deletions along with an edit of that value, and the dialog reports a
 * finished save through central.saved. The page itself keeps only the chosen tab and what the
 * dialog is open for.
 */
import { Hash, ListChecks, Plus, Tag, Trash2 } from 'lucide-react'
import { useState } from 'react'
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
import { counted } from '@/lib/format'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { onDemand } from '@/ui/onDemand'
import { TabList } from '@/ui/Tabs'

/**
 * Loaded separately from the page. The then step picks the named export, since import() yields the
 * whole module.
 */
const ClassDialog = onDemand(() =>
  import('@/callcentre/tags/ClassDialog').then(({ ClassDialog }) => ClassDialog),
)

type Lists = { tags: CentralTag[]; dispositions: CentralDisposition[] }
/**
 * Stands in until the first read has succeeded, so the counts and lists below needn't test for
 * missing data.
 */
const NONE: Lists = { tags: [], dispositions: [] }

export default function CentralTagsDispositionsPage() {
  const [tab, setTab] = useState('tags')
  // Undefined means closed. A kind alone opens the dialog for a new entry, and a tag beside it
  // opens that tag for editing; dispositions are never passed on, as they can only be created or
  // deleted here.
  const [dialog, setDialog] = useState<{ kind: 'tag' | 'disposition'; tag?: CentralTag }>()
  const central = useCentral<Lists>('clasificación', {
    read: async signal => {
      // Both requests run at the same time and share the signal, so one abort reaches both. If
      // either fails the whole read fails: the page never takes one fresh list beside a missing
      // one.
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
    // Cancelling ends here, before any request is made.
    if (!window.confirm('¿Eliminar esta etiqueta?')) return
    await central.act('DELETE', route('admin.central.api.tags.destroy', { tagId }), {
      failed: 'Error al eliminar',
      // Builds a new value without the deleted row and carries the dispositions over untouched.
      // With tags 3, 5 and 8, deleting 5 leaves 3 and 8.
      edit: lists => ({ ...lists, tags: lists.tags.filter(({ id }) => id !== tagId) }),
    })
  }
  const removeDisposition = async (dispositionId: number) => {
    if (!window.confirm('¿Eliminar esta disposición?')) return
    await central.act('DELETE', route('admin.central.api.dispositions.destroy', { dispositionId }), {
      failed: 'Error al eliminar',
      // The mirror image of removeTag's edit: here the spread keeps the tags, and only the
      // dispositions are filtered.
      edit: lists => ({
        ...lists,
        dispositions: lists.dispositions.filter(({ id }) => id !== dispositionId),
      }),
    })
  }
  // The badge waits for central.data rather than for a count, so it doesn't claim zero tags while
  // nothing has been read; an empty list that was read does show zero. Switching tabs needs no
  // request, because both lists arrive together. A tag whose stored colour fails isTagColor gets
  // the usual colour for its dot, so an unusable value never reaches the style. The dialog is
  // mounted only while it is open, and closing it throws its state away.
  return (
    <CentralPage
      title="Tags y Disposiciones"
      subtitle="Etiquetas y disposiciones para clasificar interacciones"
      icon={<Tag />}
      badge={
        central.data && (
          <Badge>
            {counted(tags.length, 'tag')} · {counted(dispositions.length, 'disposición', 'disposiciones')}
          </Badge>
        )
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
                    <EditAndDeleteIcons
                      of={tag.name}
                      edit={() => setDialog({ kind: 'tag', tag })}
                      onDelete={() => void removeTag(tag.id)}
                    />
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
      {dialog && <ClassDialog {...dialog} onClose={() => setDialog(undefined)} onSaved={central.saved} />}
    </CentralPage>
  )
}

/**
 * Both cards use it, and each passes a handler that opens the dialog for its own kind.
 */
const NewButton = ({ onClick, children }: { onClick: () => void; children: string }) => (
  <Button size="small" onClick={onClick}>
    <Plus /> {children}
  </Button>
)
