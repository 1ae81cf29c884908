/*
 * Keeps a company's whiteboards: who may open, draw on and manage them, their drawings, their
 * preview pictures and their templates. Nearly every route goes through rightsOn, either directly
 * or by way of asked or mayOpen, so one function decides access for pages, lists and the live
 * channel alike. A board and its drawing are two records under the same id, and a board may have
 * no drawing yet. Drawings pass through soundDrawing both when read and when sent, and a save is
 * merged into what is held. Changes to a board are told to its project, and readers with open
 * pages hear of edits and removal by broadcast.
 */
import type { ProjectRecord } from '@/projects/model/projects'
import {
  type DrawnElement,
  mergeElements,
  soundDrawing,
  WHITEBOARD_COLOURS,
  type Whiteboard,
} from '@/projects/model/whiteboards'
import { broadcast } from '../../core/broadcast'
import { channel } from '../../core/channels'
import { nowIso } from '../../core/clock'
import { currentTenant, type Visit } from '../../core/context'
import { filtered, linked, sentFilters } from '../../core/lists'
import { showEntryTo } from '../../core/menu'
import type { Saved } from '../../core/records'
import { forbidden, invalid, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { removePrivate, storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import {
  flag,
  idOf,
  image,
  list,
  max,
  oneOf,
  optional,
  record,
  required,
  validate,
} from '../../core/validation'
import { notify } from '../../shell/notify'
import { accessTo, announce, closed } from '../access'
import { staffChoices, tellMenu } from '../page/team'
import { MAY } from '../permissions'
import { drawings, projects, whiteboards } from '../records'
import { shownWhiteboard } from './shown'

const ALL = '/proyectos/pizarron'
const ONE = `${ALL}/{pizarron}`
/**
 * This is 10,485,760, held against the length of the merged drawing as JSON text.
 */
const LARGEST = 10 * 1024 * 1024
const SMALL_PICTURE_KB = 500

/**
 * Managing includes drawing. Both can be false for somebody who may still look: a member whose
 * project shows the boards tab but gives no right to work there.
 */
type Rights = { draws: boolean; manages: boolean }

/** Whoever keeps the company's boards, made this one, was invited to it, or takes part in its project. */
function rightsOn(board: Whiteboard, user: StaffUser): Rights {
  const keepsAll = permissionsOf(user).includes(MAY.seeWhiteboards)
  const project = projects.find(board.proyecto_id)
  // A board may belong to no project. Access is then undefined, and the comparisons with true
  // below turn that into a plain false.
  const access = project && accessTo(project, user)
  const isOfProject = access?.tabs.includes('pizarrones') === true
  const manages = keepsAll || board.creador_id === user.id || (isOfProject && access?.may('manage') === true)
  const draws =
    manages || board.invitados_ids.includes(user.id) || (isOfProject && access?.may('work') === true)
  // Having no way in at all is thrown, not returned. Whoever gets a result from here may at least
  // look at the board, and callers count on that.
  if (!draws && !isOfProject) throw forbidden()
  return { draws, manages }
}

/**
 * Turns the refusal thrown by rightsOn into a plain no, for places that sort many boards or people
 * and must not stop at the first closed one.
 */
function mayOpen(board: Whiteboard, user: StaffUser): boolean {
  try {
    return rightsOn(board, user) !== undefined
  } catch {
    return false
  }
}

/**
 * Finds the board in the address and checks the visitor. Without needs it is enough to be allowed
 * to look; with it, the named right must be held as well.
 */
function asked({ params, user }: Pick<Visit, 'params' | 'user'>, needs?: keyof Rights) {
  const board = whiteboards.findOrFail(params.pizarron)
  const rights = rightsOn(board, user)
  if (needs && !rights[needs]) throw forbidden()
  return { board, rights }
}

const hasBoards = (project: Saved<ProjectRecord>, user: StaffUser) =>
  accessTo(project, user).tabs.includes('pizarrones')

/**
 * A board outside any project has no project to announce.
 */
const tell = ({ proyecto_id }: Whiteboard) => {
  if (proyecto_id) announce(proyecto_id)
}

/**
 * Goes through soundDrawing on every read, so elements that do not pass are left out even if they
 * are already stored. It also gives a usable drawing for a board that has none.
 */
const drawingOf = ({ id }: { id: number }) => soundDrawing(drawings.find(id))

/** Nobody may have seen the last strokes on the board's card: their window was gone before the picture was made. */
function hasOldPreview({ id, miniatura_at }: Whiteboard): boolean {
  // Both times are ISO texts, which sort in the order of time. A board without a picture counts as
  // older than any drawing, and a board without a drawing has nothing to show anew.
  const drawing = drawings.find(id)
  return drawing !== undefined && (miniatura_at ?? '') < drawing.updated_at
}

/** Its open pages: also those of people to whom the board, and so its channel, is closed from now on. */
const tellOpenPages = (board: Saved<Whiteboard>, people: StaffUser[]) =>
  broadcast(
    `empresa.${currentTenant()}`,
    '.pizarron.cambiado',
    { id: board.id },
    { only: people.map(({ id }) => id) },
  )
/**
 * Goes by the board as it is handed in. To reach people who are about to lose access, this has to
 * run before the change is stored.
 */
const readersOf = (board: Saved<Whiteboard>) => users.where(user => mayOpen(board, user))

// Opens the menu entry to people without the permission too, as soon as one board was made by them
// or lists them as invited.
showEntryTo(
  MAY.seeWhiteboards,
  ({ id }) =>
    whiteboards.first(board => board.creador_id === id || board.invitados_ids.includes(id)) !== undefined,
)

/**
 * Shared by creating and editing. Editing picks out the rules for the fields that came, so a
 * required name fails there only when it is sent empty.
 */
const FIELDS = {
  nombre: [required, max(150)],
  descripcion: [optional, max(500)],
  color: [optional, oneOf(...WHITEBOARD_COLOURS.map(({ value }) => value))],
} as const
const labels = { descripcion: 'descripción' }

export default [
  channel('pizarron.{id}', ({ user, params }) => {
    // Somebody without access is refused by the error thrown here; the result itself is not
    // needed.
    rightsOn(whiteboards.findOrFail(params.id), user)
    return true
  }),

  /** All that this person may open: an invitation is enough. */
  get('proyectos.pizarron.index', { path: ALL }, ({ user }) => {
    // Closed boards are taken out before searching and paging, so pages of 12 are cut from what
    // this person may open.
    const { data, ...place } = linked(
      filtered(
        whiteboards.all().filter(board => mayOpen(board, user)),
        { search: ['nombre', 'descripcion'], filters: ['estado'], sort: '-updated_at' },
      ),
      { size: 12 },
    )
    // Asking rightsOn for each board cannot throw here, since mayOpen has already let these boards
    // through.
    return page('projects/whiteboards/WhiteboardList', {
      pizarrones: {
        data: data.map(board => ({ ...shownWhiteboard(board), canManage: rightsOn(board, user).manages })),
        ...place,
      },
      canCreate: permissionsOf(user).includes(MAY.seeWhiteboards),
      proyectos: projects
        .all()
        .filter(project => hasBoards(project, user))
        .map(({ id, codigo, nombre }) => ({ id, codigo, nombre })),
      filters: sentFilters(),
    })
  }),

  /** What a new board can begin with. */
  get('proyectos.pizarron.plantillas', { path: `${ALL}/plantillas` }, ({ user }) =>
    whiteboards
      .where(board => board.es_plantilla && mayOpen(board, user))
      .map(({ id, nombre }) => ({ id, nombre })),
  ),

  post('proyectos.pizarron.store', { path: ALL }, ({ user }) => {
    const { plantilla_id, ...sent } = validate(
      { ...FIELDS, proyecto_id: [optional, idOf(projects)], plantilla_id: [optional, idOf(whiteboards)] },
      { labels: { ...labels, plantilla_id: 'plantilla' } },
    )
    // A board to begin with must be open to the visitor, or its drawing could be read by copying
    // it.
    const template = whiteboards.find(plantilla_id)
    if (template && !mayOpen(template, user)) throw forbidden()
    const project = projects.find(sent.proyecto_id)
    if (project && !hasBoards(project, user)) throw forbidden()
    // Managing the project is enough to create a board in it. Without a project this is undefined,
    // and the company-wide permission is needed.
    const mayHere = project && accessTo(project, user).may('manage')
    if (!mayHere && !permissionsOf(user).includes(MAY.seeWhiteboards)) throw forbidden()
    const board = whiteboards.create({
      ...sent,
      color: sent.color ?? WHITEBOARD_COLOURS[0]!.value,
      proyecto_id: project?.id ?? null,
      estado: 'activo',
      es_plantilla: false,
      invitados_ids: [],
      creador_id: user.id,
    })
    // The drawing is copied under the new board's id, so later strokes on one board do not show on
    // the other.
    if (template) drawings.create({ id: board.id, ...drawingOf(template) })
    tell(board)
    return back().with({ success: 'Pizarrón creado exitosamente' })
  }),

  get('proyectos.pizarron.show', { path: ONE }, visit => {
    const board = whiteboards.findOrFail(visit.params.pizarron)
    // Checked by hand and not through asked, so that somebody whose invitation was withdrawn is
    // told which board was closed to them.
    if (!mayOpen(board, visit.user))
      throw closed(visit, 'proyectos.pizarron.index', `«${board.nombre}» ya no se comparte contigo`)
    const rights = rightsOn(board, visit.user)
    // The guest list and the choice of staff go only to those who manage the board. An archived
    // board still opens, but canDraw is false for everybody.
    return page('projects/whiteboards/WhiteboardEditor', {
      pizarron: shownWhiteboard(board),
      invitados_ids: rights.manages ? board.invitados_ids : [],
      usuarios: rights.manages ? staffChoices(id => id === board.creador_id, board.invitados_ids) : [],
      canDraw: rights.draws && board.estado === 'activo',
      canManage: rights.manages,
      dibujo: drawingOf(board),
      miniaturaVieja: hasOldPreview(board),
    })
  }),

  /** Its name, whether it is filed away, a template, or open to others: only what came. */
  put('proyectos.pizarron.update', { path: ONE }, visit => {
    const { board } = asked(visit, 'manages')
    const rules = {
      ...FIELDS,
      estado: [required, oneOf('activo', 'archivado')],
      es_plantilla: [required, flag],
      invitados_ids: [optional, list],
    } as const
    // Only rules for fields present in the request are applied, so archiving a board does not call
    // for its name as well.
    const { invitados_ids, ...sent } = validate(
      Object.fromEntries(Object.entries(rules).filter(([name]) => name in visit.input)),
      { labels, record: board },
    ) as Partial<Whiteboard>
    // Ids are made numbers first, so '4' and 4 count as one person. If no list came this stays
    // undefined and the guests are left as they are.
    const people = invitados_ids && [...new Set(invitados_ids.map(Number))]
    if (people && !people.every(id => users.find(id)))
      throw invalid({ invitados_ids: 'Uno de los usuarios ya no existe.' })
    // Taken before the update, while people being removed still count as readers. Taken
    // afterwards, their open pages would never hear that the board was closed to them.
    const readers = readersOf(board)
    const next = whiteboards.update(board.id, { ...sent, ...(people && { invitados_ids: people }) })
    tellOpenPages(board, readers)
    for (const id of people ?? []) {
      // Compared with the guests from before the update, so only newcomers get the menu entry and
      // the notice. Changing the guests from 4 to 4 and 83 tells 83 alone.
      if (board.invitados_ids.includes(id)) continue
      tellMenu(id)
      notify({
        tipo: 'info',
        titulo: 'Te invitaron a un pizarrón',
        mensaje: next.nombre,
        url: `${ALL}/${board.id}`,
        usuario_id: id,
      })
    }
    tell(next)
    const text = sent.estado === 'archivado' ? 'Pizarrón archivado' : 'Pizarrón actualizado'
    return back().with({ success: text })
  }),

  post('proyectos.pizarron.duplicate', { path: `${ONE}/duplicar` }, visit => {
    const { board } = asked(visit, 'manages')
    // Leaves out what belongs to the original alone. A shared picture path would break the copy's
    // preview once the original is deleted, as that removes the file.
    const { id: _, created_at, updated_at, miniatura, miniatura_at, ...values } = board
    const copy = whiteboards.create({
      ...values,
      nombre: `${board.nombre} (copia)`,
      estado: 'activo',
      es_plantilla: false,
      invitados_ids: [],
      creador_id: visit.user.id,
    })
    // A board nobody has drawn on gives a copy without a drawing record, not one with an empty
    // drawing.
    if (drawings.find(board.id)) drawings.create({ id: copy.id, ...drawingOf(board) })
    tell(copy)
    return back().with({ success: 'Pizarrón duplicado exitosamente' })
  }),

  del('proyectos.pizarron.destroy', { path: ONE }, visit => {
    const { board } = asked(visit, 'manages')
    // The readers are told first, because the rights are worked out from the board, which is gone
    // a few lines below.
    tellOpenPages(board, readersOf(board))
    if (drawings.find(board.id)) drawings.remove(board.id)
    if (board.miniatura) removePrivate(board.miniatura)
    whiteboards.remove(board.id)
    // Still works after the removal, since the project's id is read from the board in hand.
    tell(board)
    return redirectAfterRemoval(visit).with({ success: 'Pizarrón eliminado exitosamente' })
  }),

  get('proyectos.pizarron.dibujo', { path: `${ONE}/dibujo` }, visit => drawingOf(asked(visit).board)),

  put('proyectos.pizarron.guardar-dibujo', { path: `${ONE}/dibujo` }, visit => {
    const { board } = asked(visit, 'draws')
    if (board.estado !== 'activo') throw refused('El pizarrón está archivado: restáuralo para dibujar.')
    const { elementos, archivos, de } = validate({
      elementos: [required, list],
      archivos: [optional, record],
      de: [optional, max(50)],
    })
    // What was sent is sorted out before it is merged, so elements that do not pass never reach
    // the stored drawing.
    const sent = soundDrawing({ elementos: elementos as DrawnElement[], archivos: archivos ?? {} })
    const held = drawingOf(board)
    // The held drawing is merged with the sent one and not replaced, so strokes saved by somebody
    // else in the meantime are not lost. Pictures add up by key: one that was not sent again
    // stays, and a sent one replaces its namesake.
    const next = {
      elementos: mergeElements(held.elementos, sent.elementos),
      archivos: { ...held.archivos, ...sent.archivos },
    }
    // Measured after merging, so a small save is refused too if it takes the whole drawing over
    // the limit.
    if (JSON.stringify(next).length > LARGEST) throw refused('El dibujo es demasiado grande: máximo 10 MB.')
    // The first save creates the drawing record, since a new board without a template has none.
    if (drawings.find(board.id)) drawings.update(board.id, next)
    else drawings.create({ id: board.id, ...next })
    // The drawing is a record of its own, so without this empty update the board would keep its
    // old time and its old position in the list, which is sorted by last change.
    whiteboards.update(board.id, {})
    // Tells the open editors that there is something new without sending the drawing itself. The
    // value de is passed on just as the sender gave it.
    broadcast(`pizarron.${board.id}`, '.pizarron.dibujado', { de })
    return { success: true }
  }),

  post('proyectos.pizarron.guardar-miniatura', { path: `${ONE}/miniatura` }, async visit => {
    const { board } = asked(visit, 'draws')
    const { miniatura } = validate({ miniatura: [required, image, max(SMALL_PICTURE_KB)] })
    // The new picture is stored before the old one is removed, so a failed upload leaves the board
    // with the preview it had.
    const path = await storePrivate(miniatura, 'pizarrones')
    if (board.miniatura) removePrivate(board.miniatura)
    // A new preview is no change to the board, so its former time is written back and it does not
    // rise in the list. The time in miniatura_at is the one hasOldPreview compares with the
    // drawing.
    const { updated_at } = board
    const preview = { miniatura: path, miniatura_at: nowIso(), updated_at }
    whiteboards.update(board.id, preview)
    return { success: true }
  }),

  get('proyectos.pizarron.miniatura', { path: `${ONE}/miniatura` }, visit =>
    privateFile(asked(visit).board.miniatura ?? ''),
  ),
]

/** From the board's own page there is nothing to go back to. */
const redirectAfterRemoval = ({ headers }: Visit) =>
  /\/pizarron\/\d+/.test(headers.get('Referer') ?? '') ? backToList('proyectos.pizarron.index') : back()
