/**
 * Turns a compact table of text into a flat list of streets with their commune and one point each,
 * once when the module loads. The address search reads that list, and a second one of bare names
 * that it combines with towns. A key of the table becomes `area` and has to be spelled like the
 * `nombre` of the commune's record, because the search finds the region by it. The same street
 * name may stand under several communes, as Av. Grecia does, so only name and area together tell
 * entries apart.
 */
type Street = { name: string; area: string; lat: number; lng: number }

/** Well-known streets by commune, each with a point on it: `Av. Irarrázaval -33.4545 -70.6010`. */
const BY_COMMUNE: Record<string, string> = {
  Santiago:
    "Av. Libertador Bernardo O'Higgins -33.4439 -70.6538, Huérfanos -33.4393 -70.6511, Agustinas -33.4405 -70.6518, Teatinos -33.4390 -70.6560, San Diego -33.4558 -70.6500, Av. Matta -33.4598 -70.6470, Portugal -33.4525 -70.6383, Diez de Julio Huamachuco -33.4541 -70.6440, Compañía de Jesús -33.4381 -70.6600, Santa Rosa -33.4600 -70.6431",
  Providencia:
    'Av. Providencia -33.4262 -70.6165, Av. Nueva Providencia -33.4229 -70.6109, Av. Pedro de Valdivia -33.4330 -70.6080, Manuel Montt -33.4350 -70.6188, Av. Bustamante -33.4430 -70.6310, Av. Los Leones -33.4290 -70.6030, Av. Salvador -33.4400 -70.6250, Av. Suecia -33.4240 -70.6080',
  Ñuñoa:
    'Av. Irarrázaval -33.4545 -70.6010, Simón Bolívar -33.4500 -70.5850, Av. Grecia -33.4640 -70.6060, Av. José Pedro Alessandri -33.4620 -70.5985, Chile España -33.4520 -70.5960, Dublé Almeyda -33.4560 -70.6020',
  'Las Condes':
    'Av. Apoquindo -33.4128 -70.5790, Av. Las Condes -33.4020 -70.5600, Av. Presidente Kennedy -33.4010 -70.5740, Av. Vitacura -33.4140 -70.6010, Cristóbal Colón -33.4240 -70.5750, Isidora Goyenechea -33.4143 -70.6000',
  Vitacura: 'Alonso de Córdova -33.4010 -70.5950, Av. Manquehue Norte -33.3960 -70.5690',
  'La Florida':
    'Av. Vicuña Mackenna Oriente -33.5180 -70.5990, Av. Walker Martínez -33.5230 -70.5830, Av. La Florida -33.5320 -70.5730, Rojas Magallanes -33.5350 -70.5880',
  'Puente Alto':
    'Av. Concha y Toro -33.6010 -70.5770, Eyzaguirre -33.6130 -70.5850, Av. Gabriela -33.5800 -70.5830',
  Maipú:
    'Av. Pajaritos -33.4950 -70.7570, Av. 5 de Abril -33.5110 -70.7590, Av. Américo Vespucio -33.5170 -70.7430',
  'San Miguel': 'Gran Avenida José Miguel Carrera -33.4970 -70.6510, Av. Departamental -33.5050 -70.6500',
  Peñalolén: 'Av. Grecia -33.4790 -70.5530, Av. Tobalaba -33.4830 -70.5560, Consistorial -33.4880 -70.5420',
  Macul: 'Av. Macul -33.4830 -70.5990, Av. Quilín -33.4880 -70.5900',
  Recoleta: 'Av. Recoleta -33.4100 -70.6420, Av. Einstein -33.4020 -70.6440, Patronato -33.4310 -70.6420',
  Independencia: 'Av. Independencia -33.4170 -70.6590, Av. Vivaceta -33.4150 -70.6680',
  'Estación Central': 'Av. Ecuador -33.4490 -70.6900, Av. Las Rejas Sur -33.4620 -70.7060',
  Quilicura: "Av. Presidente Eduardo Frei Montalva -33.3680 -70.7010, Av. O'Higgins -33.3630 -70.7280",
  Pudahuel: 'Av. San Pablo -33.4430 -70.7400, Av. Américo Vespucio Norte -33.4350 -70.7530',
  'San Bernardo': 'Av. Colón -33.5930 -70.7030, Eyzaguirre -33.5920 -70.6990',
  Valparaíso: 'Av. España -33.0420 -71.5930, Av. Pedro Montt -33.0470 -71.6130, Esmeralda -33.0410 -71.6260',
  'Viña del Mar':
    'Av. Libertad -33.0170 -71.5500, Av. Valparaíso -33.0240 -71.5560, Álvares -33.0260 -71.5480',
  Concepción:
    "Av. Paicaví -36.8160 -73.0430, Barros Arana -36.8260 -73.0500, Av. O'Higgins -36.8280 -73.0520",
  Temuco: 'Av. Alemania -38.7350 -72.6130, Av. Caupolicán -38.7390 -72.5970, Manuel Montt -38.7380 -72.5930',
  Antofagasta: 'Av. Angamos -23.6790 -70.4090, Arturo Prat -23.6480 -70.3980',
}

/**
 * The search gives a position at once for streets in this list, by comparing the text `name,
 * area`; a common street that is not in here gets only an identifier. Comma and space part the
 * entries, so a name can't contain them, and it can't contain `|` either, which parts street and
 * number in that identifier.
 */
export const STREETS: Street[] = Object.entries(BY_COMMUNE).flatMap(([area, streets]) =>
  streets.split(', ').map(street => {
    // The first group is greedy and the other two hold no spaces, so the last two words are the
    // coordinates and everything before them is the name, digits included: `Av. 5 de Abril
    // -33.5110 -70.7590` gives `Av. 5 de Abril`.
    const [, name = '', lat, lng] = /^(.+) (\S+) (\S+)$/.exec(street) ?? []
    // An entry that doesn't fit the pattern raises no error: it ends up with an empty name and NaN
    // for both coordinates.
    return { name, area, lat: Number(lat), lng: Number(lng) }
  }),
)

/** Every Chilean town has these. */
export const COMMON_STREETS = [
  'Arturo Prat',
  'Balmaceda',
  'Baquedano',
  'Bulnes',
  'Caupolicán',
  'Colón',
  'Diego Portales',
  'Esmeralda',
  'Freire',
  'Gabriela Mistral',
  'Independencia',
  'José Miguel Carrera',
  'Lautaro',
  'Los Aromos',
  'Los Carrera',
  'Los Boldos',
  'Maipú',
  'Manuel Rodríguez',
  "O'Higgins",
  'San Martín',
]
