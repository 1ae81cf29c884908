import type { ExternalToast, toast as kitToast } from 'sonner'

type Kit = typeof kitToast
type Kind = 'success' | 'error' | 'info' | 'warning' | 'loading' | 'message'
type Title = Parameters<Kit>[0]

let kit: Kit | undefined
let said = 0
const early: ((kit: Kit) => void)[] = []

/** The kit comes once the first page stands. What is said before that waits for it. */
export function startToasts(started: Kit): void {
  kit = started
  for (const say of early.splice(0)) say(started)
}

const say = (kind: Kind) => (title: Title, options?: ExternalToast) => {
  if (kit) return kit[kind](title, options)
  said++
  const id = options?.id ?? `early-${said}`
  early.push(kit => kit[kind](title, { ...options, id }))
  return id
}

const tell = (act: (kit: Kit) => void) => (kit ? act(kit) : void early.push(act))

export const toast = Object.assign(say('message'), {
  success: say('success'),
  error: say('error'),
  info: say('info'),
  warning: say('warning'),
  loading: say('loading'),
  dismiss: (id?: ToastId) => tell(kit => kit.dismiss(id)),
})

type Texts = { loading?: string; success?: string; error?: string }
type ToastId = string | number

/** Feedback from the client itself. Screens that need an action button or a fixed id use the kit's `toast` directly. */
export const appToast = {
  success: (title: string, description?: string) => toast.success(title, { description, duration: 3000 }),
  error: (title: string, description?: string) => toast.error(title, { description, duration: 5000 }),
  info: (title: string, description?: string) => toast.info(title, { description, duration: 4000 }),
  warning: (title: string, description?: string) => toast.warning(title, { description, duration: 4000 }),
  loading: (title: string, description?: string): ToastId => toast.loading(title, { description }),
  update: (id: ToastId, kind: 'success' | 'error' | (string & {}), title: string, description?: string) => {
    if (kind === 'success') toast.success(title, { id, description, duration: undefined })
    if (kind === 'error') toast.error(title, { id, description, duration: undefined })
  },
  dismiss: (id: ToastId) => toast.dismiss(id),
  dismissAll: () => toast.dismiss(),
  promise: <Result>(promise: Promise<Result>, texts: Texts) =>
    tell(kit =>
      kit.promise(promise, {
        loading: texts.loading ?? 'Cargando...',
        success: texts.success ?? '¡Operación exitosa!',
        error: texts.error ?? 'Ocurrió un error',
      }),
    ),
}

/** What tells of one change of the connection shares one message. */
export const CONNECTION = 'connection'
