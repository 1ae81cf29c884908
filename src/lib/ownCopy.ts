/**
 * A value from the browser's database with its files read into memory. Safari can read a stored file only until its
 * record is written again or deleted: whoever does either, and goes on with the value, needs a copy.
 */
export async function ownCopy<Value>(value: Value): Promise<Value> {
  if (value instanceof Blob) return (await inMemory(value)) as Value
  if (value instanceof FormData) return (await ownForm(value)) as Value
  if (Array.isArray(value)) return (await Promise.all(value.map(ownCopy))) as Value
  if (Object.prototype.toString.call(value) !== '[object Object]') return value
  const fields = Object.entries(value as object).map(async ([name, field]) => [name, await ownCopy(field)])
  return Object.fromEntries(await Promise.all(fields))
}

async function inMemory(file: Blob): Promise<Blob> {
  const bytes = await file.arrayBuffer().catch(() => undefined)
  // What is lost already is for its reader to tell.
  if (!bytes) return file
  const { type } = file
  return file instanceof File
    ? new File([bytes], file.name, { type, lastModified: file.lastModified })
    : new Blob([bytes], { type })
}

async function ownForm(form: FormData): Promise<FormData> {
  const copy = new FormData()
  for (const [name, field] of form) {
    if (typeof field === 'string') copy.append(name, field)
    else copy.append(name, await inMemory(field))
  }
  return copy
}
