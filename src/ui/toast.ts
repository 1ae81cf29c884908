import { toast } from 'sonner'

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
    toast.promise(promise, {
      loading: texts.loading ?? 'Cargando...',
      success: texts.success ?? '¡Operación exitosa!',
      error: texts.error ?? 'Ocurrió un error',
    }),
}

/** What tells of one change of the connection shares one message. */
export const CONNECTION = 'connection'

export { toast }
