/** What names a component for React's tools makes the build keep it, used or not. */
const NAMED = /^\w+\.displayName = .*;$/gm
const MADE = /= (?=(forwardRef|createContext)\d*\()/g

/** Copies all props only to see whether the browser's history can copy them. They came as JSON: it can. */
const TRIED_COPY = 'structuredClone(page2.props);'

/**
 * The page router is one file for each of its two halves, and every page waits for all of it that the build can't leave
 * out: also for a form and an endless list, in whose place we have others.
 */
export function lighterRouter() {
  return {
    name: 'lighter-router',
    apply: 'build',
    transform: {
      filter: { id: /\/@inertiajs\/(react|core)\/dist\/index\.js$/ },
      handler: (code, id) => ({
        code: id.includes('/core/') ? withoutTry(code) : withoutUnused(code),
        map: null,
      }),
    },
  }
}

const withoutUnused = code => code.replace(NAMED, '').replace(MADE, '= /* @__PURE__ */ ')

function withoutTry(code) {
  if (!code.includes(TRIED_COPY))
    throw new Error('The page router copies its props otherwise: see scripts/lighterRouter.mjs.')
  return code.replace(TRIED_COPY, '')
}
