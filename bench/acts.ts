/*
 * Repeats an act in a page and picks a typical computing time from the rounds, and provides acts
 * that run inside the page: they change an element, fire the event a user would cause, and resolve
 * after the next frame is drawn.
 */
import type { Page } from '@playwright/test'
import { computingOf } from './browser'

const ROUNDS = 15

/** Of the quicker ones: a crowded machine slows the others. What one leaves for later isn't the next one's work. */
export async function usual(page: Page, act: (round: number) => Promise<unknown>): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await page.waitForTimeout(80)
    times.push(await computingOf(page, () => act(round)))
  }
  // Of 15 sorted times, 15 >> 2 = 3 picks the fourth quickest.
  return times.sort((a, b) => a - b)[ROUNDS >> 2]!
}

export function pressAndPaint(box: Element): Promise<void> {
  ;(box as HTMLElement).click()
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

export function typeAndPaint(field: Element, text: string): Promise<void> {
  // Frameworks such as React put a setter of their own on the element to track its value. The
  // prototype's setter goes past it, so the input event counts as a change.
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, text)
  field.dispatchEvent(new Event('input', { bubbles: true }))
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}

export function chooseAndPaint(select: Element, place: number): Promise<void> {
  ;(select as HTMLSelectElement).selectedIndex = place
  select.dispatchEvent(new Event('change', { bubbles: true }))
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}
