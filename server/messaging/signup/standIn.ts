/** The demo's app: it exists on this machine only. */
export const STAND_IN_APP = '482200419001'

/**
 * Takes the place of the platform's own kit on this machine: its window authorises, refuses, or is simply closed. The
 * account comes in a message of its own, as from the real one.
 */
export const STAND_IN = `
window.FB = {
  init() {},
  login(callback) {
    if (callback.constructor.name === 'AsyncFunction') throw new Error('Expression is of type asyncfunction, not function')
    const popup = window.open('', 'registro', 'width=460,height=420')
    if (!popup) return callback({ authResponse: null })
    const { document: page } = popup
    page.title = 'Registro de WhatsApp'
    page.body.style.cssText = 'font:16px system-ui;padding:2rem;display:grid;gap:1rem'
    let ended = false
    const end = response => {
      if (ended) return
      ended = true
      clearInterval(watch)
      popup.close()
      callback(response)
    }
    const watch = setInterval(() => popup.closed && end({ authResponse: null }), 300)
    const number = String(562200410000 + Math.floor(Math.random() * 9000 + 1000))
    const say = text => {
      const line = page.createElement('p')
      line.textContent = text
      page.body.append(line)
    }
    const button = (text, press) => {
      const element = page.createElement('button')
      element.textContent = text
      element.style.cssText = 'font:inherit;padding:.75rem'
      element.onclick = press
      page.body.append(element)
    }
    page.body.replaceChildren()
    say('¿Autorizas a Velora a usar el número ' + number + '?')
    button('Autorizar', () => {
      const data = { waba_id: '108200410001', phone_number_id: number, business_id: '209900410001' }
      window.postMessage(JSON.stringify({ type: 'WA_EMBEDDED_SIGNUP', event: 'FINISH', data }), location.origin)
      end({ authResponse: { code: 'ok-' + Date.now() } })
    })
    button('Rechazar', () => end({ authResponse: null }))
  },
}
window.fbAsyncInit?.()
`
