import { type ChannelRule, knowChannels } from '../channels'
import { type Gate, knowGates } from '../gates'
import { knowReaches, type Reach } from '../pages/policy'
import { knowRoutes, type Route } from '../routes'
import { knowSharedProps, type SharedProp } from '../sharedProps'
import { knowSockets, type SocketPart } from '../websocket'
import { routeFiles } from './discover'

/** What the files of the areas may export as their default, alone or in lists. */
type Part = Route | ChannelRule | Gate | Reach | SharedProp | SocketPart

/** Reads every area's files and makes their parts known. Gives the routes in the order in which they are tried. */
export async function loadParts(ownRoutes: Route[]): Promise<Route[]> {
  const files = await routeFiles()
  const parts = files.flatMap(file => [file.default ?? []].flat(Number.POSITIVE_INFINITY) as Part[])
  const ofKind = <Kind extends Part['kind']>(kind: Kind) =>
    parts.filter((part): part is Extract<Part, { kind: Kind }> => part.kind === kind)
  knowChannels(ofKind('channel'))
  knowGates(ofKind('gate'))
  knowReaches(ofKind('reach'))
  knowSharedProps(ofKind('prop'))
  knowSockets(ofKind('socket'))
  return knowRoutes([...ownRoutes, ...ofKind('route')])
}
