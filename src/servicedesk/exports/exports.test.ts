import { toast } from 'sonner'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { saveFile } from '@/lib/saveFile'
import { exportCompact, exportFull, exportPlain } from '@/servicedesk/exports/exportWorkbooks'
import { startToasts } from '@/ui/toast'

vi.mock('sonner', () => {
  const kinds = ['loading', 'success', 'error', 'info', 'warning', 'dismiss']
  return { toast: Object.fromEntries(kinds.map(kind => [kind, vi.fn(() => 'id')])) }
})
vi.mock('@/lib/saveFile', async load => {
  const real = await load<typeof import('@/lib/saveFile')>()
  const saveFile = vi.fn()
  const saveReply: typeof real.saveReply = async (reply, name) => {
    if (!reply.ok || /json|html/.test(reply.headers.get('Content-Type') ?? ''))
      return real.saveReply(reply, name)
    const file = new File([await reply.blob()], name!)
    saveFile(file, name)
    return file
  }
  return { ...real, saveFile, saveReply }
})

const sent = vi.fn<typeof fetch>()
const answers = (body: string, type: string, status = 200) =>
  sent.mockResolvedValueOnce(new Response(body, { status, headers: { 'Content-Type': type } }))
const bodySent = () => JSON.parse(String(sent.mock.lastCall![1]!.body))
const ids = (count: number) => Array.from({ length: count }, (_, index) => index + 1)
const BOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

beforeEach(() => {
  startToasts(toast)
  vi.stubGlobal('fetch', sent)
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.clearAllMocks()
})
afterEach(() => void vi.unstubAllGlobals())

it.each([
  ['the sign-in page of an ended session', '<html>', 'text/html', 200, 'Sesión expirada', undefined],
  [
    'a refusal that calls itself a success',
    '{"error":"Sin datos"}',
    'application/json',
    200,
    'Error al exportar',
    'Sin datos',
  ],
  [
    'a broken server with its own words',
    '{"message":"Sin memoria"}',
    'application/json',
    500,
    'Error del servidor',
    'Sin memoria',
  ],
  [
    'a page of HTML from a broken server',
    '<h1>502</h1>',
    'text/html',
    502,
    'Error del servidor',
    'Error desconocido',
  ],
])('saves no workbook of %s', async (_, body, type, status, title, description) => {
  answers(body, type, status)
  expect(await exportFull([1], true)).toBe(false)
  expect(saveFile).not.toHaveBeenCalled()
  expect(toast.success).not.toHaveBeenCalled()
  const told = expect.objectContaining({ id: 'id', ...(description && { description }) })
  expect(toast.error).toHaveBeenCalledExactlyOnceWith(title, told)
})

it('saves a workbook, and once more from its toast', async () => {
  answers('PK', BOOK)
  expect(await exportFull([4, 5], false)).toBe(true)
  expect(bodySent()).toEqual({ incidente_ids_json: '[4,5]', marcar_enviado: false })
  const { action } = vi.mocked(toast.success).mock.lastCall![1] as unknown as {
    action: { onClick: () => void }
  }
  action.onClick()
  expect(saveFile).toHaveBeenCalledTimes(2)
})

it('leaves more than a thousand incidents to the background', async () => {
  answers('PK', BOOK)
  await exportCompact(ids(1000), ['incidente'])
  expect(bodySent().async).toBe(false)
  expect(saveFile).toHaveBeenCalledOnce()

  answers('{"async":true,"success":true,"message":"En camino"}', 'application/json')
  await exportCompact(ids(1001), ['incidente'])
  expect(bodySent().async).toBe(true)
  expect(saveFile).toHaveBeenCalledOnce()
  expect(toast.success).toHaveBeenLastCalledWith(
    'Exportación iniciada en background',
    expect.objectContaining({ description: 'En camino' }),
  )

  answers('{"message":"No hay datos"}', 'application/json')
  await exportCompact(ids(5), ['incidente'])
  expect(toast.error).toHaveBeenLastCalledWith(
    'Error al exportar',
    expect.objectContaining({ description: 'No hay datos' }),
  )
})

it('names the status where a server says nothing of the serials', async () => {
  answers('{}', 'application/json', 500)
  await exportPlain('serials', [1])
  expect(toast.dismiss).toHaveBeenCalledWith('id')
  expect(toast.error).toHaveBeenLastCalledWith('Error al exportar series retiradas', {
    description: 'Error HTTP: 500',
  })
})
