import { fileURLToPath } from 'node:url'

const src = fileURLToPath(new URL('../src/', import.meta.url))

/**
 * What every page waits for travels in a few files: a hundred small ones pack badly, and each has its own way through
 * the network. `client` comes before any page, `frame` before those of the staff, `common` before these and those of
 * customers and guests.
 */
export function sharedChunks() {
  let groups
  const nameOf = (id, graph) => {
    groups ??= findGroups(graph)
    const isCommonIcon = ICON.test(id) && graph.getModuleInfo(id).importers.length >= COMMON_ICON
    return groups.get(id) ?? (isCommonIcon ? 'icons' : OF_FORMS.test(id) ? 'forms' : null)
  }
  return [{ name: nameOf, debugName: 'shared', includeDependenciesRecursively: false }]
}

/**
 * Whoever imports one of these files does so by a name that lasts: the document says, in its import map, where it is. Files
 * are named after their contents, so that a change in one renews all that name it, down to the last screen. These are those
 * by which that would weigh more than 0.3 MB; `npm run bench -- weight` says what an update costs.
 */
export const NAMED_BY_DOCUMENT = new RegExp(
  `^(${[
    ...['client', 'frame', 'common', 'icons', 'forms', 'writes', 'lists', 'StaffFrame'],
    ...['Dialog', 'Sheet', 'Facts', 'Switch', 'SearchableSelect', 'PickerPopup', 'Loading', 'AmountInput'],
    ...['ColorDot', 'FileZone', 'FilePrompt', 'ink', 'innerOf', 'useBusy', 'useOnlineStatus', 'useObjectUrl'],
    ...['dates', 'plainText', 'storageUrl', 'webAddress', 'files', 'image', 'handheld', 'useTyped', 'Looked'],
    ...['vocabulary', 'priorities', 'QPLEstados', 'messageKinds', 'outbox'],
  ].join('|')})$`,
)

function findGroups(graph) {
  const groups = new Map()
  const entry = `${src}app/main.tsx`
  const frame = `${src}shell/StaffFrame.tsx`
  // Tests build single parts, without the client around them.
  if (!graph.getModuleInfo(entry)) return groups
  const client = reached(graph, [entry])
  // A page of parts has no screens.
  const screens = graph.getModuleInfo(`${src}app/allScreens.ts`)?.dynamicallyImportedIds ?? []
  const others = reached(graph, screens.filter(isForOthers))
  const everywhere = EVERYWHERE.map(file => src + file).filter(file => graph.getModuleInfo(file))
  for (const id of reached(graph, [frame, ...everywhere])) groups.set(id, others.has(id) ? 'common' : 'frame')
  for (const id of client) groups.set(id, 'client')
  for (const [name, files] of Object.entries(TOGETHER)) {
    const starts = files.map(file => src + file).filter(file => graph.getModuleInfo(file))
    for (const id of reached(graph, starts)) if (!groups.has(id) && !ICON.test(id)) groups.set(id, name)
  }
  // They keep files of their own, by which servers find them.
  groups.delete(entry)
  groups.delete(frame)
  return groups
}

/** Hardly a page of the staff does without them: they come with the frame, and each page brings only its own. */
const EVERYWHERE = [
  'shell/PageHeader.tsx',
  'lib/format.ts',
  'lib/useLookup.ts',
  'ui/Alert.tsx',
  'ui/Card.tsx',
  'ui/Checkbox.tsx',
  'ui/DataTable.tsx',
  'ui/Field.tsx',
  'ui/PlaceholderRows.tsx',
  'ui/StatusBadge.tsx',
  'shell/lists/useServerList.ts',
]

/** Whoever needs one of these needs the others too. */
const TOGETHER = {
  writes: ['shell/forms/write.ts'],
  lists: ['shell/lists/ListFilters.tsx', 'shell/lists/Pagination.tsx', 'shell/lists/RowActions.tsx'],
}

/** What only forms have. Their smaller helpers serve other pages too. */
const OF_FORMS =
  /\/shell\/forms\/(use(Write|Kept|Dialog|Offline)Form|edits|errorsAfter|Form(Card|Dialog)|WaitingFields|DraftNotice|useLeaveQuestion)\.tsx?$/

/** Customers and guests don't see the staff's frame. */
const isForOthers = id => /\/(guest|portal|publicForm)\/.*\.screen\.tsx$/.test(id)

/** Each is smaller than the request for it. The menu has copies of its own: see `singleIcons`. */
const ICON = /\/lucide-react\/[^?]*\/icons\/[^?]*$/
/** In so many files. Rarer ones would weigh on pages that don't show them. */
const COMMON_ICON = 12

/** The router takes these. Through the kit's index it would seem to need what only charts do. */
const KIT = /\/es-toolkit\//
const OF_KIT = /\/(get|set|has|toPath|cloneDeep|isEqual)\.mjs$/

/** These modules with all that they import at once. */
function reached(graph, starts) {
  const found = new Set()
  const visit = id => {
    if (found.has(id)) return
    found.add(id)
    const imported = graph.getModuleInfo(id)?.importedIds ?? []
    const isIndex = KIT.test(id) && id.endsWith('/index.mjs')
    imported.filter(other => !isIndex || OF_KIT.test(other)).forEach(visit)
  }
  starts.forEach(visit)
  return found
}
