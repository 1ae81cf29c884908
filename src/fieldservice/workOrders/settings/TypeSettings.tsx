/*
 * Picks the settings panel that belongs to a block's type and holds most of these panels. Each
 * reads its values from `bloque` and sends partial changes through `onChange`, so no panel has
 * state of its own. Single values go through the `Own…` controls, which get all props and the name
 * of the setting; lists go through `EditedRows` and come back whole under one property. The props
 * are imported as a type only, which keeps the import cycle with `BloqueConfigPanel` out of the
 * running program.
 */
import type { ComponentType } from 'react'
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { ColumnCount } from '@/fieldservice/workOrders/settings/ColumnCount'
import { Divider, EditedRows } from '@/fieldservice/workOrders/settings/controls'
import { DynamicFieldSettings } from '@/fieldservice/workOrders/settings/DynamicFieldSettings'
import { OwnChoice, OwnNumber, OwnSwitches } from '@/fieldservice/workOrders/settings/ownSettings'
import { SelectorVariableOt } from '@/fieldservice/workOrders/settings/SelectorVariableOt'
import { TextSettings } from '@/fieldservice/workOrders/settings/TextSettings'
import { type BlockType, rowsOf } from '@/fieldservice/workOrders/template'
import { CheckboxField } from '@/ui/Checkbox'
import { ColorField } from '@/ui/ColorField'

/**
 * The `Record` makes the type check fail when a block type has no panel here. The table may stand
 * above the panels because function declarations are hoisted; turned into `const` arrows further
 * down, they would not be initialised yet when it is built.
 */
const PANELS: Record<BlockType, ComponentType<BlockSettingsProps>> = {
  header: HeaderSettings,
  info_grid: InfoGridSettings,
  tabla_equipos: EquipmentSettings,
  campos_dinamicos: DynamicFieldSettings,
  tecnico: TechnicianSettings,
  firmas: SignatureSettings,
  evidencias: PhotoSettings,
  texto_libre: TextSettings,
  separador: SeparatorSettings,
}

/** Nothing for a type that this version doesn't know. */
export function TypeSettings(props: BlockSettingsProps) {
  const { tipo } = props.bloque
  // A plain lookup would also find inherited names, so that a type such as `constructor` would
  // yield a function that is no panel.
  const Panel = Object.hasOwn(PANELS, tipo) ? PANELS[tipo as BlockType] : undefined
  return Panel && <Panel {...props} />
}

/**
 * The keys are the names of the settings in the block, so renaming one here would detach the
 * switch from stored templates.
 */
function HeaderSettings(props: BlockSettingsProps) {
  return (
    <div className="flex flex-col gap-1">
      <OwnSwitches
        {...props}
        labels={{
          mostrar_logo: 'Mostrar Logo',
          mostrar_barcode: 'Mostrar Código de Barras',
          mostrar_numero_ot: 'Mostrar Número OT',
          mostrar_fecha: 'Mostrar Fecha',
        }}
      />
    </div>
  )
}

/**
 * Both are optional because rows come from stored templates, which may lack them.
 */
type InfoField = { variable?: string; etiqueta?: string }

function InfoGridSettings(props: BlockSettingsProps) {
  // `campos` holds rows with a variable and a label here, whereas in a technician block the same
  // property is a list of plain strings. A changed row keeps properties that have no control.
  const { bloque, onChange } = props
  return (
    <>
      <ColumnCount {...props} />
      <EditedRows<InfoField>
        title="Campos"
        rows={rowsOf(bloque.campos)}
        added={{ variable: '', etiqueta: '' }}
        empty="Sin campos. Agrega campos para mostrar información."
        onChange={campos => onChange({ campos })}
      >
        {({ variable, etiqueta }, change) => (
          <>
            <SelectorVariableOt
              value={variable}
              onChange={variable => change({ variable })}
              className="col-span-full"
            />
            <PlainInput
              label="Etiqueta personalizada"
              value={etiqueta}
              onChange={etiqueta => change({ etiqueta })}
              className="col-span-full"
            />
          </>
        )}
      </EditedRows>
    </>
  )
}

