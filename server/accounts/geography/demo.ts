/*
 * Fills the catalogue for the demo, parents before children: Chile with its regions, communes and
 * positioned cities, then the other countries with divisions and cities only. Ids are computed
 * from list positions, so the same data gives the same ids for regions and communes.
 */
import { ABROAD } from './abroad'
import { CHILE } from './chile'
import { CHILE_ID, cities, communes, countries, regions } from './records'

export default function demo() {
  countries.create({
    id: CHILE_ID,
    nombre_pais: 'Chile',
    abreviatura: 'CL',
    codigo_telefonico: '+56',
    estado: true,
  })
  // Takes provinces and cities out, so that the rest can be stored as the region's own fields.
  for (const { provinces, cities: places, ...region } of CHILE) {
    regions.create({ ...region, id_pais: CHILE_ID, tipo_nombre: 'Región', estado: true })
    fillCommunes(region.id, provinces)
    places.split(', ').forEach((place, index) => {
      // The last two words are the position and all before them is the name, so Viña del Mar keeps
      // its spaces.
      const [, nombre_ciudad = '', lat, lng] = /^(.+) (\S+) (\S+)$/.exec(place) ?? []
      cities.create({
        id: region.id * 100 + index + 1,
        id_pais: CHILE_ID,
        id_region: region.id,
        nombre_ciudad,
        estado: true,
        lat: Number(lat),
        lng: Number(lng),
      })
    })
  }
  for (const { regions: divisions, tipo_nombre, ...country } of ABROAD) {
    countries.create({ ...country, estado: true })
    divisions.forEach((division, index) => {
      const [nombre = '', places = ''] = division.split(': ')
      // The first division of country 2 gets 201, well clear of Chile's 1 to 16.
      const id = country.id * 100 + index + 1
      regions.create({ id, id_pais: country.id, nombre, tipo_nombre, estado: true })
      for (const nombre_ciudad of places.split(', '))
        cities.create({ id_pais: country.id, id_region: id, nombre_ciudad, estado: true })
    })
  }
}

/** A commune's id is its official code: 13120 is Ñuñoa. */
function fillCommunes(region_id: number, provinces: Record<string, string>) {
  for (const [province, names] of Object.entries(provinces)) {
    names.split(', ').forEach((entry, index) => {
      const [, number, nombre = ''] = /^(?:(\d) )?(.+)$/.exec(entry) ?? []
      // In province 11, Iquique is first and gets 1101, while the 7 before Alto Hospicio makes
      // 1107. A written number counts for its own entry alone; the next one falls back to its
      // position.
      const id = Number(province) * 100 + (Number(number) || index + 1)
      communes.create({ id, region_id, nombre, codigo: String(id).padStart(5, '0'), estado: true })
    })
  }
}
