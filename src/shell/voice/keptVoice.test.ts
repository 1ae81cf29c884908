/*
 * Follows one recording from the first word, through leaving its screen and the late pieces, to
 * being offered back and forgotten.
 */
import { beforeEach, expect, it } from 'vitest'
import { openPage } from '@/offline/queue/fakeServer'
import { keepVoice, leftVoice } from '@/shell/voice/keptVoice'

beforeEach(() => openPage())

it('offers what was said in its order, in its conversation alone, once nobody speaks any more', async () => {
  const voice = keepVoice('chat 1')
  voice.add(new Blob(['0 '], { type: 'audio/webm' }))
  expect(await leftVoice('chat 1')).toBeUndefined()
  voice.leave()
  // The recorder hands over its last pieces after it was stopped.
  for (let piece = 1; piece < 12; piece++) voice.add(new Blob([`${piece} `]))

  expect(await leftVoice('chat 2')).toBeUndefined()
  const left = (await leftVoice('chat 1'))!
  expect(left.sound.type).toBe('audio/webm')
  // `leave` wrote piece 0 and each later piece was written at once, so twelve keys exist; 10 and
  // 11 must follow 9, not 1.
  expect(await left.sound.text()).toBe('0 1 2 3 4 5 6 7 8 9 10 11 ')
  left.forget()
  expect(await leftVoice('chat 1')).toBeUndefined()
})
