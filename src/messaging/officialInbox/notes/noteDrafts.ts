import { keptInput } from '@/offline/typed/keptInput'

/** What is half written waits with its incident, wherever its notes are shown. */
export const noteDrafts = keptInput('nota de incidente', '')
