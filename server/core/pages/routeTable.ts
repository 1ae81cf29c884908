type Routes = Record<string, { uri: string; methods: string[] }>

/** What most routes answer to needs no mark. */
const MARKS: Record<string, string> = { GET: '>', POST: '+', PUT: '=', PATCH: '~', DELETE: '!' }

/**
 * The table of named routes in few letters, as every page waits for it: a line for each, which repeats nothing of the
 * line before, nor a name that follows from its address.
 */
export function packRoutes(routes: Routes): string {
  let before = { uri: [] as string[], name: [] as string[] }
  // Parameters come after words, so that `areas/create` never means the area "create".
  const sorted = Object.entries(routes).sort(([, one], [, other]) => (one.uri < other.uri ? -1 : 1))
  const lines = sorted.map(([name, { uri, methods }]) => {
    const now = { uri: uri.split('/'), name: name.split('.') }
    const marks = methods.map(method => MARKS[method] ?? '').join('')
    const isGuessed = (withAction: boolean) => guess(now.uri, methods, withAction).join('.') === name
    const line = [
      rest(now.uri, before.uri, '/'),
      isGuessed(true) ? '' : isGuessed(false) ? '?' : rest(now.name, before.name, '.'),
      marks === '>' ? '' : marks,
    ]
    before = now
    return line.join(' ').trimEnd()
  })
  return lines.join('\n')
}

export function unpackRoutes(packed: string): Routes {
  const routes: Routes = {}
  const methodsOf = new Map<string, string[]>()
  let uri: string[] = []
  let name: string[] = []
  for (const line of packed ? packed.split('\n') : []) {
    const [address = '', called = '', marks = '>'] = line.split(' ')
    const methods = methodsOf.get(marks) ?? readMarks(marks)
    methodsOf.set(marks, methods)
    uri = whole(address, uri, '/')
    const isGuessed = called === '' || called === '?'
    name = isGuessed ? guess(uri, methods, called === '') : whole(called, name, '.')
    routes[name.join('.')] = { uri: uri.join('/'), methods }
  }
  return routes
}

function readMarks(marks: string): string[] {
  const methods = Object.keys(MARKS).filter(method => marks.includes(MARKS[method]!))
  return methods.flatMap(method => (method === 'GET' ? ['GET', 'HEAD'] : method))
}

const ON_RECORD: Record<string, string> = { GET: 'show', PUT: 'update', DELETE: 'destroy' }

/** `qpl/series/{serie}/fotos`: its words, and with its action what is done there to one record or to all. */
function guess(uri: string[], [method = '']: string[], withAction: boolean): string[] {
  const words = uri.filter(part => part[0] !== '{')
  const last = uri.at(-1)!
  if (!withAction || last === 'edit' || last === 'create') return words
  const action = last[0] === '{' ? ON_RECORD[method] : method === 'POST' ? 'store' : 'index'
  return action ? [...words, action] : words
}

/** How many parts are those of the line before, and the others. */
function rest(parts: string[], before: string[], joint: string): string {
  const other = parts.findIndex((part, index) => part !== before[index])
  const same = other < 0 ? parts.length : other
  return same.toString(36) + parts.slice(same).join(joint)
}

function whole(text: string, before: string[], joint: string): string[] {
  const added = text.slice(1)
  return [...before.slice(0, Number.parseInt(text[0]!, 36)), ...(added ? added.split(joint) : [])]
}
