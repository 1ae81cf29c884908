import { removeStored, session } from '@/lib/storage'

const TRIES = 'lost-first-files'

/**
 * The page shell runs this in its head, before it names any file: where one of the first scripts got lost on the way, the
 * page begins anew as soon as it can be had. Safari would otherwise do without it until it is restarted, however often its
 * reader loads the page again: only a request of another kind has it ask once more.
 */
export const LOST_FILES_SCRIPT = `(function () {
  var lost = [], sheets = [], isWaiting = false, needsScript = false
  addEventListener('error', function (event) {
    var tag = event.target, file = tag.src || tag.href
    if (!/^(script|link)$/i.test(tag.tagName) || file.indexOf(location.origin + '/') !== 0) return
    lost.push(file)
    // What comes later the client itself asks for again.
    if (document.readyState === 'complete') return
    if (tag.rel === 'stylesheet') sheets.push(tag)
    else if (tag.src && (tag.defer || tag.type === 'module' || document.readyState === 'loading')) needsScript = true
    else return
    if (isWaiting) return
    isWaiting = true
    var tries = 0
    try {
      tries = Number(sessionStorage.getItem('${TRIES}')) || 0
      sessionStorage.setItem('${TRIES}', tries + 1)
    } catch (error) {}
    setTimeout(fetchLost, Math.min(500 * Math.pow(2, tries), 60000))
  }, true)
  function fetchLost() {
    Promise.all(lost.map(function (file) { return fetch(file) })).then(goOn, function () {
      var notice = document.getElementById('browser-notice')
      if (notice) notice.textContent = 'Se cortó la conexión. La página aparece en cuanto vuelva.'
      setTimeout(fetchLost, 3000)
    })
  }
  function goOn() {
    if (needsScript) location.reload()
    else sheets.forEach(function (sheet) { sheet.parentNode.replaceChild(sheet.cloneNode(), sheet) })
  }
})()`

/** The client has started: should the next page lose files, it begins anew without delay. */
export const forgetLostFiles = (): void => removeStored(TRIES, session)
