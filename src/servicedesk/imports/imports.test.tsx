/*
 * Tests the two import dialogs for incidents and the filters of an import's lists. The dialogs are
 * driven as a user would, by choosing files and pressing buttons, while replies, reloads and saved
 * files are stood in for by spies. Those spies are shared by the tests, so their calls are cleared
 * before each one.
 */
import { router } from '@inertiajs/react'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import * as http from '@/lib/http'
import { saveFile } from '@/lib/saveFile'
import { filterDuplicates, filterLogs, NO_FILTERS } from '@/servicedesk/imports/importFilters'
import { ImportarEstadosModal } from '@/servicedesk/imports/incidents/ImportarEstadosModal'
import { ImportarQplModal } from '@/servicedesk/imports/incidents/ImportarQplModal'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

beforeAll(Dialog.fetch)

// With spy the real modules stay in place and their exports can be watched, or overridden for one
// call.
vi.mock('@/lib/http', { spy: true })
vi.mock('@/lib/saveFile', { spy: true })

// These elements of a browser can't read files yet.
Blob.prototype.arrayBuffer = function () {
  return new Promise(resolve => {
    const reader = new FileReader()
    // slice copies the bytes, so the buffer handed on holds exactly them.
    reader.onload = () => resolve(new Uint8Array(reader.result as ArrayBuffer).slice().buffer)
    reader.readAsArrayBuffer(this)
  })
}
const textOf = async (content: unknown) => new TextDecoder().decode(await (content as Blob).arrayBuffer())

const call = vi.mocked(http.call)
const reload = vi.spyOn(router, 'reload').mockReturnValue(undefined)
const say = {
  info: vi.spyOn(appToast, 'info'),
  success: vi.spyOn(appToast, 'success'),
  warning: vi.spyOn(appToast, 'warning'),
  error: vi.spyOn(appToast, 'error'),
}
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
/**
 * applyAccept is off so that a file of the wrong kind still reaches the dialog's own check.
 */
const upload = (file: File) =>
  userEvent.upload(screen.getByLabelText('Archivo'), file, { applyAccept: false })
/**
 * Waits for the file's name to appear, so it suits only files the dialog takes.
 */
const choose = async (file: File) => {
  await upload(file)
  await screen.findByText(file.name)
}
const csv = (text: string, name = 'datos.csv', type = 'text/csv') => new File([text], name, { type })

// Clearing forgets the calls but keeps the stubs, so reload still does nothing real.
beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.mocked(saveFile).mockReturnValue(undefined)
})

describe('states of incidents', () => {
  // Each row holds the reply, the toast expected, its text and the number of reloads. Only a reply
  // with successes reloads: two errors alone give 0.
  it.each([
    [{ exitosos: 3, errores: 2 }, 'info', '✅ 3 actualizados | ⚠️ 2 con errores', 1],
    [{ exitosos: 3, errores: 0 }, 'success', '✅ 3 estados actualizados correctamente', 1],
    [{ exitosos: 0, errores: 2 }, 'warning', '⚠️ 2 registros con errores', 0],
    [{ exitosos: 0, errores: 0 }, undefined, '', 0],
  ] as const)(
    'of %o say so, and bring the list up to date where one changed',
    async (reply, kind, text, reloads) => {
      call.mockResolvedValueOnce(reply)
      const onClose = vi.fn()
      render(<ImportarEstadosModal open onClose={onClose} />)
      // Pressed without a file first: that must bring a complaint and leave the one queued reply
      // for the second press.
      await press('Importar')
      expect(screen.getByText('Por favor selecciona un archivo')).toBeVisible()
      await choose(csv('Incidente;Estado\n1;Abierto'))
      await press('Importar')
      await screen.findByText(/importación completada/)
      // Checks all four kinds, so a second toast fails the test; with kind undefined none may
      // appear.
      for (const [name, spy] of Object.entries(say)) {
        if (name === kind) expect(spy).toHaveBeenCalledExactlyOnceWith(text)
        else expect(spy).not.toHaveBeenCalled()
      }
      await press('Cerrar')
      expect(onClose).toHaveBeenCalledOnce()
      expect(reload).toHaveBeenCalledTimes(reloads)
    },
  )

  it('may have changed when no answer came in time', async () => {
    // Silence doesn't prove that nothing was changed, so closing must still reload the list once.
    call.mockRejectedValueOnce(new DOMException('late', 'TimeoutError'))
    render(<ImportarEstadosModal open onClose={() => {}} />)
    await choose(csv('Incidente;Estado\n1;Abierto'))
    await press('Importar')
    await waitFor(() =>
      expect(say.error).toHaveBeenCalledWith(expect.stringContaining('Tiempo de espera agotado')),
    )
    await press('Cerrar')
    expect(reload).toHaveBeenCalledOnce()
  })
})

