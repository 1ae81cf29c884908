import { settleChangedButtons } from '@/app/changedButtons'
import { tellCutWords } from '@/app/cutWords'
import { tellOfWritesSentBeside } from '@/app/newsOfSentWrites'
import { fetchBrokenScreen } from '@/shell/errors/ErrorBoundary'

/** What every page has, and none waits for. */
settleChangedButtons()
tellCutWords()
tellOfWritesSentBeside()

/** What may be needed once the connection is gone, or a newer client there. */
fetchBrokenScreen().catch(() => undefined)
import('@/offline/queue/sendEntry').catch(() => undefined)
