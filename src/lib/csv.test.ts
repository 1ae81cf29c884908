/*
 * Checks that CSV text is read whatever its separator, quotes or encoding, that written cells keep
 * their content and can't start a formula, and that server replies are saved or turned into
 * errors.
 */
import { Blob as NodeBlob } from 'node:buffer'
import { afterEach, expect, it, vi } from 'vitest'
import { byColumn, csvText, readCsv } from '@/lib/csv'
import { HttpError } from '@/lib/http'
import { saveReply } from '@/lib/saveFile'

afterEach(() => vi.restoreAllMocks())

/** The blobs of jsdom can't be read. */
const read = (content: string | Uint8Array) => readCsv(new NodeBlob([content]) as unknown as Blob)
/**
 * One byte per letter, as in windows-1252 for the letters used here. The lone byte of `ó` is
 * invalid UTF-8, which makes `readCsv` fall back to that alphabet.
 */
const windows = (text: string) => Uint8Array.from(text, letter => letter.charCodeAt(0))

it.each([
  [
    'commas',
    'codigo,nombre\r\n12,Almacén\r\n',
    [
      ['codigo', 'nombre'],
      ['12', 'Almacén'],
    ],
  ],
  [
    'semicolons beside decimal commas',
    'monto;total\n1,5;2,5',
    [
      ['monto', 'total'],
      ['1,5', '2,5'],
    ],
  ],
  [
    'tabs',
    'a\tb\n1\t2',
    [
      ['a', 'b'],
      ['1', '2'],
    ],
  ],
  [
    'the mark of UTF-8',
    '\uFEFFcodigo;x\n1;2',
    [
      ['codigo', 'x'],
      ['1', '2'],
    ],
  ],
  [
    'quotes',
    '"a;b",c\n"di ""hola""\ny chao",2',
    [
      ['a;b', 'c'],
      ['di "hola"\ny chao', '2'],
    ],
  ],
  [
    'empty lines',
    'a,b\n\n , \n1,2\n\n',
    [
      ['a', 'b'],
      ['1', '2'],
    ],
  ],
  ['a single column', 'serie\n00123', [['serie'], ['00123']]],
])('reads %s', async (_, text, rows) => {
  expect(await read(text)).toEqual(rows)
})

it('reads what Excel for Windows writes', async () => {
  const rows = await read(windows('Región;Año\nÑuble;2025'))
  expect(byColumn(rows)).toEqual([{ región: 'Ñuble', año: '2025' }])
})

it('writes cells that stay what they are', async () => {
  const text = csvText(
    ['Nombre', 'Valor'],
    [
      ['Café "Sur"; local 2', -1500.5],
      ['=HYPERLINK("http://x")', null],
    ],
  )
  expect(text).toBe('\uFEFFNombre;Valor\n"Café ""Sur""; local 2";"-1500.5"\n"\'=HYPERLINK(""http://x"")";""')
  // `-2+3` gets an apostrophe because more than figures follows its sign; the phone number and the
  // lone `-` don't. In `\t=1` the tab itself counts as the opening sign, and the apostrophe before
  // it also keeps the tab from being trimmed on reading.
  const cells = ['@SUM(A1)', '-2+3', '\t=1', '+56 9 1234 5678', '-', 'a=b']
  const [, written = []] = await read(csvText([...'abcdef'], [cells]))
  expect(written).toEqual(["'@SUM(A1)", "'-2+3", "'\t=1", '+56 9 1234 5678', '-', 'a=b'])
})

it('saves what a server sent under its name, and fails with the words of a refusal', async () => {
  URL.createObjectURL = () => 'blob:1'
  const saved = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue(undefined)
  const headers = {
    'Content-Type': 'application/pdf',
    'Content-Disposition': "attachment; filename=a.pdf; filename*=UTF-8''Gu%C3%ADa%20%231.pdf",
  }
  // The encoded `filename*` wins over the plain `a.pdf`.
  expect((await saveReply(new Response('%PDF', { headers }))).name).toBe('Guía #1.pdf')
  expect(saved).toHaveBeenCalledOnce()

  const refusal = Response.json({ error: 'Sin incidentes' }, { status: 422 })
  await expect(saveReply(refusal)).rejects.toEqual(
    new HttpError(422, { error: 'Sin incidentes' }, 'Sin incidentes'),
  )
  // JSON with status 200 is no file either: its message becomes the error, and the click count
  // below stays at one.
  await expect(saveReply(Response.json({ message: 'En cola' }))).rejects.toThrow('En cola')
  expect(saved).toHaveBeenCalledOnce()
})
