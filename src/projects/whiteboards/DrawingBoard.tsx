import '@excalidraw/excalidraw/index.css'
import '@/projects/whiteboards/drawingBoard.css'
import {
  CaptureUpdateAction,
  Excalidraw,
  exportToBlob,
  MainMenu,
  restoreElements,
} from '@excalidraw/excalidraw'
import type { ExcalidrawImperativeAPI, ExcalidrawInitialDataState } from '@excalidraw/excalidraw/types'
import { use, useEffect, useEffectEvent, useRef, useState } from 'react'
import { call } from '@/lib/http'
import { useChannel } from '@/lib/useChannel'
import { keepAtOnce, keptInput } from '@/offline/typed/keptInput'
import {
  type DrawnElement,
  isTooSmall,
  mergeElements,
  soundDrawing,
  type WhiteboardDrawing,
} from '@/projects/model/whiteboards'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { complaintOf } from '@/shell/forms/write'
import { ThemeContext } from '@/shell/theme/ThemeContext'
import { toast } from '@/ui/toast'

declare global {
  interface Window {
    EXCALIDRAW_ASSET_PATH?: string
  }
}
window.EXCALIDRAW_ASSET_PATH = '/excalidraw/'

/** The kit names a foreign server for each of its fonts, besides ours. */
const ownFonts = (source: string) =>
  source
    .split(/,\s*(?=url\()/)
    .filter(one => !/^url\(["']?https?:/.test(one) || one.includes(location.origin))
    .join(', ')

window.FontFace = class extends FontFace {
  constructor(family: string, source: string | BufferSource, descriptors?: FontFaceDescriptors) {
    super(family, typeof source === 'string' ? ownFonts(source) : source, descriptors)
  }
}

type Drawing = Pick<WhiteboardDrawing, 'elementos' | 'archivos'>
type DrawingBoardProps = {
  board: number
  drawing: Drawing
  canDraw: boolean
  /** The board's card shows less than the drawing. */
  isPreviewOld: boolean
}

/** Strokes that the server doesn't have yet, by board: the session may end, or the browser be gone, before they are sent. */
const unsent = keptInput<Drawing | null>('trazos', null, { guardsItself: true })

/** After the first stroke that the server lacks: some never pause. */
const SEND_MS = 1000
const PREVIEW_MS = 10_000
const RETRY_MS = 5000
const PREVIEW_SIDE = 480

/** As the kit itself would open it. */
const repaired = (elements: readonly DrawnElement[]) =>
  restoreElements(elements as never, null) as unknown as DrawnElement[]

/** Tells one's own changes from others'. */
const newName = () => Math.random().toString(36).slice(2)

export function DrawingBoard({ board, drawing: stored, canDraw, isPreviewOld }: DrawingBoardProps) {
  const { theme } = use(ThemeContext)
  const kit = useRef<ExcalidrawImperativeAPI>(undefined)
  const [name] = useState(newName)
  const [drawing] = useState(() => soundDrawing(stored))
  const [isUnsent, setUnsent] = useState(false)
  /** The versions that the server has. */
  const [known] = useState(() => new Map(drawing.elementos.map(({ id, version }) => [id, version])))
  const [knownFiles] = useState(() => new Set(Object.keys(drawing.archivos)))
  const timers = useRef<{
    send?: ReturnType<typeof setTimeout>
    sendsAt?: number
    preview?: ReturnType<typeof setTimeout>
  }>({})
  const isSending = useRef(false)
  const isAway = useRef(false)
  const isOpened = useRef(false)
  /** What an earlier page left is there, too: until then nothing may take its place on the device. */
  const isTakenUp = useRef(false)
  useLeaveQuestion(isUnsent, 'Los últimos trazos todavía no se guardaron.')

  const present = () => (kit.current?.getSceneElementsIncludingDeleted() ?? []) as unknown as DrawnElement[]
  /** Not what is still being drawn; what has no size was drawn by nobody, and goes where it had one. */
  const changedNow = () => {
    const { newElement, multiElement } = kit.current?.getAppState() ?? {}
    return present()
      .filter(
        ({ id, version }) => known.get(id) !== version && id !== newElement?.id && id !== multiElement?.id,
      )
      .filter(one => !isTooSmall(one) || known.has(one.id))
      .map(one => (isTooSmall(one) ? { ...one, isDeleted: true } : one))
  }
  const newFiles = () =>
    Object.fromEntries(Object.entries(kit.current?.getFiles() ?? {}).filter(([id]) => !knownFiles.has(id)))
  const keep = () => {
    const elementos = changedNow()
    unsent.change(String(board), elementos.length > 0 ? { elementos, archivos: newFiles() } : null)
  }

  const send = async () => {
    const elementos = changedNow()
    if (isSending.current) return soon(SEND_MS)
    if (elementos.length === 0) {
      keep()
      return setUnsent(false)
    }
    isSending.current = true
    // The kit goes on changing the same objects while their first form is on its way.
    const versions = elementos.map(({ id, version }) => [id, version] as const)
    const archivos = newFiles()
    const outcome = await judgedCall('PUT', route('proyectos.pizarron.guardar-dibujo', board), {
      body: { elementos, archivos, de: name },
    })
    isSending.current = false
    if (outcome.kind === 'signedOut') {
      // Whoever leaves for the entrance comes back here, and the device has it all.
      setUnsent(false)
      return tellEndedSession(true)
    }
    if (outcome.kind === 'refused' && !outcome.errors.offline) {
      // It would say so again and again: the next stroke asks anew.
      toast.error('El dibujo no se guardó', { id: 'drawing', description: complaintOf(outcome) })
      return
    }
    if (outcome.kind !== 'recorded') {
      // Once for all the tries: it would cover the tools.
      if (!isAway.current)
        toast.warning('Sin conexión: tus trazos quedan en este dispositivo', {
          id: 'drawing',
          description: 'Se guardan en el pizarrón apenas vuelva.',
        })
      isAway.current = true
      return soon(RETRY_MS)
    }
    toast.dismiss('drawing')
    isAway.current = false
    for (const [id, version] of versions) known.set(id, version)
    for (const id of Object.keys(archivos)) knownFiles.add(id)
    keep()
    if (changedNow().length) soon(SEND_MS)
    else setUnsent(false)
    previewIn(PREVIEW_MS)
  }
  const soon = (wait: number) => {
    const at = Date.now() + wait
    if ((timers.current.sendsAt ?? Number.POSITIVE_INFINITY) <= at) return
    clearTimeout(timers.current.send)
    timers.current.sendsAt = at
    timers.current.send = setTimeout(() => {
      timers.current.sendsAt = undefined
      void send()
    }, wait)
  }
  const previewIn = (wait: number) => {
    clearTimeout(timers.current.preview)
    timers.current.preview = setTimeout(() => void preview(), wait)
  }

  const preview = async () => {
    const api = kit.current
    timers.current.preview = undefined
    if (!api || api.getSceneElements().length === 0) return
    const picture = await exportToBlob({
      elements: api.getSceneElements(),
      files: api.getFiles(),
      appState: { exportBackground: true, viewBackgroundColor: '#ffffff' },
      maxWidthOrHeight: PREVIEW_SIDE,
      mimeType: 'image/png',
    })
    const body = new FormData()
    body.append('miniatura', new File([picture], 'pizarron.png', { type: 'image/png' }))
    await judgedCall('POST', route('proyectos.pizarron.guardar-miniatura', board), { body })
  }

  const takeOver = async () => {
    const answer = await call<Drawing>('GET', route('proyectos.pizarron.dibujo', board)).catch(
      () => undefined,
    )
    const api = kit.current
    if (!answer || !api) return
    const news = soundDrawing(answer)
    const files = Object.entries(news.archivos).filter(([id]) => !knownFiles.has(id))
    for (const [id] of files) knownFiles.add(id)
    for (const { id, version } of news.elementos) known.set(id, version)
    if (files.length) api.addFiles(files.map(([, file]) => file) as never)
    api.updateScene({
      elements: mergeElements(present(), repaired(news.elementos)) as never,
      captureUpdate: CaptureUpdateAction.NEVER,
    })
  }
  useChannel<{ '.pizarron.dibujado': { de?: string } }>('private', `pizarron.${board}`, {
    '.pizarron.dibujado': ({ de }) => {
      if (de !== name) void takeOver()
    },
  })

  /** What an earlier page didn't get to send goes on its way now. */
  const takeUp = async () => {
    await unsent.restore(String(board))
    isTakenUp.current = true
    const left = unsent.read(String(board))
    const api = kit.current
    if (!api) return
    if (left) {
      const { elementos, archivos } = soundDrawing(left)
      api.addFiles(Object.values(archivos) as never)
      api.updateScene({
        elements: mergeElements(present(), repaired(elementos)) as never,
        captureUpdate: CaptureUpdateAction.NEVER,
      })
    }
    // The server may have them all: only the answer was lost. And somebody may have drawn meanwhile.
    noteStrokes()
  }

  const noteStrokes = () => {
    keep()
    if (changedNow().length === 0) return
    setUnsent(true)
    soon(SEND_MS)
  }

  const leave = useEffectEvent(() => {
    void keepAtOnce()
    clearTimeout(timers.current.send)
    // The picture on the cards is of the last drawing, not of the one before.
    if (timers.current.preview) void preview()
    clearTimeout(timers.current.preview)
  })
  useEffect(() => () => leave(), [])

  return (
    <div ref={nameMenu} className="drawing-board min-h-0 min-w-0 flex-1">
      <Excalidraw
        initialData={
          {
            elements: drawing.elementos,
            files: drawing.archivos,
            scrollToContent: true,
          } as unknown as ExcalidrawInitialDataState
        }
        langCode="es-ES"
        theme={theme}
        aiEnabled={false}
        viewModeEnabled={!canDraw}
        excalidrawAPI={api => {
          kit.current = api
        }}
        onChange={elements => {
          // The kit says nothing before it has opened the drawing. What it tidied then is nobody's stroke.
          if (!isOpened.current) {
            isOpened.current = true
            for (const { id, version } of elements) known.set(id, version)
            if (canDraw) void takeUp()
            if (canDraw && isPreviewOld) previewIn(SEND_MS)
          } else if (isTakenUp.current && changedNow().length > 0) noteStrokes()
        }}
        validateEmbeddable={false}
      >
        <MainMenu>
          <MainMenu.DefaultItems.LoadScene />
          <MainMenu.DefaultItems.SaveToActiveFile />
          <MainMenu.DefaultItems.Export />
          <MainMenu.DefaultItems.SaveAsImage />
          <MainMenu.DefaultItems.SearchMenu />
          <MainMenu.DefaultItems.Help />
          <MainMenu.DefaultItems.ClearCanvas />
          <MainMenu.Separator />
          <MainMenu.DefaultItems.ChangeCanvasBackground />
        </MainMenu>
      </Excalidraw>
    </div>
  )
}

/** On phones the kit leaves the button of its menu without a name. */
function nameMenu(board: HTMLElement | null) {
  if (!board) return undefined
  const name = () =>
    board.querySelector('.main-menu-trigger:not([aria-label])')?.setAttribute('aria-label', 'Menú')
  const observer = new MutationObserver(name)
  observer.observe(board, { childList: true, subtree: true })
  name()
  return () => observer.disconnect()
}
