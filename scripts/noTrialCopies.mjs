const TRIAL = /structuredClone\(\w+\.props\);/

/**
 * Before the page router writes a page into the browser's history, it copies all its rows to see whether they can be
 * copied. `src/app/lightHistory.ts` finds that out when it writes them.
 */
export function noTrialCopies() {
  return {
    name: 'no-trial-copies',
    apply: 'build',
    transform: {
      filter: { id: /\/@inertiajs\/core\/dist\/index\.js$/ },
      handler(code) {
        if (!TRIAL.test(code)) this.error('The page router copies its pages in another way now.')
        return { code: code.replace(TRIAL, ''), map: null }
      },
    },
  }
}
