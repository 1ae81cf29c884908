import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'

const ROOT = fileURLToPath(new URL('../../../', import.meta.url))

type Found = { file: string; default: unknown; MAY?: Record<string, string> }

/** The routes, menus and demo data of the areas are found by where they stand; no list names them. */
export const routeFiles = () =>
  load('server', file => inArea(file) && !isDemo(file) && !file.endsWith('.test.ts'))
export const demoFiles = () => load('server', file => inArea(file) && isDemo(file))
/** Where each area says who may do what. */
export const permissionFiles = () => load('server', file => /^[^/]+\/permissions\.ts$/.test(file))
export const menuFiles = () => load('src', file => /^[^/]+\/menu\.ts$/.test(file))

const inArea = (file: string) => file.includes('/') && !file.startsWith('core/')
const isDemo = (file: string) => file.endsWith('/demo.ts')

async function load(folder: string, wanted: (file: string) => boolean): Promise<Found[]> {
  const files = readdirSync(join(ROOT, folder), { recursive: true, encoding: 'utf8' })
    .map(file => file.replaceAll('\\', '/'))
    .filter(file => file.endsWith('.ts') && wanted(file))
    .sort()
  const found = await Promise.all(files.map(file => read(`${folder}/${file}`)))
  return found.filter(file => file !== undefined)
}

/** A file that someone is still working on costs its own screens, not the server. */
async function read(file: string): Promise<Found | undefined> {
  try {
    const module = (await import(pathToFileURL(join(ROOT, file)).href)) as Omit<Found, 'file'>
    return { file, default: module.default, MAY: module.MAY }
  } catch (error) {
    console.error(`${file} is left out:`, error)
    return undefined
  }
}
