import { router } from '@inertiajs/react'
import { appToast } from '@/ui/toast'

let asked: URL | undefined

/** Called once. A colleague may delete the record whose page is open: whoever works on it is told, and led back to its list. */
export function noticeGoneRecords(): void {
  router.on('start', ({ detail: { visit } }) => {
    if (!visit.prefetch) asked = visit.url
  })
  router.on('httpException', event => {
    const { status, headers } = event.detail.response
    if (headers['x-inertia'] || ![404, 410].includes(status)) return
    event.preventDefault()
    appToast.error('Esto ya no existe', 'Puede que alguien lo haya eliminado.')
    const record = recordOf(window.location.pathname)
    if (record && asked && `${asked.pathname}/`.startsWith(`${record.path}/`)) router.visit(record.list)
  })
}

/** "/areas/3/edit" shows the record "/areas/3" of the list "/areas". */
function recordOf(pathname: string): { path: string; list: string } | undefined {
  const [path, list] = pathname.match(/^(.+?)\/\d+(?=\/|$)/) ?? []
  return path && list ? { path, list } : undefined
}
