type Place = { name: string; href: string }

let places = (): Place[] => []

/** Called by whoever draws the menu: people know places by its words, and not by their addresses. */
export function namePlaces(menu: () => Place[]): void {
  places = menu
}

/** What the menu calls the page under which an address lies. */
export function placeName(address: string): string | undefined {
  const path = pathOf(address)
  const around = places().filter(({ href }) => `${path}/`.startsWith(`${pathOf(href)}/`))
  return around.sort((one, other) => other.href.length - one.href.length)[0]?.name
}

const pathOf = (address: string) => new URL(address, window.location.href).pathname.replace(/\/$/, '')
