const holds = new Set<() => void>()

/** For whatever carries a call: keeps it waiting while another call of this window begins. */
export function whenOthersCall(hold: () => void): () => void {
  holds.add(hold)
  return () => void holds.delete(hold)
}

/** Before a call takes the microphone: whoever is on another line must not overhear it. */
export function holdOtherCalls(): void {
  for (const hold of holds) hold()
}
