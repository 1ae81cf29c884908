/** In the order in which they are tried. The last is taken without asking the browser. */
export const VOICE_FORMATS = ['audio/webm;codecs=opus', 'audio/ogg;codecs=opus', 'audio/mp4', 'audio/webm']

export type VoiceRecording = {
  pause: () => void
  resume: () => Promise<void>
  finish: () => Promise<Blob>
  discard: () => void
}

/** Without a loudspeaker or headphones some browsers never start the wire. */
const WIRE_MS = 1000

/**
 * Records from the microphone until it is finished or discarded. The recorder hangs on a wire of its own, so that the
 * microphone can be let go during a pause and taken up again in the same recording. Where there is no wire, it hangs on the
 * microphone itself, which stays on. `onLost` is called when the device
 * takes the microphone away, `onSound` with each piece as it comes.
 */
export async function recordVoice(
  formats: string[],
  onLost: () => void,
  onSound: (piece: Blob) => void = () => undefined,
): Promise<VoiceRecording> {
  const format = formats.find(type => MediaRecorder.isTypeSupported(type)) ?? formats.at(-1)
  const audio = new AudioContext()
  const wire = audio.createMediaStreamDestination()
  const pieces: Blob[] = []
  let microphone: MediaStream | undefined
  let isOver = false

  const letGo = () => {
    for (const track of microphone?.getTracks() ?? []) track.stop()
    microphone = undefined
  }
  const takeUp = async () => {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    microphone = stream
    if (isOver) letGo()
    else {
      for (const track of stream.getTracks()) track.addEventListener('ended', onLost)
      audio.createMediaStreamSource(stream).connect(wire)
      await Promise.race([audio.resume(), new Promise(resolve => setTimeout(resolve, WIRE_MS))])
    }
    return stream
  }
  const end = () => {
    isOver = true
    letGo()
    void audio.close()
  }

  try {
    const stream = await takeUp()
    const isWired = audio.state !== 'suspended'
    const recorder = new MediaRecorder(isWired ? wire.stream : stream, { mimeType: format })
    recorder.addEventListener('dataavailable', ({ data }) => {
      if (data.size === 0) return
      pieces.push(data)
      onSound(data)
    })
    recorder.start(250)
    return {
      pause: () => {
        recorder.pause()
        if (isWired) letGo()
      },
      resume: async () => {
        if (isWired) await takeUp()
        if (!isOver) recorder.resume()
      },
      finish: () =>
        new Promise(resolve => {
          recorder.addEventListener('stop', () => {
            end()
            resolve(new Blob(pieces, { type: format }))
          })
          recorder.stop()
        }),
      discard: () => {
        if (recorder.state !== 'inactive') recorder.stop()
        end()
      },
    }
  } catch (failure) {
    end()
    throw failure
  }
}
