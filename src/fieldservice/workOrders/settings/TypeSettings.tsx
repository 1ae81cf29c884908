import type { ComponentType } from 'react'
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { ColumnCount } from '@/fieldservice/workOrders/settings/ColumnCount'
import {
  Divider,
  EditedRows,
  NumberSetting,
  numberIn,
  SwitchRow,
} from '@/fieldservice/workOrders/settings/controls'
import { DynamicFieldSettings } from '@/fieldservice/workOrders/settings/DynamicFieldSettings'
import { SelectorVariableOt } from '@/fieldservice/workOrders/settings/SelectorVariableOt'
import { TextSettings } from '@/fieldservice/workOrders/settings/TextSettings'
import { type BlockType, rowsOf } from '@/fieldservice/workOrders/template'
import { CheckboxField } from '@/ui/Checkbox'
import { ColorField } from '@/ui/ColorField'
import { Field, NativeSelect } from '@/ui/Field'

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
  const Panel = Object.hasOwn(PANELS, tipo) ? PANELS[tipo as BlockType] : undefined
  return Panel && <Panel {...props} />
}

function HeaderSettings({ bloque, onChange }: BlockSettingsProps) {
  return (
    <div className="flex flex-col gap-1">
      <SwitchRow
        label="Mostrar Logo"
        value={bloque.mostrar_logo}
        onChange={mostrar_logo => onChange({ mostrar_logo })}
      />
      <SwitchRow
        label="Mostrar Código de Barras"
        value={bloque.mostrar_barcode}
        onChange={mostrar_barcode => onChange({ mostrar_barcode })}
      />
      <SwitchRow
        label="Mostrar Número OT"
        value={bloque.mostrar_numero_ot}
        onChange={mostrar_numero_ot => onChange({ mostrar_numero_ot })}
      />
      <SwitchRow
        label="Mostrar Fecha"
        value={bloque.mostrar_fecha}
        onChange={mostrar_fecha => onChange({ mostrar_fecha })}
      />
    </div>
  )
}

type InfoField = { variable?: string; etiqueta?: string }

function InfoGridSettings(props: BlockSettingsProps) {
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
            <input
              type="text"
              aria-label="Etiqueta personalizada"
              placeholder="Etiqueta personalizada"
              value={etiqueta ?? ''}
              onChange={event => change({ etiqueta: event.target.value })}
              className="control col-span-full"
            />
          </>
        )}
      </EditedRows>
    </>
  )
}

const EQUIPMENT_FIELDS = [
  { value: 'tipo', label: 'Tipo Equipo' },
  { value: 'serie', label: 'Serie Actual' },
  { value: 'serie_nueva', label: 'Serie Nueva' },
  { value: 'estado', label: 'Estado' },
  { value: 'observacion', label: 'Observación' },
  { value: 'marca', label: 'Marca' },
  { value: 'modelo', label: 'Modelo' },
]

type TableColumn = { key?: string; label?: string; width?: string }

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
          <input
            type="text"
            aria-label="Ancho"
            placeholder="Ancho"
            value={width ?? ''}
            onChange={event => change({ width: event.target.value })}
            className="control"
          />
          <input
            type="text"
            aria-label="Encabezado"
            placeholder="Encabezado"
            value={label ?? ''}
            onChange={event => change({ label: event.target.value })}
            className="control col-span-full"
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

function TechnicianSettings({ bloque, onChange }: BlockSettingsProps) {
  const campos: unknown[] = Array.isArray(bloque.campos) ? bloque.campos : []
  return (
    <>
      <SwitchRow
        label="Mostrar foto"
        value={bloque.mostrar_foto}
        onChange={mostrar_foto => onChange({ mostrar_foto })}
      />
      <SwitchRow
        label="Mostrar datos extras"
        value={bloque.mostrar_extras}
        onChange={mostrar_extras => onChange({ mostrar_extras })}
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

const SIGNATURES = [
  { value: 'firmas.tecnico', label: 'Firma Técnico' },
  { value: 'firmas.cliente', label: 'Firma Cliente' },
  { value: 'firmas.supervisor', label: 'Firma Supervisor' },
]

type Zone = { label?: string; variable?: string }

function SignatureSettings({ bloque, onChange }: BlockSettingsProps) {
  return (
    <>
      <div className="grid grid-cols-2 items-end gap-3 max-phone:grid-cols-1">
        <NumberSetting
          label="Ancho firma (px)"
          value={numberIn(bloque.ancho_firma, 200)}
          fallback={200}
          onChange={ancho_firma => onChange({ ancho_firma })}
        />
        <NumberSetting
          label="Alto firma (px)"
          value={numberIn(bloque.alto_firma, 80)}
          fallback={80}
          onChange={alto_firma => onChange({ alto_firma })}
        />
      </div>
      <EditedRows<Zone>
        title="Zonas de firma"
        rows={rowsOf(bloque.zonas)}
        added={{ label: 'Nueva Firma', variable: '' }}
        onChange={zonas => onChange({ zonas })}
      >
        {({ label, variable }, change) => (
          <>
            <input
              type="text"
              aria-label="Etiqueta"
              placeholder="Etiqueta"
              value={label ?? ''}
              onChange={event => change({ label: event.target.value })}
              className="control col-span-full"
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

function PhotoSettings({ bloque, onChange }: BlockSettingsProps) {
  return (
    <>
      <Field label="Columnas grid">
        <NativeSelect
          value={numberIn(bloque.columnas_grid, 3)}
          options={[2, 3, 4].map(value => ({ value, label: String(value) }))}
          onChange={event => onChange({ columnas_grid: Number(event.target.value) })}
        />
      </Field>
      <div className="grid grid-cols-2 items-end gap-3">
        <NumberSetting
          label="Ancho foto (px)"
          value={numberIn(bloque.ancho_foto, 180)}
          fallback={180}
          onChange={ancho_foto => onChange({ ancho_foto })}
        />
        <NumberSetting
          label="Alto foto (px)"
          value={numberIn(bloque.alto_foto, 140)}
          fallback={140}
          onChange={alto_foto => onChange({ alto_foto })}
        />
      </div>
      <SwitchRow
        label="Salto de página antes"
        value={bloque.salto_pagina}
        onChange={salto_pagina => onChange({ salto_pagina })}
      />
    </>
  )
}

function SeparatorSettings({ bloque, onChange }: BlockSettingsProps) {
  return (
    <>
      <NumberSetting
        label="Grosor (px)"
        value={numberIn(bloque.grosor, 1)}
        fallback={1}
        min={1}
        max={5}
        onChange={grosor => onChange({ grosor })}
      />
      <ColorField
        label="Color"
        value={typeof bloque.color === 'string' ? bloque.color : '#cccccc'}
        usual="#cccccc"
        onChange={color => onChange({ color })}
      />
      <NumberSetting
        label="Margen (px)"
        value={numberIn(bloque.margen, 10)}
        fallback={10}
        zero
        min={0}
        max={50}
        onChange={margen => onChange({ margen })}
      />
      <Field label="Estilo">
        <NativeSelect
          value={String(bloque.estilo ?? 'solid')}
          options={[
            { value: 'solid', label: 'Sólido' },
            { value: 'dashed', label: 'Guiones' },
            { value: 'dotted', label: 'Puntos' },
          ]}
          onChange={event => onChange({ estilo: event.target.value })}
        />
      </Field>
    </>
  )
}

type PlainSelectProps = {
  label: string
  value?: string
  options: { value: string; label: string }[]
  onChange: (value: string) => void
  className?: string
}

function PlainSelect({ label, value = '', options, onChange, className = '' }: PlainSelectProps) {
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
