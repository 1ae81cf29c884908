import type { FormDataType } from '@inertiajs/core'
import type { ReactNode } from 'react'
import type { EntryDialogProps } from '@/callcentre/frame/EntryDialog'
import { onDemand } from '@/ui/onDemand'

/** Makes or changes an entry of the call centre's catalogues. Rendered while it is open, it begins anew each time. */
export const CentralEntryDialog = onDemand(() =>
  import('@/callcentre/frame/EntryDialog').then(({ EntryDialog }) => EntryDialog),
) as <Fields extends FormDataType<Fields>>(props: EntryDialogProps<Fields>) => ReactNode
