import { type RefObject, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { cardArchive } from '@/hr/credentials/cardFiles'
import { type CardEditor, personFields, type SavedCard } from '@/hr/credentials/useCardEditor'
import { batchRow, type IdCardRecord, startNumber } from '@/hr/model/cards'
import { byColumn, readCsv } from '@/lib/csv'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import { digestOf, newKey } from '@/offline/connection/writeKeys'
import { judgedCall } from '@/shell/forms/judgedCall'
import { whyNot } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

const MOST = 500

type Rows = Record<string, string>[]

/** One card for each row of a file: stored, drawn and packed, one after the other, through the editor's own faces. */
export function useBatch(editor: CardEditor, faces: RefObject<HTMLDivElement | null>, onSaved: () => void) {
  const [rows, setRows] = useState<Rows>([])
  const [done, setDone] = useState<number | null>(null)
  const [brokeOff, setBrokeOff] = useState<string>()
  /** Of a batch that broke off: whoever has a card keeps it when the same rows begin again. */
  const stored = useRef(new Map<string, IdCardRecord>())
  const batch = useRef('')
  const hasLeft = useRef(false)
  useEffect(() => {
    hasLeft.current = false
    return () => {
      hasLeft.current = true
    }
  }, [])

  const load = async (file: File) => {
    setBrokeOff(undefined)
    try {
      const found = byColumn(await readCsv(file))
      if (found.length > MOST) throw new Error(`El archivo trae ${found.length} filas; el máximo es ${MOST}`)
      if (!found.length) throw new Error('El archivo no trae filas')
      setRows(found)
    } catch (error) {
      setRows([])
      appToast.error(error instanceof Error ? error.message : 'No se pudo leer el archivo')
    }
  }

  const store = async (
    key: string,
    body: { numero_credencial: string; datos_json: string },
  ): Promise<IdCardRecord> => {
    const kept = stored.current.get(key)
    const outcome = kept
      ? await judgedCall<SavedCard>('PUT', route('rrhh.credenciales.actualizar', kept.id), {
          body: { ...body, numero_credencial: kept.numero_credencial },
        })
      : await judgedCall<SavedCard>('POST', route('rrhh.credenciales.guardar'), {
          body,
          // A card whose answer got lost has taken its number: the row begins again with another one.
          headers: { 'Idempotency-Key': `${batch.current}_${digestOf(key + body.datos_json)}` },
        })
    if (outcome.kind !== 'recorded') throw new Error(whyNot(outcome))
    stored.current.set(key, outcome.data.credencial)
    return outcome.data.credencial
  }

  const start = async () => {
    if (!rows.length) {
      appToast.error('Por favor carga un archivo CSV')
      return
    }
    if (!(await editor.mayStartBatch())) return
    setDone(0)
    setBrokeOff(undefined)
    batch.current ||= newKey()
    let at = 0
    // Forty cards with one face, or the last row over the card that was open: the design alone goes on.
    editor.clear()
    const { form, design, camposCustom } = editor
    const datos_json = JSON.stringify({ ...design, camposCustom })
    const archive = cardArchive()
    try {
      const { numero } = await call<{ numero: string }>('GET', route('rrhh.credenciales.proximo-numero'))
      const first = startNumber(numero)
      for (const [index, row] of rows.entries()) {
        if (hasLeft.current) return
        at = index
        const person = { ...form, ...batchRow(row), numeroCredencial: `KVR-${first + index}`, qrData: '' }
        const key = `${index} ${JSON.stringify(row)}`
        const { numero_credencial, qr_data } = await store(key, { ...personFields(person), datos_json })
        if (hasLeft.current) return
        flushSync(() => {
          editor.showRow({ ...person, numeroCredencial: numero_credencial, qrData: qr_data ?? '' })
          setDone(index + 1)
        })
        await archive.add(faces.current, numero_credencial)
      }
      await archive.save()
      stored.current.clear()
      batch.current = ''
      // Its last row has its card: another press on "Guardar" would make a second one.
      editor.clear()
      appToast.success(`Generado lote de ${counted(rows.length, 'credencial', 'credenciales')}`)
    } catch (error) {
      const reason = error instanceof Error ? error.message : 'no se pudo dibujar una credencial'
      appToast.error(`Error al generar lote: ${reason}`)
      const { nombre } = batchRow(rows[at]!)
      setBrokeOff(`El lote se detuvo en la fila ${at + 1}${nombre ? ` (${nombre})` : ''}: ${reason}`)
    } finally {
      if (!hasLeft.current) {
        setDone(null)
        onSaved()
      }
    }
  }
  return { rows, load, start, done, busy: done !== null, brokeOff }
}
