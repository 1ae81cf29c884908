/** Where the user's choice is kept. Until there is one, the client follows the device. */
export const THEME_KEY = 'theme'

/**
 * The page shell runs this in its head, before anything is painted: a dark page must not start with a white flash.
 * Afterwards `ThemeProvider` keeps the same class.
 */
export const FIRST_THEME_SCRIPT = `(function () {
  var theme
  try { theme = JSON.parse(localStorage.getItem('${THEME_KEY}')) } catch (error) {}
  var dark = theme ? theme === 'dark' : matchMedia('(prefers-color-scheme: dark)').matches
  document.documentElement.classList.toggle('dark', dark)
})()`