/**
 * The values end up as `key` in the stored columns; the labels are just for the select.
 */
const EQUIPMENT_FIELDS = [
  { value: 'tipo', label: 'Tipo Equipo' },
  { value: 'serie', label: 'Serie Actual' },
  { value: 'serie_nueva', label: 'Serie Nueva' },
  { value: 'estado', label: 'Estado' },
  { value: 'observacion', label: 'Observación' },
  { value: 'marca', label: 'Marca' },
  { value: 'modelo', label: 'Modelo' },
]

/**
 * The width is free text, not a number: a new column starts with `auto`.
 */
type TableColumn = { key?: string; label?: string; width?: string }

/**
 * In this block `columnas` is the list of table columns, not the number that `ColumnCount` stores
 * under the same name, so the two controls must not be used on one block. `key` is ordinary row
 * data here: it arrives as an argument of the render function, not as a React prop.
 */
function EquipmentSettings({ bloque, onChange }: BlockSettingsProps) {
  return (
    <EditedRows<TableColumn>
      title="Columnas de la tabla"
      rows={rowsOf(bloque.columnas)}
      added={{ key: '', label: '', width: 'auto' }}
      onChange={columnas => onChange({ columnas })}
    >
      {({ key, label, width }, change) => (
        <>
          <PlainSelect
            label="Campo"
            value={key}
            options={EQUIPMENT_FIELDS}
            onChange={key => change({ key })}
          />
          <PlainInput label="Ancho" value={width} onChange={width => change({ width })} />
          <PlainInput
            label="Encabezado"
            value={label}
            onChange={label => change({ label })}
            className="col-span-full"
          />
        </>
      )}
    </EditedRows>
  )
}

const TECHNICIAN_FIELDS = [
  { value: 'nombre', label: 'Nombre' },
  { value: 'rut', label: 'RUT' },
  { value: 'telefono', label: 'Teléfono' },
  { value: 'email', label: 'Email' },
  { value: 'empresa', label: 'Empresa' },
]

function TechnicianSettings(props: BlockSettingsProps) {
  const { bloque, onChange } = props
  // Without a list nothing is ticked, and the first tick creates one.
  const campos: unknown[] = Array.isArray(bloque.campos) ? bloque.campos : []
  // A tick appends, so the stored order is that of ticking: unticking and ticking `nombre` in
  // `['nombre', 'rut']` gives `['rut', 'nombre']`. Entries that have no checkbox here stay in the
  // list, unlike deleted ids in `DynamicFieldSettings`.
  return (
    <>
      <OwnSwitches
        {...props}
        labels={{ mostrar_foto: 'Mostrar foto', mostrar_extras: 'Mostrar datos extras' }}
      />
      <Divider />
      <fieldset className="flex flex-col gap-2">
        <legend className="mb-2 font-medium">Campos a mostrar</legend>
        {TECHNICIAN_FIELDS.map(({ value, label }) => (
          <CheckboxField
            key={value}
            label={label}
            checked={campos.includes(value)}
            onCheckedChange={isTicked =>
              onChange({ campos: isTicked ? [...campos, value] : campos.filter(one => one !== value) })
            }
          />
        ))}
      </fieldset>
    </>
  )
}

/**
 * The values are dotted paths, stored as the `variable` of a zone.
 */
const SIGNATURES = [
  { value: 'firmas.tecnico', label: 'Firma Técnico' },
  { value: 'firmas.cliente', label: 'Firma Cliente' },
  { value: 'firmas.supervisor', label: 'Firma Supervisor' },
]

type Zone = { label?: string; variable?: string }

