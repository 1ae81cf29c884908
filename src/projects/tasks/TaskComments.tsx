/*
 * Draws the comments of a task as nested threads and lets people add, answer, correct and delete
 * them. The list arrives flat, and TaskComments rebuilds the tree from parent_id while it renders.
 * Each write goes to the server as JSON, and onChange is called once the outcome is "recorded", so
 * the caller can load the list again; nothing here alters the list itself. Unsent text lives in
 * the shared drafts store, which Composer fills and empties and LeftComment reads after the task
 * has gone.
 */
import { CornerDownRight, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { fullName } from '@/lib/people'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { useTyped } from '@/offline/typed/useTyped'
import type { Person } from '@/projects/model/projects'
import type { TaskComment } from '@/projects/model/tasks'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Avatar } from '@/ui/Avatar'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { Textarea } from '@/ui/Field'

/**
 * A null autor stands for a comment whose author can't be shown; the two flags decide which
 * buttons are drawn below the text.
 */
export type ShownComment = TaskComment & { autor: Person | null; canEdit: boolean; canDelete: boolean }

type TaskCommentsProps = {
  place: [project: number, task: number]
  comments: ShownComment[]
  canComment: boolean
  onChange: () => void
}

/** Each task keeps what was begun there, and so does each answer. */
const drafts = keptInput('comentario de tarea', '')
/**
 * The parent is part of the key, so an answer never overwrites the main draft: for place [3, 12]
 * the main box uses "3/12/0" and an answer to comment 45 uses "3/12/45". LeftComment and Composer
 * must build keys the same way to find the same text.
 */
const keyOf = (place: TaskCommentsProps['place'], parent: number | null) => [...place, parent ?? 0].join('/')

/** What somebody was about to say of a task that is gone: to be taken elsewhere. */
export function LeftComment({ place }: Pick<TaskCommentsProps, 'place'>) {
  // A null parent picks the draft of the main box; begun answers have keys of their own and don't
  // appear here.
  const text = useKeptInput(drafts, keyOf(place, null))
  return text && <Textarea aria-label="Lo que escribiste" readOnly value={text} />
}

export function TaskComments({ place, comments, canComment, onChange }: TaskCommentsProps) {
  // A single id, so at most one answer box is open; opening another closes the first, whose text
  // stays in drafts.
  const [answered, setAnswered] = useState<number>()
  // Null gives the comments that start a thread, an id gives the direct answers to that comment,
  // both in the order of the incoming list.
  const threadOf = (parent: number | null) => comments.filter(({ parent_id }) => parent_id === parent)
  const shared = { place, onChange }
  // Calls itself for the answers of each comment, one level deeper each time. Lists below depths
  // 0, 1 and 2 are indented; from depth 3 on they keep the same left edge, so a long exchange
  // doesn't run out of width on a narrow screen.
  const draw = (comment: ShownComment, depth: number) => (
    <li key={comment.id} className="flex flex-col gap-2">
      <Comment
        {...shared}
        comment={comment}
        onAnswer={canComment ? () => setAnswered(comment.id) : undefined}
      />
      {answered === comment.id && (
        <Composer {...shared} parent={comment.id} onDone={() => setAnswered(undefined)} />
      )}
      {threadOf(comment.id).length > 0 && (
        <ul className={depth < 3 ? 'flex flex-col gap-3 border-border border-l pl-4' : 'flex flex-col gap-3'}>
          {threadOf(comment.id).map(one => draw(one, depth + 1))}
        </ul>
      )}
    </li>
  )
  // The number in the heading is the length of the flat list, so answers count as well as the
  // comments they belong to.
  return (
    <section className="flex flex-col gap-3 pb-4">
      <h3 className="font-semibold">Comentarios{comments.length > 0 && ` (${comments.length})`}</h3>
      {comments.length === 0 && <p className="text-muted-foreground">Nadie ha comentado todavía.</p>}
      <ul className="flex flex-col gap-4">{threadOf(null).map(comment => draw(comment, 0))}</ul>
      {canComment && <Composer {...shared} parent={null} />}
    </section>
  )
}

type ComposerProps = Pick<TaskCommentsProps, 'place' | 'onChange'> & {
  parent: number | null
  /**
   * Given for answer boxes alone; its presence also brings the cancel button, which closes the box
   * without touching the draft.
   */
  onDone?: () => void
}

