/**
 * Loads Google's reCAPTCHA script, renders an invisible widget and returns a function that gets
 * one token per call. The types cover just the part of the global API used here. The widget's
 * callbacks are fixed at rendering, so they reach the promise of the latest call through a shared
 * variable.
 */
type Recaptcha = {
  ready: (listener: () => void) => void
  render: (place: HTMLElement, options: RenderOptions) => number
  execute: (widget: number) => void
  reset: (widget: number) => void
}
type RenderOptions = {
  sitekey: string
  size: 'invisible'
  callback: (token: string) => void
  'error-callback': () => void
  'expired-callback': () => void
}

declare global {
  interface Window {
    grecaptcha?: Recaptcha
  }
}

const SCRIPT = 'https://www.google.com/recaptcha/api.js?render=explicit&hl=es-419'

/** Asks the outside service for a fresh token; fails where the service does. */
export type AskToken = () => Promise<string>

/** Loads the outside service's script and puts its invisible widget into `place`. */
export async function placeRecaptcha(place: HTMLElement, sitekey: string): Promise<AskToken> {
  const recaptcha = await loadRecaptcha()
  // Undefined until the first request, so a callback that comes earlier does nothing.
  let settle: { resolve: (token: string) => void; reject: (reason: Error) => void } | undefined
  const fail = () => settle?.reject(new Error('reCAPTCHA gave no token'))
  // Each widget gets a div of its own, because reCAPTCHA refuses to render twice into the same
  // element.
  const widget = recaptcha.render(place.appendChild(document.createElement('div')), {
    sitekey,
    size: 'invisible',
    callback: token => settle?.resolve(token),
    'error-callback': fail,
    'expired-callback': fail,
  })
  return () =>
    new Promise((resolve, reject) => {
      // Set before execute, so the callbacks find the new promise. The reset drops the previous
      // response, since a token can be verified only once.
      settle = { resolve, reject }
      recaptcha.reset(widget)
      recaptcha.execute(widget)
    })
}

function loadRecaptcha(): Promise<Recaptcha> {
  return new Promise((resolve, reject) => {
    const whenReady = () => window.grecaptcha?.ready(() => resolve(window.grecaptcha!))
    // A script that is already there is used again instead of being added a second time; ready
    // still waits until the API can be called.
    if (window.grecaptcha) return whenReady()
    const script = document.createElement('script')
    script.src = SCRIPT
    script.async = true
    script.onload = whenReady
    script.onerror = () => reject(new Error('reCAPTCHA did not load'))
    document.head.append(script)
  })
}
