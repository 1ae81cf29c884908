/*
 * Answers the requests of forms for the regions of a country and the cities or communes of a
 * region. Sorting comes from the records, and each list leaves out inactive entries.
 */
import { get } from '../../core/routes'
import { CHILE_ID, citiesOf, communesOf, regions, regionsOf } from './records'

const active = ({ estado }: { estado: boolean }) => estado

/**
 * Looks the region up first, whereas the city list for an unknown id just comes out empty. Two
 * routes share this, so their answers stay alike.
 */
const communesOfRegion = (region: string) => communesOf(regions.findOrFail(region).id).filter(active)

/** Lists for forms: what can be chosen inside a country or a region. */
export default [
  get('regiones.by-pais', { path: '/regiones/by-pais/{pais}' }, ({ params }) =>
    regionsOf(params.pais!).filter(active),
  ),
  get('ciudades.by-region', { path: '/ciudades/by-region/{region}' }, ({ params }) =>
    citiesOf(params.region!)
      .filter(active)
      .map(city => ({ ...city, nombre: city.nombre_ciudad })),
  ),
  get('comunas.por-region', { path: '/comunas/por-region/{region}' }, ({ params }) =>
    communesOfRegion(params.region!),
  ),
  get('api.v1.geografia.regiones', () => regionsOf(CHILE_ID).filter(active)),
  get('api.v1.geografia.comunas', { path: '/api/v1/geografia/regiones/{region}/comunas' }, ({ params }) =>
    communesOfRegion(params.region!),
  ),
]
