/*
 * Pins down how KeptAnswers files answers that arrive late, fail or are called off. The tests pass
 * in promises of their own, so they decide the order in which answers come.
 */
import { expect, it } from 'vitest'
import { KeptAnswers } from '@/messaging/officialInbox/client/keptAnswers'

/**
 * A promise settled from outside. The executor runs at once, so resolve is already the real one
 * when it is returned.
 */
function later() {
  let resolve: (name: string) => void = () => undefined
  const promise = new Promise<string>(done => {
    resolve = done
  })
  return { promise, resolve }
}

it('files a late answer under its own conversation, and only the newest of each', async () => {
  const names = new KeptAnswers<string>()
  const [ana, slow, luis] = [later(), later(), later()]
  const loads = [names.load('1', ana.promise), names.load('2', slow.promise), names.load('2', luis.promise)]
  // Luis was asked for last under "2" but answers first. The older answer then arrives late, and
  // its load gives false.
  luis.resolve('Luis')
  slow.resolve('Somebody else')
  ana.resolve('Ana')
  expect(await Promise.all(loads)).toEqual([true, false, true])
  expect([names.read('1').data, names.read('2').data]).toEqual(['Ana', 'Luis'])
})

it('keeps what is known when a question fails, and says nothing of one that was called off', async () => {
  const names = new KeptAnswers<string>()
  await names.load('1', Promise.resolve('Ana'))
  // The rejection must not come out of load, or this await would fail the test.
  await names.load('1', Promise.reject(new Error()))
  expect(names.read('1')).toEqual({ data: 'Ana', isLoading: false, hasFailed: true })
  // The signal is aborted before the call, so the rejection leaves neither data nor a failure.
  await names.load('2', Promise.reject(new Error()), AbortSignal.abort())
  expect(names.read('2')).toEqual({ isLoading: false, hasFailed: false })
})
