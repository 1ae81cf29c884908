import { settleChangedButtons } from '@/app/changedButtons'
import { tellCutWords } from '@/app/cutWords'

/** What every page has, and none waits for. */
settleChangedButtons()
tellCutWords()