describe('numbers of the acquirer', () => {
  it('shows what a CSV file begins with, and saves what became of each row', async () => {
    // The second message holds quotes and a comma, the two things a CSV field has to escape.
    const detalles = [
      { estado: 'exitoso', mensaje: 'PV-1 registrado' },
      { estado: 'error', mensaje: 'El "2", no existe' },
    ]
    call.mockResolvedValueOnce({ exitosos: 1, errores: 1, detalles })
    const onComplete = vi.fn()
    render(<ImportarQplModal open onClose={() => {}} onComplete={onComplete} />)
    // Quoted fields must show bare, and the line with a single column must not appear in the
    // preview.
    await choose(csv('N° Incidente,N° QPL\n"INC-1","PV-1"\nsolo\nINC-2,PV-2'))
    expect(await screen.findByText('PV-1')).toBeVisible()
    expect(screen.queryByText('solo')).toBeNull()

    // A refused file must also clear the preview of the one before it.
    await upload(new File(['x'], 'foto.png', { type: 'image/png' }))
    expect(screen.getByText(/Por favor selecciona un archivo CSV o Excel/)).toBeVisible()
    expect(screen.queryByText('PV-1')).toBeNull()

    // With an empty type only the name, here in capitals, tells that this is a CSV file.
    await choose(csv('a,b\n1,2', 'DATOS.CSV', ''))
    expect(await screen.findByText('Ejemplo: QPL456789')).toBeVisible()
    await press('Importar')
    await waitFor(() => expect(onComplete).toHaveBeenCalledOnce())
    await press('Descargar resultado')
    const [content, name] = vi.mocked(saveFile).mock.lastCall!
    expect(name).toMatch(/^importacion_qpl_\d{4}-\d\d-\d\d\.csv$/)
    // Each quote is doubled and the message wrapped in quotes, so "2" comes out as ""2"".
    expect(await textOf(content)).toBe(
      'Estado,Detalle\nEXITOSO,"PV-1 registrado"\nERROR,"El ""2"", no existe"',
    )
  })
})

describe('filters of an import', () => {
  // A time without a zone is read as local, so the days below hold wherever the tests run.
  const at = (time: string) => new Date(time).toISOString()
  // Forty seconds apart across midnight, with one code contained in the other.
  const duplicates = [
    {
      codigo_comercio: '123',
      serie: 'PX1',
      tipo: 'serie_existente_bd',
      created_at: at('2025-03-07T23:59:30'),
    },
    {
      codigo_comercio: '1234',
      serie: null,
      tipo: 'contacto_duplicado',
      created_at: at('2025-03-08T00:00:10'),
    },
  ]
  // 'SERIE' finds the first row through its tipo, whatever the case. '123' fits both codes, accion
  // has no say over duplicates, and a first day without a last one filters nothing.
  it.each([
    [{ search: 'SERIE' }, 1],
    [{ search: 'px1' }, 1],
    [{ codigo: '123' }, 2],
    [{ tipo: 'contacto_duplicado', accion: 'otra' }, 1],
    [{ desde: '2025-03-08' }, 2],
    [{ desde: '2025-03-07', hasta: '2025-03-07' }, 1],
  ])('%o leave %i rows', (filters, count) => {
    expect(filterDuplicates(duplicates, { ...NO_FILTERS, ...filters })).toHaveLength(count)
  })

  it('look for the merchant’s name in the log', () => {
    const log = {
      accion: 'alta',
      descripcion: 'Creado',
      created_at: at('2025-03-07T10:00'),
      codigo_comercio: '1',
    }
    // The second row has no comercio, which the search must survive; tipo has no say over the log.
    const rows = [{ ...log, comercio: { nombre_fantasia: 'Café Altura' } }, log]
    expect(filterLogs(rows, { ...NO_FILTERS, search: 'altura', tipo: 'no cuenta' })).toEqual([rows[0]])
  })
})