function Composer({ place, parent, onChange, onDone }: ComposerProps) {
  const key = keyOf(place, parent)
  const text = useKeptInput(drafts, key)
  const { busy, run } = useBusy<void>()
  // The draft is cleared after the server has recorded the comment, so a failed attempt leaves the
  // text to be sent again. The box is read-only meanwhile, otherwise words typed during the wait
  // would be lost in that clearing.
  const send = () =>
    run(async () => {
      const contenido = text.trim()
      // Text of spaces alone counts as empty and is not sent.
      if (!contenido) return
      const outcome = await writeJson(
        'POST',
        route('proyectos.tarea-comentarios.store', place),
        { contenido, parent_id: parent },
        { failed: 'El comentario no se envió', filling: drafts.filling(key) },
      )
      if (outcome.kind !== 'recorded') return
      drafts.change(key, '')
      onDone?.()
      onChange()
    })
  return (
    <div className="flex flex-col items-end gap-2">
      <Textarea
        aria-label={parent ? 'Respuesta' : 'Comentario'}
        placeholder={parent ? 'Escribe una respuesta...' : 'Escribe un comentario...'}
        rows={2}
        readOnly={busy}
        value={text}
        onChange={event => drafts.change(key, event.target.value)}
      />
      <div className="flex gap-2">
        {onDone && (
          <Button variant="outline" size="small" onClick={onDone}>
            Cancelar
          </Button>
        )}
        <Button size="small" disabled={busy || !text.trim()} aria-busy={busy} onClick={() => void send()}>
          {busy ? 'Enviando...' : parent ? 'Responder' : 'Comentar'}
        </Button>
      </div>
    </div>
  )
}

type CommentProps = Pick<TaskCommentsProps, 'place' | 'onChange'> & {
  comment: ShownComment
  onAnswer?: () => void
}

function Comment({ place, comment, onAnswer, onChange }: CommentProps) {
  const { id, autor, contenido, created_at, updated_at, canEdit, canDelete } = comment
  // Null means the comment is being read, while any string, even an empty one, means it is being
  // edited. Hence the tests against null below: clearing the box must not close the editor.
  const [edited, setEdited] = useTyped<string | null>('corrección de comentario', null, id)
  const { busy, run } = useBusy<void>()
  // Saving and deleting share this address and differ in the method.
  const address = route('proyectos.tarea-comentarios.update', [...place, id])
  const name = fullName(autor) || 'Usuario eliminado'
  const save = () =>
    run(async () => {
      // The trimmed text is what gets sent; null and blank text both end here.
      const text = edited?.trim()
      if (!text) return
      const outcome = await writeJson(
        'PUT',
        address,
        { contenido: text },
        { failed: 'El cambio no se guardó' },
      )
      if (outcome.kind !== 'recorded') return
      // Leaves edit mode after a recorded change, so a failed save keeps the editor open with the
      // correction in it.
      setEdited(null)
      onChange()
    })
  const remove = () =>
    run(async () => {
      const question = {
        title: '¿Eliminar el comentario?',
        description: 'Sus respuestas se eliminan con él.',
      }
      // The question is awaited inside run, and a refusal ends it before anything is sent.
      if (!(await ask({ ...question, confirmText: 'Eliminar', variant: 'destructive' }))) return
      if ((await writeJson('DELETE', address)).kind === 'recorded') onChange()
    })
  return (
    <article className="flex gap-2.5">
      <Avatar name={name} src={autor?.foto_perfil_url} />
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-baseline gap-x-2">
          <span className="font-medium">{name}</span>
          <span className="text-muted-foreground text-xs">
            {formatDateTime(created_at)}
            {updated_at > created_at && ' · editado'}
          </span>
        </p>
        {edited === null ? (
          <p className="wrap-anywhere whitespace-pre-line">{contenido}</p>
        ) : (
          <div className="mt-1 flex flex-col items-end gap-2">
            <Textarea
              aria-label="Editar comentario"
              rows={2}
              readOnly={busy}
              value={edited}
              onChange={event => setEdited(event.target.value)}
            />
            <div className="flex gap-2">
              <Button variant="outline" size="small" onClick={() => setEdited(null)}>
                Cancelar
              </Button>
              <Button size="small" disabled={busy || !edited.trim()} onClick={() => void save()}>
                Guardar
              </Button>
            </div>
          </div>
        )}
        {edited === null && (
          <div className="-ml-2 flex gap-1 text-muted-foreground">
            {onAnswer && (
              <Button variant="ghost" size="small" onClick={onAnswer}>
                <CornerDownRight /> Responder
              </Button>
            )}
            {canEdit && (
              <Button variant="ghost" size="small" aria-label="Editar" onClick={() => setEdited(contenido)}>
                <Pencil />
              </Button>
            )}
            {canDelete && (
              <Button
                variant="ghost"
                size="small"
                aria-label="Eliminar"
                disabled={busy}
                onClick={() => void remove()}
              >
                <Trash2 />
              </Button>
            )}
          </div>
        )}
      </div>
    </article>
  )
}
