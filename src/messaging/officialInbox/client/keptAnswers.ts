import { useSyncExternalStore } from 'react'
import { Watched } from '@/lib/store'

export type Answer<Data> = {
  /** What is known; missing until the first answer. */
  data?: Data
  isLoading: boolean
  /** The last question got no answer. */
  hasFailed: boolean
}

const NOTHING = { isLoading: false, hasFailed: false }
const KEPT = 100

/** What the server said of each conversation. A late answer goes to its own, whichever is on screen. */
export class KeptAnswers<Data> extends Watched {
  private readonly answers = new Map<string, Answer<Data>>()
  private readonly questions = new Map<string, Promise<Data>>()

  read = (key: string): Answer<Data> => this.answers.get(key) ?? NOTHING

  /** What is known stays until the answer comes. Only the newest question counts; tells whether it was this one. */
  async load(key: string, question: Promise<Data>, signal?: AbortSignal): Promise<boolean> {
    this.questions.set(key, question)
    this.put(key, { ...this.read(key), isLoading: true, hasFailed: false })
    try {
      const data = await question
      if (this.questions.get(key) !== question) return false
      this.put(key, { data, isLoading: false, hasFailed: false })
      return true
    } catch {
      if (this.questions.get(key) === question)
        this.put(key, { ...this.read(key), isLoading: false, hasFailed: !signal?.aborted })
      return false
    }
  }

  change(key: string, edit: (data: Data | undefined) => Data | undefined): void {
    const answer = this.read(key)
    this.put(key, { ...answer, data: edit(answer.data) })
  }

  forget(key: string): void {
    this.questions.delete(key)
    this.answers.delete(key)
    this.tell()
  }

  private put(key: string, answer: Answer<Data>): void {
    this.answers.delete(key)
    this.answers.set(key, answer)
    const [oldest] = this.answers.keys()
    if (this.answers.size > KEPT && oldest !== undefined) this.answers.delete(oldest)
    this.tell()
  }
}

export const useKept = <Data>(answers: KeptAnswers<Data>, key: string): Answer<Data> =>
  useSyncExternalStore(answers.subscribe, () => answers.read(key))
