import { Watched } from '@/lib/store'

const beginning = new Watched()
const running = new Set<object>()

/** For whatever carries a call: keeps it waiting while another call of this window begins. */
export const whenOthersCall = beginning.subscribe

/**
 * Before a call takes the microphone: whoever is on another line must not overhear it. Until the returned function is
 * called, the other lines are busy.
 */
export function holdOtherCalls(): () => void {
  beginning.tell()
  const call = {}
  running.add(call)
  return () => void running.delete(call)
}

export const areOthersCalling = () => running.size > 0