function SignatureSettings(props: BlockSettingsProps) {
  // The sizes allow no 0: an emptied width reports 200 again. A new zone has a label but an empty
  // variable, so its select shows the prompt until a signature is chosen.
  const { bloque, onChange } = props
  return (
    <>
      <div className="grid grid-cols-2 items-end gap-3 max-phone:grid-cols-1">
        <OwnNumber {...props} name="ancho_firma" label="Ancho firma (px)" usual={200} />
        <OwnNumber {...props} name="alto_firma" label="Alto firma (px)" usual={80} />
      </div>
      <EditedRows<Zone>
        title="Zonas de firma"
        rows={rowsOf(bloque.zonas)}
        added={{ label: 'Nueva Firma', variable: '' }}
        onChange={zonas => onChange({ zonas })}
      >
        {({ label, variable }, change) => (
          <>
            <PlainInput
              label="Etiqueta"
              value={label}
              onChange={label => change({ label })}
              className="col-span-full"
            />
            <PlainSelect
              label="Variable"
              value={variable}
              options={SIGNATURES}
              onChange={variable => change({ variable })}
              className="col-span-full"
            />
          </>
        )}
      </EditedRows>
    </>
  )
}

/**
 * The choices are stored as numbers and turned into text just for their labels, so 3 matches the
 * usual value without conversion.
 */
function PhotoSettings(props: BlockSettingsProps) {
  return (
    <>
      <OwnChoice
        {...props}
        name="columnas_grid"
        label="Columnas grid"
        usual={3}
        options={[2, 3, 4].map(value => ({ value, label: String(value) }))}
      />
      <div className="grid grid-cols-2 items-end gap-3">
        <OwnNumber {...props} name="ancho_foto" label="Ancho foto (px)" usual={180} />
        <OwnNumber {...props} name="alto_foto" label="Alto foto (px)" usual={140} />
      </div>
      <OwnSwitches {...props} labels={{ salto_pagina: 'Salto de página antes' }} />
    </>
  )
}

function SeparatorSettings(props: BlockSettingsProps) {
  // Only the margin carries `zero`, since a line without space around it makes sense and one
  // without thickness doesn't. A colour that isn't a string shows as `#cccccc`, but isn't written
  // to the block until the user changes it.
  const { bloque, onChange } = props
  return (
    <>
      <OwnNumber {...props} name="grosor" label="Grosor (px)" usual={1} min={1} max={5} />
      <ColorField
        label="Color"
        value={typeof bloque.color === 'string' ? bloque.color : '#cccccc'}
        usual="#cccccc"
        onChange={color => onChange({ color })}
      />
      <OwnNumber {...props} name="margen" label="Margen (px)" usual={10} zero min={0} max={50} />
      <OwnChoice
        {...props}
        name="estilo"
        label="Estilo"
        usual="solid"
        options={[
          { value: 'solid', label: 'Sólido' },
          { value: 'dashed', label: 'Guiones' },
          { value: 'dotted', label: 'Puntos' },
        ]}
      />
    </>
  )
}

/** Controls so close together that their names stand inside them. */
type PlainProps = { label: string; value?: string; onChange: (value: string) => void; className?: string }

/**
 * `value` falls back to an empty string so that the input is controlled from the start, even for a
 * row that lacks the property. The label serves as accessible name and as placeholder, which
 * vanishes once there is text.
 */
const PlainInput = ({ label, value = '', onChange, className = '' }: PlainProps) => (
  <input
    type="text"
    aria-label={label}
    placeholder={label}
    value={value}
    onChange={event => onChange(event.target.value)}
    className={`control ${className}`}
  />
)

type PlainSelectProps = PlainProps & { options: { value: string; label: string }[] }

/**
 * An empty or absent value selects the disabled first option, which shows the label as a prompt.
 */
function PlainSelect({ label, value = '', options, onChange, className = '' }: PlainSelectProps) {
  // A stored value outside the options gets an extra one at the end, showing the raw value.
  // Without it the select would display some other choice than the one in the block. With
  // `SIGNATURES`, for example, `firmas.testigo` appears under its own path and disappears from the
  // list once another is chosen.
  const isKnown = options.some(option => option.value === value)
  return (
    <select
      aria-label={label}
      value={value}
      onChange={event => onChange(event.target.value)}
      className={`control ${className}`}
    >
      <option value="" disabled>
        {label}
      </option>
      {options.map(option => (
        <option key={option.value} value={option.value}>
          {option.label}
        </option>
      ))}
      {value && !isKnown && <option value={value}>{value}</option>}
    </select>
  )
}
