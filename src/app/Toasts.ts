import { onDemand } from '@/ui/onDemand'

/** In a file of its own: what defines a component is loaded anew by itself while developing, and the entry must not be. */
export const Toasts = onDemand(() => import('@/app/ToastStack').then(file => file.ToastStack))
