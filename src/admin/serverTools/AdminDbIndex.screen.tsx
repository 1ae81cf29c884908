import { Head, router } from '@inertiajs/react'
import { CircleX, Database, Search, SquareTerminal } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { ArtisanCommandOption } from '@/admin/model/serverTools'
import { AppLayout } from '@/shell/AppLayout'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { type Column, DataTable } from '@/ui/DataTable'
import { Input } from '@/ui/Field'
import { Loading } from '@/ui/Loading'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type AdminDbCompany = { id: number; nombre_empresa: string; estado_empresa?: string | null }
type AdminDbNotice = { tipo: 'ok' | 'error'; mensaje: string; output?: string }
type Reply = { mensaje?: string; output?: string; exitCode?: number }

const NOTICE_MS = 8000
const STATES = ['Activo', 'Inactivo'].map(value => ({ value, label: value }))

type AdminDbIndexProps = { empresas?: AdminDbCompany[]; artisanCommands?: ArtisanCommandOption[] }

export default function AdminDbIndex({ empresas = [], artisanCommands = [] }: AdminDbIndexProps) {
  const [search, setSearch] = useState('')
  const [busy, setBusy] = useState<ReadonlySet<string>>(new Set())
  const [notice, setNotice] = useState<AdminDbNotice>()
  useEffect(() => {
    const timer = notice && setTimeout(() => setNotice(undefined), NOTICE_MS)
    return () => clearTimeout(timer)
  }, [notice])

  /** Each company and each command has its own mark. */
  const marked = async (mark: string, work: () => Promise<void>) => {
    setBusy(now => new Set(now).add(mark))
    await work()
    setBusy(now => new Set([...now].filter(other => other !== mark)))
  }
  const send = async (method: 'PATCH' | 'POST', address: string, body: object, failed: string) => {
    const outcome = await judgedCall<Reply>(method, address, { body })
    if (outcome.kind !== 'recorded') {
      const reason = complaintOf(outcome)
      setNotice({ tipo: 'error', mensaje: outcome.kind === 'refused' ? reason : `${failed} ${reason}` })
      return false
    }
    const { mensaje = 'Listo.', output, exitCode = 0 } = outcome.data
    setNotice({ tipo: exitCode === 0 ? 'ok' : 'error', mensaje, output })
    return true
  }
  const changeState = ({ id }: AdminDbCompany, estado_empresa: string) =>
    marked(`empresa ${id}`, async () => {
      const address = route('admin.db.empresas.update', id)
      const isChanged = await send('PATCH', address, { estado_empresa }, 'Error al actualizar.')
      if (isChanged) await new Promise(resolve => router.reload({ only: ['empresas'], onFinish: resolve }))
    })
  const run = (comando: string) =>
    marked(`comando ${comando}`, async () => {
      await send('POST', route('admin.db.artisan'), { comando }, 'Error al ejecutar comando.')
    })

  const text = search.toLowerCase()
  const found = empresas.filter(
    ({ id, nombre_empresa }) => nombre_empresa.toLowerCase().includes(text) || String(id).includes(search),
  )
  const columns: Column<AdminDbCompany>[] = [
    { key: 'id', header: 'ID', width: '5rem', phone: 'line', cell: ({ id }) => `#${id}` },
    { key: 'empresa', header: 'Empresa', phone: 'title', cell: ({ nombre_empresa }) => nombre_empresa },
    {
      key: 'estado',
      header: 'Estado',
      width: '12rem',
      phone: 'corner',
      cell: company =>
        busy.has(`empresa ${company.id}`) ? (
          <Loading size="sm" />
        ) : (
          <SearchableSelect
            aria-label={`Estado de ${company.nombre_empresa}`}
            value={company.estado_empresa || 'Activo'}
            options={STATES}
            onValueChange={state => {
              if (state !== (company.estado_empresa || 'Activo')) void changeState(company, state)
            }}
          />
        ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Panel de Administración DB"
          subtitle="Acciones seguras sobre la base de datos y el sistema. Solo Super Admins."
          icon={<Database />}
          backHref={route('admin.configuraciones.index')}
        />
      }
    >
      <Head title="Admin DB" />
      {notice && (
        <Alert
          tone={notice.tipo === 'ok' ? 'success' : 'error'}
          // Below the bars, however far down the button was.
          className="sticky top-[calc(4rem+var(--inset-top)+var(--banner))] z-10 shadow-float phone:top-[calc(8.25rem+var(--banner))]"
        >
          <p>{notice.mensaje}</p>
          {notice.output && (
            <pre
              {...scrollsByKeyboard}
              className="wrap-anywhere mt-1 max-h-80 overflow-y-auto whitespace-pre-wrap text-xs"
            >
              {notice.output}
            </pre>
          )}
        </Alert>
      )}
      <Card
        title={
          <span className="flex items-center gap-2">
            <Database className="size-4" aria-hidden /> Gestión de Empresas
          </span>
        }
        className="flex flex-col gap-3"
      >
        <p className="text-muted-foreground">
          Modifica flags críticos de empresas sin acceso directo a la BD.
        </p>
        <span className="relative max-w-md">
          <Search
            className="absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            type="search"
            aria-label="Buscar empresa"
            placeholder="Buscar empresa o ID..."
            className="pl-9"
            value={search}
            onChange={event => setSearch(event.target.value)}
          />
        </span>
        <DataTable
          label="Empresas"
          rows={found}
          rowKey={({ id }) => id}
          columns={columns}
          empty={
            <p className="flex items-center justify-center gap-2 p-6 text-muted-foreground">
              <CircleX className="size-4" aria-hidden /> No se encontraron empresas.
            </p>
          }
        />
      </Card>
      <Card
        title={
          <span className="flex items-center gap-2">
            <SquareTerminal className="size-4" aria-hidden /> Comandos del Sistema
          </span>
        }
        className="flex flex-col gap-3"
      >
        <p className="text-muted-foreground">
          Comandos Artisan seguros disponibles para ejecutar desde aquí.
        </p>
        <ul className="grid grid-cols-1 gap-3 phone:grid-cols-2">
          {artisanCommands.map(({ comando, descripcion }) => {
            const isRunning = busy.has(`comando ${comando}`)
            return (
              <li key={comando} className="flex items-center gap-3 rounded-md border border-border p-3">
                <span className="min-w-0 flex-1">
                  <code className="font-medium">{comando}</code>
                  <span className="block text-muted-foreground text-sm">{descripcion}</span>
                </span>
                <Button
                  variant="outline"
                  size="small"
                  disabled={isRunning}
                  aria-label={`Ejecutar ${comando}`}
                  onClick={() => void run(comando)}
                >
                  {isRunning ? <Loading size="sm" /> : 'Ejecutar'}
                </Button>
              </li>
            )
          })}
        </ul>
      </Card>
    </AppLayout>
  )
}
