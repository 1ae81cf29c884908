/*
 * Shows the settings of the official WhatsApp channel in two tabs, one for the numbers and one for
 * credentials and extra services. The values belong to the parent: switches and inputs are drawn
 * from configuracion, and every edit goes back through handleInputChange, so nothing here saves.
 * Local state is only the open tab. The folder list and its loader also come in as a prop, and
 * switching on media storage may start that loader.
 */
import {
  CircleCheck,
  CircleX,
  Cog,
  HardDrive,
  type LucideIcon,
  MessageCircle,
  Phone,
  Rocket,
  Webhook,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { Values } from '@/admin/integrations/ConfiguracionCard'
import type { HandleInputChange } from '@/admin/integrations/ConfiguracionFormFields'
import { DriveFolderSelector } from '@/admin/integrations/DriveFolderSelector'
import type { CarpetasDrive } from '@/admin/integrations/driveFolders'
import { routeIfKnown } from '@/lib/routes'
import { NumerosWhatsAppManager } from '@/shell/whatsappNumbers/NumerosWhatsAppManager'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { TabList } from '@/ui/Tabs'

/**
 * The first value must match the initial tab in the component below, which compares against
 * 'numeros' and treats anything else as the second tab.
 */
const TABS = [
  { value: 'numeros', icon: <Phone />, label: <Short full="Números WhatsApp" short="Números" /> },
  { value: 'configuracion', icon: <Cog />, label: <Short full="Configuración Avanzada" short="Config" /> },
]

/**
 * Both texts are always in the markup and the phone breakpoint hides one of them, so no script has
 * to measure the screen.
 */
function Short({ full, short }: { full: string; short: string }) {
  return (
    <>
      <span className="max-phone:hidden">{full}</span>
      <span className="phone:hidden">{short}</span>
    </>
  )
}

/**
 * Flags may arrive as a number or as a boolean. The comparison is strict, so a missing value, null
 * or the string '1' counts as off.
 */
const isOn = (value: unknown) => value === 1 || value === true
/**
 * Minutes shown while no age is set. It is only displayed: configuracion keeps its null until
 * somebody types a number.
 */
const USUAL_AGE = 30

type WhatsAppOficialConfigProps = {
  configuracion: Values
  errors: Partial<Record<string, string>>
  handleInputChange: HandleInputChange
  /**
   * Ready-made content from the parent, placed first in the configuration tab and not rendered
   * while the numbers tab is open.
   */
  credentials: ReactNode
  drive: CarpetasDrive
}

/** The official numbers, and what the channel does besides sending. */
export function WhatsAppOficialConfig(props: WhatsAppOficialConfigProps) {
  const { configuracion, errors, handleInputChange, credentials } = props
  const { carpetasDrive, loadingCarpetas, cargarCarpetasDrive } = props.drive
  // Only the open tab is mounted, so whatever state the other tab's components hold themselves is
  // lost on switching. Values in configuracion survive, because the parent keeps them.
  const [tab, setTab] = useState('numeros')
  // The invitation to connect new numbers appears only if this gives an address, so an
  // installation without that route simply shows the manager.
  const signUp = routeIfKnown('whatsapp.embedded-signup.index')
  const improved = isOn(configuracion.usar_servicios_mejorados)
  const storesMedia = isOn(configuracion.guardar_media_drive)
  const { auto_retry_webhooks: retry, webhook_retry_max_age: age } = configuracion
  // Retrying is on unless it was switched off explicitly. With undefined or null this gives true,
  // where isOn would give false, so the two tests can't be swapped without changing what an
  // unsaved setting shows.
  const retries = retry !== false && retry !== 0
  // Builds the change handler for one switch. It writes 1 or 0 rather than a boolean, which both
  // isOn and the test for retries understand: turn('auto_retry_webhooks')(false) stores 0, and
  // retries becomes false.
  const turn = (name: string) => (on: boolean) => handleInputChange(name, on ? 1 : 0)

  return (
    <div className="flex flex-col gap-4">
      <TabList value={tab} onChange={setTab} items={TABS} stretch className="border-border border-b" />
      {tab === 'numeros' ? (
        <>
          <NumerosWhatsAppManager />
          {signUp && (
            <div className="flex flex-wrap items-center gap-3 rounded-md border border-success/25 bg-success-soft p-4">
              <MessageCircle className="size-5 text-success-ink" aria-hidden />
              <div className="min-w-0 flex-1">
                <p className="font-semibold">Conectar Nuevos Números</p>
                <p className="text-muted-foreground">
                  Usa Embedded Signup de Meta para conectar números de WhatsApp Business
                </p>
              </div>
              <ButtonLink variant="success" href={signUp}>
                Ir a Embedded Signup
              </ButtonLink>
            </div>
          )}
        </>
      ) : (
        <>
          {credentials}
          <Part
            icon={Rocket}
            title="Servicios Mejorados"
            text="Arquitectura optimizada con mejor performance y manejo de errores"
            badge={
              <Badge tone={improved ? 'success' : 'neutral'} icon={improved ? <CircleCheck /> : <CircleX />}>
                {improved ? 'Activo' : 'Inactivo'}
              </Badge>
            }
          >
            <SwitchField
              label="🚀 Usar Servicios Mejorados"
              description="Services Layer con caché integrado"
              checked={improved}
              onCheckedChange={turn('usar_servicios_mejorados')}
            />
          </Part>
          <Part
            icon={HardDrive}
            title="Almacenamiento en Google Drive"
            text="Guarda imágenes y videos de conversaciones en Google Drive"
          >
            <SwitchField
              label="📂 Guardar Media en Google Drive"
              description="Requiere OAuth de Google configurado"
              checked={storesMedia}
              onCheckedChange={on => {
                // The setting is reported first and doesn't wait for the folders. They are then
                // fetched only when switching on with an empty list, so turning the switch off and
                // on again doesn't repeat a search that found some. The promise can be dropped
                // with void because the loader shows its own failures as a toast.
                turn('guardar_media_drive')(on)
                if (on && carpetasDrive.length === 0) void cargarCarpetasDrive()
              }}
            />
            {loadingCarpetas && <p className="text-muted-foreground text-sm">Buscando carpetas...</p>}
            {storesMedia && (
              <div className="rounded-md bg-muted p-3">
                <DriveFolderSelector
                  value={String(configuracion.drive_folder_id ?? '')}
                  folderName={String(configuracion.drive_folder_name ?? '')}
                  onChange={id => handleInputChange('drive_folder_id', id)}
                  onNameChange={name => handleInputChange('drive_folder_name', name)}
                />
              </div>
            )}
          </Part>
          <Part
            icon={Webhook}
            title="Configuración de Webhooks"
            text="Manejo automático de webhooks fallidos"
          >
            <SwitchField
              label="🔄 Auto-reintentar Webhooks"
              description="Reintenta automáticamente webhooks fallidos"
              checked={retries}
              onCheckedChange={turn('auto_retry_webhooks')}
            />
            {retries && (
              <div className="rounded-md bg-muted p-3">
                <Field
                  label="Edad máxima para retry (minutos)"
                  error={errors.webhook_retry_max_age}
                  hint="Webhooks más antiguos que este tiempo no serán reintentados (1-120 min)"
                >
                  <Input
                    type="number"
                    min={1}
                    max={120}
                    placeholder={String(USUAL_AGE)}
                    value={Number(age) || USUAL_AGE}
                    onInput={({ currentTarget: field }) => {
                      // The usual figure steps in for an emptied field: the next digits replace it.
                      if (!Number(field.value)) requestAnimationFrame(() => field.select())
                    }}
                    onChange={event => {
                      // Number.parseInt gives NaN for an emptied field, which is passed on as
                      // null, meaning no age chosen. The input then shows 30 again, and the
                      // onInput handler selects that figure in the next frame, once it has been
                      // drawn. Typing 45 over it therefore yields 45 and not 3045.
                      const typed = Number.parseInt(event.target.value, 10)
                      handleInputChange('webhook_retry_max_age', Number.isNaN(typed) ? null : typed)
                    }}
                  />
                </Field>
              </div>
            )}
          </Part>
        </>
      )}
    </div>
  )
}

/**
 * The badge is optional and sits at the end of the header; the children are the controls beneath
 * it.
 */
type PartProps = { icon: LucideIcon; title: string; text: string; badge?: ReactNode; children: ReactNode }

/**
 * The frame shared by the three blocks of the configuration tab. The icon is renamed with a
 * capital because JSX would read a lowercase tag as an HTML element. The title also serves as the
 * section's accessible name.
 */
function Part({ icon: Icon, title, text, badge, children }: PartProps) {
  return (
    <section aria-label={title} className="flex flex-col gap-3 rounded-md border border-border p-4">
      <header className="flex items-start gap-2">
        <Icon className="mt-0.5 size-4 shrink-0 text-muted-foreground" aria-hidden />
        <div className="min-w-0 flex-1">
          <h4 className="font-semibold">{title}</h4>
          <p className="text-muted-foreground text-sm">{text}</p>
        </div>
        {badge}
      </header>
      {children}
    </section>
  )
}
