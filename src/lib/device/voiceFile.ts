const extensionOf = (format: string) =>
  format.includes('mp4') ? 'm4a' : format.includes('ogg') ? 'ogg' : 'webm'

const usualName = (extension: string) => `audio_${Date.now()}.${extension}`

/** What was recorded, under a name that says what it is: `audio_1741392000000.ogg`. */
export const voiceFile = (sound: Blob, fileName = usualName): File =>
  new File([sound], fileName(extensionOf(sound.type)), { type: sound.type })
