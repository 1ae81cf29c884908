export type Step = 'take' | 'arrive' | 'close'

/** What a technician visits, in the words of its area: whose place it is, its page, and where its steps are sent. */
export type VisitedRecord = {
  name: string
  page: string
  steps: Partial<Record<Step, string>>
}
