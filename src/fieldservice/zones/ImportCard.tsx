/*
 * Uploads a spreadsheet of zones and shows either the form or the result of the last import, never
 * both. `send` posts the file; if the server refused rows, it keeps them as a run, and the card
 * then shows that run until `forget` clears it. An import without refused rows leaves no result
 * here and just empties the file field.
 */
import { useState } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { useTyped } from '@/offline/typed/useTyped'
import { FilesField } from '@/shell/files/FilesField'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ImportResult, refusedRows } from '@/shell/imports/ImportResult'
import { useImport } from '@/shell/imports/importRuns'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Checkbox } from '@/ui/Checkbox'

/**
 * What the server flashes after an import. The type of the refused rows is taken from
 * `refusedRows`, so the two can't drift apart.
 */
type ZoneImport = { configuradas: number; rechazadas: Parameters<typeof refusedRows>[0] }

export function ImportCard() {
  const empresa = useTenantId()
  const [file, setFile] = useTyped<File | null>('zonas', null)
  // On at first: communes that the file names and the server lacks are to be created unless
  // somebody unticks the box.
  const [creates, setCreates] = useState(true)
  const { busy, run } = useBusy<void>()
  const { run: last, keep, forget } = useImport('zonas')
  const send = async () => {
    // The flag goes beside the file as the text '1' or '0', not as a boolean.
    const data = { archivo: file, crear_comunas: creates ? '1' : '0' }
    const address = route('fieldservice.zonas.store', empresa)
    // Somebody has to read which rows were refused.
    const outcome = await write('POST', address, data, { preserveScroll: true, neverWaits: true })
    // A write that isn't done ends here with the file still chosen, so it can be sent again. The
    // check for `file` also narrows its type for `file.name` below.
    if (!file || !isDone(outcome)) return
    const flash = outcome.kind === 'recorded' ? (outcome.page?.props as SharedPageProps)?.flash : undefined
    const result = flash?.import_result as ZoneImport | undefined
    // Passes over both a missing result and an empty list, so `keep` runs just when there is
    // something to read.
    if (result?.rechazadas.length) {
      const counts = { configuradas: result.configuradas }
      keep({ fileName: file.name, counts, refused: refusedRows(result.rechazadas) })
    }
    setFile(null)
  }
  if (last) {
    return (
      <Card title="Importar Zonas desde Excel">
        <ImportResult
          run={last}
          kind="zonas"
          counts={{ configuradas: ['comunas configuradas', 'success', 'comuna configurada'] }}
          onAgain={forget}
        />
      </Card>
    )
  }
  return (
    <Card title="Importar Zonas desde Excel" className="flex flex-col gap-3">
      <div className="flex flex-wrap items-end gap-4">
        <FilesField
          className="max-phone:w-full"
          label="Archivo Excel (.xlsx, .csv)"
          accept=".xlsx,.xls,.csv"
          maxMB={5}
          most={1}
          files={file ? [file] : []}
          onChange={([chosen = null]) => setFile(chosen)}
        />
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
        <label className="flex min-h-9 items-center gap-2 max-phone:min-h-11">
          <Checkbox checked={creates} onCheckedChange={setCreates} />
          Crear comunas que no existan
        </label>
        <Button disabled={!file || busy} onClick={() => run(send)}>
          {busy ? 'Importando...' : 'Importar'}
        </Button>
      </div>
      <p className="text-muted-foreground text-xs">
        El archivo debe tener columnas: zona (cercana/lejana/extrema), region (número romano), comuna (nombre)
      </p>
    </Card>
  )
}
