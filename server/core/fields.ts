import { honest } from './fileKinds'

/** What forms and addresses send: texts, files, and lists or records of them. */
export type Fields = { [name: string]: unknown }

/** Builds `{a: {b: [1, 2]}}` from the names that forms use: `a[b][]`, `a[0][b]`. */
export function nest(entries: Iterable<[string, unknown]>): Fields {
  const root: Fields = {}
  for (const [name, value] of entries) place(root, pathOf(name), value)
  return listsIn(root) as Fields
}

function pathOf(name: string): string[] {
  const bracket = name.indexOf('[')
  if (bracket <= 0) return [name]
  return [name.slice(0, bracket), ...[...name.slice(bracket).matchAll(/\[([^\]]*)\]/g)].map(part => part[1]!)]
}

function place(root: Fields, path: string[], value: unknown) {
  let at = root
  for (const [depth, part] of path.entries()) {
    const key = part === '' ? String(Object.keys(at).length) : part
    if (['__proto__', 'constructor', 'prototype'].includes(key)) return
    if (depth === path.length - 1) at[key] = value
    else at = childOf(at, key)
  }
}

function childOf(parent: Fields, key: string): Fields {
  const child = parent[key]
  if (typeof child === 'object' && child !== null && !(child instanceof Blob)) return child as Fields
  const fresh: Fields = {}
  parent[key] = fresh
  return fresh
}

/** Records whose keys count from 0 are lists. */
function listsIn(value: unknown, top = true): unknown {
  if (typeof value !== 'object' || value === null || value instanceof Blob) return value
  const entries = Object.entries(value).map(([key, part]) => [key, listsIn(part, false)] as const)
  const counts = !top && entries.length > 0 && entries.every(([key], index) => key === String(index))
  return counts ? entries.map(([, part]) => part) : Object.fromEntries(entries)
}

/** Reads a body in any of the forms that pages send. */
export async function readBody(request: Request): Promise<Fields> {
  if (request.method === 'GET' || request.method === 'HEAD') return {}
  const type = request.headers.get('Content-Type') ?? ''
  if (type.includes('json')) {
    const text = await request.text()
    const body: unknown = text ? JSON.parse(text) : {}
    return Array.isArray(body) ? { items: body } : ((body ?? {}) as Fields)
  }
  if (type.includes('multipart/form-data')) {
    const fields = [...((await request.formData()) as unknown as Iterable<[string, unknown]>)]
    // Rules and routes go by a file's kind: it has to be the true one.
    const honestly = async ([name, value]: [string, unknown]) =>
      [name, value instanceof File ? await honest(value) : value] as [string, unknown]
    return nest(await Promise.all(fields.map(honestly)))
  }
  if (type.includes('x-www-form-urlencoded')) return nest(new URLSearchParams(await request.text()))
  return {}
}
