import { Store } from '@/lib/store'
import type { PageHeaderAction } from '@/shell/PageHeader'

/** The main button of the page on show, as its header has it. An empty list repeats it in words. */
export const mainAction = new Store<PageHeaderAction | undefined>(undefined)

export const mainOf = (actions: readonly PageHeaderAction[]) =>
  actions.findLast(({ variant = 'default', isBack }) => variant === 'default' && !isBack)
