declare global {
  /** The one ringtone of this window, whoever started it. */
  var __whatsappCallRingtone: HTMLAudioElement | null | undefined
}

export function startRingtone(): void {
  stopRingtone()
  const sound = new Audio('/sounds/bell.mp3')
  sound.loop = true
  sound.volume = 0.5
  globalThis.__whatsappCallRingtone = sound
  // Browsers refuse sounds until the user has touched the page: the call goes on without.
  void sound.play()?.catch(() => undefined)
}

export function stopRingtone(): void {
  const sound = globalThis.__whatsappCallRingtone
  if (!sound) return
  sound.pause()
  sound.currentTime = 0
  globalThis.__whatsappCallRingtone = null
}
