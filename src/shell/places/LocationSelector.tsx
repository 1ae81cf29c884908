/*
 * Offers country, region and city as three selects that depend on one another, while the parent
 * holds the chosen ids. The country decides which regions are looked up and the region which
 * cities; a choice empties the levels below it by reporting null for them. Users with the
 * permission can open a dialog to add a missing entry, which is joined to its list and chosen as
 * soon as it is created.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import {
  type City,
  type Country,
  type PlaceChoice,
  placeOptions,
  type Region,
} from '@/shell/places/geography'
import { type NewPlace, NewPlaceDialog } from '@/shell/places/NewPlaceDialog'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * Ids may come in as text or as numbers; what the selects report is a number.
 */
type PlaceId = number | string | null

type LocationSelectorProps = {
  paises: Country[]
  idPais?: PlaceId
  idRegion?: PlaceId
  idCiudad?: PlaceId
  /** Each hears of every change, also of the choices that a new country or region empties. */
  onPaisChange: (id: number | null) => void
  onRegionChange: (id: number | null) => void
  onCiudadChange: (id: number | null) => void
  onPaisesUpdate?: (paises: Country[]) => void
  errors?: { id_pais?: string; id_region?: string; id_ciudad?: string }
  disabled?: boolean
}

/** Country, region and city of an address. What the catalogue lacks can be added on the spot. */
export function LocationSelector({
  paises,
  idPais,
  idRegion,
  idCiudad,
  onPaisChange,
  onRegionChange,
  onCiudadChange,
  onPaisesUpdate,
  errors = {},
  disabled = false,
}: LocationSelectorProps) {
  const user = useUser()
  // Null, an empty string and 0 all count as no country, and the lookup then gets null in place of
  // an address. The same goes for the region below.
  const regions = useLookup<Region[]>(idPais ? route('regiones.by-pais', idPais) : null)
  const cities = useLookup<City[]>(idRegion ? route('ciudades.by-region', idRegion) : null)
  // Holds the entry as built in the render where the button was pressed, so its onCreated works
  // with the lists and ids of that moment.
  const [adding, setAdding] = useState<NewPlace | null>(null)

  // One pick makes three calls in a row. A parent that keeps the ids in one object has to build
  // each update on the one before, or the last call undoes the first two.
  const choosePais = (id: number) => {
    onPaisChange(id)
    onRegionChange(null)
    onCiudadChange(null)
  }
  const chooseRegion = (id: number) => {
    onRegionChange(id)
    onCiudadChange(null)
  }
  const addCountry: NewPlace = {
    kind: 'pais',
    onCreated: country => {
      // The countries belong to the parent: the new one appears among the options only once this
      // array comes back as paises. Regions and cities are kept by the lookups here.
      onPaisesUpdate?.([...paises, country])
      choosePais(country.id)
    },
  }
  // This is built on every render, even with no country chosen. Number(idPais) is then no real id,
  // but the button that leads here is disabled until there is a country.
  const addRegion: NewPlace = {
    kind: 'region',
    within: { id_pais: Number(idPais) },
    onCreated: region => {
      // The list may not have been loaded yet, hence the empty default. The region joins it before
      // it is chosen, so that the select has an option for the new id.
      regions.change((known = []) => [...known, region])
      chooseRegion(region.id)
    },
  }
  const addCity: NewPlace = {
    kind: 'ciudad',
    within: { id_pais: Number(idPais), id_region: Number(idRegion) },
    onCreated: city => {
      cities.change((known = []) => [...known, city])
      // Nothing lies below a city, so no other level is emptied.
      onCiudadChange(city.id)
    },
  }
  // Without the permission there is no handler, and PlaceSelect then leaves the button out
  // altogether instead of disabling it.
  const adder = (permission: string, place: NewPlace) =>
    can(user, permission) ? () => setAdding(place) : undefined

  return (
    <div className="grid gap-4 phone:grid-cols-3">
      <PlaceSelect
        label="País"
        choices={paises}
        value={idPais}
        onChange={choosePais}
        onAdd={adder('ver paises', addCountry)}
        error={errors.id_pais}
        disabled={disabled}
      />
      <PlaceSelect
        label="Región"
        choices={regions.data ?? []}
        loading={regions.loading}
        value={idRegion}
        onChange={chooseRegion}
        onAdd={adder('ver regiones', addRegion)}
        error={errors.id_region}
        disabled={disabled || !idPais}
      />
      <PlaceSelect
        label="Ciudad"
        choices={cities.data ?? []}
        loading={cities.loading}
        value={idCiudad}
        onChange={onCiudadChange}
        onAdd={adder('ver ciudades', addCity)}
        error={errors.id_ciudad}
        disabled={disabled || !idRegion}
      />
      {adding && <NewPlaceDialog place={adding} onClose={() => setAdding(null)} />}
    </div>
  )
}

type PlaceSelectProps = {
  label: string
  choices: PlaceChoice[]
  loading?: boolean
  value?: PlaceId
  onChange: (id: number) => void
  onAdd?: () => void
  error?: string
  disabled: boolean
}

/**
 * The select works with text: an id of 7 goes in as "7" and comes back through Number as 7, while
 * null and undefined both go in as the empty text.
 */
function PlaceSelect({ label, choices, loading, value, onChange, onAdd, error, disabled }: PlaceSelectProps) {
  return (
    <Field label={label} error={error}>
      <div className="flex gap-1.5">
        <SearchableSelect
          options={placeOptions(choices)}
          value={String(value ?? '')}
          onValueChange={id => onChange(Number(id))}
          placeholder={loading ? 'Cargando...' : 'Seleccionar...'}
          disabled={disabled}
        />
        {onAdd && (
          <Button
            variant="outline"
            size="icon"
            className="shrink-0"
            aria-label={`Agregar ${label.toLowerCase()}`}
            title={`Agregar ${label.toLowerCase()}`}
            disabled={disabled}
            onClick={onAdd}
          >
            <Plus />
          </Button>
        )}
      </div>
    </Field>
  )
}
