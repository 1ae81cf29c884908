import { settleChangedButtons } from '@/app/changedButtons'
import { tellCutWords } from '@/app/cutWords'
import { fetchBrokenScreen } from '@/shell/errors/ErrorBoundary'

/** What every page has, and none waits for. */
settleChangedButtons()
tellCutWords()
fetchBrokenScreen().catch(() => undefined)
