/** A second of sound as a .wav file, for the demo's recordings and voice messages. */
export function tone(): Uint8Array {
  const rate = 8000
  // One byte per sample makes 8000 samples one second, behind a header of 44 bytes: 8044 in all.
  const sound = new DataView(new ArrayBuffer(44 + rate))
  const write = (place: number, text: string) => {
    for (let index = 0; index < text.length; index++) sound.setUint8(place + index, text.charCodeAt(index))
  }
  write(0, 'RIFF')
  // Counts only what follows this field: 8044 less 8 is 8036.
  sound.setUint32(4, 36 + rate, true)
  write(8, 'WAVEfmt ')
  sound.setUint32(16, 16, true)
  sound.setUint16(20, 1, true)
  sound.setUint16(22, 1, true)
  sound.setUint32(24, rate, true)
  sound.setUint32(28, rate, true)
  sound.setUint16(32, 1, true)
  sound.setUint16(34, 8, true)
  write(36, 'data')
  sound.setUint32(40, rate, true)
  // Eight-bit samples are unsigned: silence is 128, and the wave runs from 78 to 178.
  for (let place = 0; place < rate; place++)
    sound.setUint8(44 + place, 128 + Math.round(50 * Math.sin((place * 2 * Math.PI * 330) / rate)))
  return new Uint8Array(sound.buffer)
}
