/** What the page router does at each visit for nothing. */
const SLOW_STEPS = [
  // Copies all rows of a page to see whether they can be copied: `src/app/lightHistory.ts` learns it when it writes them.
  [/structuredClone\(\w+\.props\);/, ''],
  // Waits for the cookies before it asks for a page: only writes need the token there.
  [
    /(xhr\.open\((\w+)\.method[^;]+;\s+const xsrfToken = )getCookie/,
    "$1$2.method === 'get' ? null : getCookie",
  ],
]

/** Leaves them out of the build. */
export function quickRouter() {
  return {
    name: 'quick-router',
    apply: 'build',
    transform: {
      filter: { id: /\/@inertiajs\/core\/dist\/index\.js$/ },
      handler(code) {
        const quick = SLOW_STEPS.reduce((text, [step, instead]) => {
          if (!step.test(text)) this.error(`The page router has changed: ${step} isn't there any more.`)
          return text.replace(step, instead)
        }, code)
        return { code: quick, map: null }
      },
    },
  }
}
