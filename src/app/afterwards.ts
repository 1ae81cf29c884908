import { settleChangedButtons } from '@/app/changedButtons'
import { tellCutWords } from '@/app/cutWords'
import { renewOvertakenAnswers } from '@/app/overtakenAnswers'

/** What every page has, and none waits for. */
settleChangedButtons()
tellCutWords()
renewOvertakenAnswers()
