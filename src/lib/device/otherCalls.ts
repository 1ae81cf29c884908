const holds = new Set<() => void>()
const running = new Set<object>()

/** For whatever carries a call: keeps it waiting while another call of this window begins. */
export function whenOthersCall(hold: () => void): () => void {
  holds.add(hold)
  return () => void holds.delete(hold)
}

/**
 * Before a call takes the microphone: whoever is on another line must not overhear it. Until the returned function is
 * called, the other lines are busy.
 */
export function holdOtherCalls(): () => void {
  for (const hold of holds) hold()
  const call = {}
  running.add(call)
  return () => void running.delete(call)
}

export const areOthersCalling = () => running.size > 0
