/*
 * Declares the four collections of the catalogue and the sorted views that screens and lookups
 * read from them. Children are found by the numeric id of their parent, and ids from a path arrive
 * as text, so each view converts them first.
 */
import type { City, Commune, Country, Region } from '@/shell/places/geography'
import { collection } from '../../core/records'
import { CHILE } from './chile'

/** Cities of the demo know where they lie, for the address search. */
type LocatedCity = City & { lat?: number; lng?: number }

/**
 * An entry posted without estado is thereby active.
 */
const catalogue = { shared: true, defaults: { estado: true } }

export const countries = collection<Country>('paises', catalogue)
export const regions = collection<Region>('regiones', catalogue)
export const cities = collection<LocatedCity>('ciudades', catalogue)
export const communes = collection<Commune>('comunas', catalogue)

const fromNorth = new Map(CHILE.map(({ id }, index) => [id, index]))
/**
 * Regions outside the Chilean list all rank 16, after its last index of 15, and the stable sort
 * leaves them in their given order.
 */
const place = ({ id }: Region) => fromNorth.get(id) ?? CHILE.length

/** Chileans read their regions from north to south; others follow in the order of their creation. */
export const regionsOf = (country: number | string): Region[] =>
  regions.where(region => region.id_pais === Number(country)).sort((a, b) => place(a) - place(b))

/**
 * Lists inactive countries too, unlike the lookups for forms.
 */
export const countryChoices = () => ({
  paises: countries.all().map(({ id, abreviatura, nombre_pais }) => ({ id, abreviatura, nombre_pais })),
})

const regionChoice = ({ id, id_pais, numero_romano, nombre }: Region) => ({
  id,
  id_pais,
  numero_romano,
  nombre,
})

/**
 * Goes country by country, so regions come grouped by country and Chile's keep their order from
 * the north.
 */
export const regionChoices = () => ({
  regiones: countries.all().flatMap(({ id }) => regionsOf(id).map(regionChoice)),
})

export const CHILE_ID = 1

/** Only Chile is divided into communes. */
export const chileanRegionChoices = () => ({ regiones: regionsOf(CHILE_ID).map(regionChoice) })

/**
 * Sorts Ñ between N and O and Á beside A; comparing plain strings would put both after Z.
 */
const spanish = new Intl.Collator('es')

export const communesOf = (region: number | string): Commune[] =>
  communes
    .where(({ region_id }) => region_id === Number(region))
    .sort((a, b) => spanish.compare(a.nombre, b.nombre))

export const citiesOf = (region: number | string): LocatedCity[] =>
  cities
    .where(({ id_region }) => id_region === Number(region))
    .sort((a, b) => spanish.compare(a.nombre_ciudad, b.nombre_ciudad))
