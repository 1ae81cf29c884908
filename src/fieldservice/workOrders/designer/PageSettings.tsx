/*
 * Two forms edit the page setup and the branding of a template. Neither keeps a copy of the
 * values: they show what the parent passes in and send back the one field that changed. A newly
 * picked logo travels apart from the branding, as a file, until saving turns it into a stored
 * path.
 */
import {
  brandingPorDefecto,
  orientacionesPapel,
  tamanosPapel,
} from '@/fieldservice/workOrders/bloqueDefaults'
import { NumberSetting, numberIn } from '@/fieldservice/workOrders/settings/controls'
import type { OtBranding, OtPageSetup } from '@/fieldservice/workOrders/template'
import { LogoField } from '@/shell/files/LogoField'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * `as const` keeps the names as literal keys, so `papel[name]` is checked against OtPageSetup.
 */
const MARGINS = [
  ['margen_superior', 'Superior'],
  ['margen_inferior', 'Inferior'],
  ['margen_izquierdo', 'Izquierdo'],
  ['margen_derecho', 'Derecho'],
] as const

/**
 * The callback gets a partial object, such as { tamano: 'A4' }, so the parent has to merge it;
 * replacing the setup with it would drop the margins.
 */
type PaperSettingsProps = { papel: OtPageSetup; onChange: (changes: OtPageSetup) => void }

export function PaperSettings({ papel, onChange }: PaperSettingsProps) {
  // The computed key sends one margin at a time, within the limits of 0 and 80 that the field is
  // given.
  return (
    <Card title="Página" className="flex flex-col gap-4">
      <div className="grid grid-cols-2 gap-3">
        <Field label="Tamaño">
          <NativeSelect
            value={papel.tamano}
            options={tamanosPapel}
            onChange={event => onChange({ tamano: event.target.value })}
          />
        </Field>
        <Field label="Orientación">
          <NativeSelect
            value={papel.orientacion}
            options={orientacionesPapel}
            onChange={event => onChange({ orientacion: event.target.value })}
          />
        </Field>
      </div>
      <fieldset className="min-w-0">
        <legend className="mb-2 font-medium">Márgenes (mm)</legend>
        <div className="grid grid-cols-2 gap-3">
          {MARGINS.map(([name, label]) => (
            <NumberSetting
              key={name}
              label={label}
              value={numberIn(papel[name], 15)}
              fallback={0}
              zero
              min={0}
              max={80}
              onChange={margin => onChange({ [name]: margin })}
            />
          ))}
        </div>
      </fieldset>
    </Card>
  )
}

type BrandSettingsProps = {
  branding: OtBranding
  /** Picked on this device, uploaded with the next save. */
  logo: File | null
  /**
   * Null means that no new file is waiting; the stored path may still be there.
   */
  onLogo: (logo: File | null) => void
  onChange: (changes: OtBranding) => void
}

export function BrandSettings({ branding, logo, onLogo, onChange }: BrandSettingsProps) {
  // A logo can come from the picked file or from the stored path, so both are cleared. Dropping
  // just the file would bring the stored logo back, and dropping just the path would still upload
  // the file on save.
  const clear = () => {
    onLogo(null)
    onChange({ logo_path: null })
  }
  // The remove button appears when either source has a logo. The hint repeats the formats and the
  // 2 MB limit given to LogoField, so they must change together.
  return (
    <Card title="Marca" className="flex flex-col gap-4">
      <LogoField
        label="Logo"
        alt="Logo de la orden de trabajo"
        value={logo}
        stored={branding.logo_path}
        accept="image/png,image/jpeg,image/webp"
        maxMB={2}
        onChange={onLogo}
        hint={
          logo || branding.logo_path ? (
            <Button variant="ghost" size="small" onClick={clear}>
              Quitar logo
            </Button>
          ) : (
            'PNG, JPG o WebP, hasta 2 MB'
          )
        }
      />
      <Field label="Nombre de la empresa">
        <Input
          value={branding.nombre_empresa ?? ''}
          placeholder="Mi Empresa"
          onChange={event => onChange({ nombre_empresa: event.target.value })}
        />
      </Field>
      <ColorField
        label="Color primario"
        value={branding.color_primario ?? ''}
        usual={brandingPorDefecto.color_primario}
        onChange={color_primario => onChange({ color_primario })}
      />
      <ColorField
        label="Color secundario"
        value={branding.color_secundario ?? ''}
        usual={brandingPorDefecto.color_secundario}
        onChange={color_secundario => onChange({ color_secundario })}
      />
    </Card>
  )
}
