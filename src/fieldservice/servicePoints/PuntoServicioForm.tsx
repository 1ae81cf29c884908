/*
 * Creates or edits a service point: its customer, address with map, and, for a new one, its
 * contacts. What is typed lives in the write form, while the chosen region, the import dialog and
 * its search are local state. A merchant can be imported to fill the form, either picked in the
 * dialog or named by `from_comercio` when the page opens; in that case the stored draft is looked
 * up and cleared before the import. The import only fills fields, and saving remains a separate
 * step. The map follows the typed address after a pause.
 */
import { Head, Link, router } from '@inertiajs/react'
import { Download, Plus, Store, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Site } from '@/fieldservice/model/sites'
import { ContactFields, newContact, type TypedContact } from '@/fieldservice/servicePoints/ContactFields'
import { request } from '@/lib/http'
import { useIsHere } from '@/lib/useIsHere'
import { useLineKeys } from '@/lib/useLineKeys'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { ComercioSearchInput } from '@/servicedesk/model/ComercioSearchInput'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { lineErrors } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { GoogleMap } from '@/shell/places/GoogleMap'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Dialog } from '@/ui/Dialog'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { Loading } from '@/ui/Loading'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { SwitchField } from '@/ui/Switch'

type Choice = { id: number; nombre: string }
type Region = Choice & { comunas?: Choice[] }
/**
 * Without `punto` the form creates; with it, it edits, and both the import button and the contacts
 * card are gone.
 */
export type PuntoServicioFormProps = {
  punto?: Site
  regiones?: Region[]
  clientes?: Choice[]
  from_comercio?: string | null
  /** Who reads of this site in the customers' portal. */
  usuariosPortal?: { id: number; nombre: string; email: string }[]
}

/**
 * The values found for a merchant, named as the form's own fields but possibly numbers or null.
 * `region_id` is extra: the form sends no region, it only needs one to offer communes.
 */
type Imported = {
  punto?: Partial<Record<keyof ReturnType<typeof fieldsOf>, string | number | boolean | null>> & {
    region_id?: string | number
  }
  contactos?: TypedContact[]
  /** The site that this merchant has already. */
  existente?: Choice | null
}

/**
 * Gives null and undefined as '', but keeps zero: 0 becomes '0'.
 */
const text = (value: unknown) => String(value ?? '')

/**
 * The form's fields for a site, or blank ones without it. Ids and coordinates become strings for
 * the inputs. `contactos` starts empty even for an existing site, whose contacts aren't edited in
 * this form.
 */
const fieldsOf = (site?: Site) => ({
  cliente_id: text(site?.cliente_id),
  nombre: site?.nombre ?? '',
  documento: site?.documento ?? '',
  codigo_referencia: site?.codigo_referencia ?? '',
  direccion: site?.direccion ?? '',
  numero_direccion: site?.numero_direccion ?? '',
  comuna_id: text(site?.comuna_id),
  latitud: text(site?.latitud),
  longitud: text(site?.longitud),
  activo: site?.activo ?? true,
  contactos: [] as TypedContact[],
  usuarios_que_siguen: [] as number[],
})
/**
 * The fields that a plain text input can hold; a new field that isn't a string has to be excluded
 * here, or `input` would accept it.
 */
type TextName = Exclude<keyof ReturnType<typeof fieldsOf>, 'activo' | 'contactos' | 'usuarios_que_siguen'>

const MAP_WAIT_MS = 800

export function PuntoServicioForm(props: PuntoServicioFormProps) {
  const { punto, regiones = [], clientes = [], usuariosPortal = [], from_comercio } = props
  const empresa = useTenantId()
  const { isOnline } = useOnlineStatus()
  // The parts of the address are declared as one group, since a street from one version with the
  // coordinates of another would describe no real place.
  const form = useWriteForm(() => fieldsOf(punto), {
    of: punto?.id,
    together: [['direccion', 'numero_direccion', 'comuna_id', 'latitud', 'longitud']],
    isEdit: punto !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  const keys = useLineKeys(fields.contactos)
  // Finds the region that contains a commune. Ids are numbers and the field is a string, so they
  // are compared as strings; '' matches none and gives undefined.
  const regionOf = (commune: string) =>
    regiones.find(({ comunas }) => comunas?.some(({ id }) => String(id) === commune))
  // Until somebody chooses one it is that of the commune, which may come back with a draft.
  const [chosen, setChosen] = useState<{ region: string; communes: Choice[] }>()
  // With commune '12' listed under region 3 and nothing chosen, this gives '3' and that region's
  // communes. With no commune it gives '' and an empty list.
  const { region, communes } = chosen ?? {
    region: text(regionOf(fields.comuna_id)?.id),
    communes: regionOf(fields.comuna_id)?.comunas ?? [],
  }
  // Open from the start when a merchant came with the page, so that its loading or its error can
  // be seen.
  const [isImporting, setImporting] = useState(Boolean(from_comercio))
  const [error, setError] = useState('')
  // Keeps the merchant's code beside the site found for it: the warning shows only while the
  // reference code in the form is still that one.
  const [known, setKnown] = useState<Choice & { code: string }>()
  const [isAsking, setAsking] = useState(false)
  // The request now on its way. A ref, because replacing it must not render and the clean-up has
  // to see the latest.
  const asking = useRef<AbortController>(undefined)

  /** After a reload the form stands there as it was corrected: the merchant isn't brought once more. */
  const endImport = () => {
    // Closing comes first and is all that happens when the import was started by hand.
    setImporting(false)
    if (!from_comercio) return
    router.replace({
      url: location.pathname,
      preserveState: true,
      preserveScroll: true,
      // Drops the merchant from the page's props too, as the address alone wouldn't change what
      // the page already holds.
      props: props => ({ ...props, from_comercio: null }),
    })
  }
  const importMerchant = useEffectEvent(async (codigo_comercio: string) => {
    // Only the merchant that was chosen last counts.
    asking.current?.abort()
    // A controller can't be used again once aborted, so each import gets its own.
    const question = new AbortController()
    asking.current = question
    const { signal } = question
    setAsking(true)
    setError('')
    const address = route('fieldservice.api.puntos-servicio.importar-comercio', empresa)
    // A request that throws, through an abort or a lost connection, becomes undefined and is
    // handled below with the failed replies.
    const reply = await request<Imported>('POST', address, { body: { codigo_comercio }, signal }).catch(
      () => undefined,
    )
    // Must come before any state is set: a newer import may already be loading, and its spinner or
    // result would be overwritten by this older one.
    if (signal.aborted) return
    setAsking(false)
    if (!reply?.ok) {
      setError(
        reply?.status === 404
          ? 'Comercio no encontrado en tu empresa.'
          : 'Error al importar los datos del comercio.',
      )
      // Leaves without ending the import, so the dialog stays open with the message and another
      // merchant can be tried.
      return
    }
    const { punto: found = {}, contactos = [], existente } = reply.data
    // A merchant without a site clears the warning left by an earlier import.
    setKnown(existente ? { ...existente, code: text(found.codigo_referencia) } : undefined)
    // Without a region in the reply, the earlier choice stays as it is.
    if (found.region_id !== undefined) {
      // A region missing from the list keeps the communes shown until now, while a known one
      // without communes gives an empty list.
      const known = regiones.find(({ id }) => String(id) === text(found.region_id))
      setChosen({ region: text(found.region_id), communes: known ? (known.comunas ?? []) : communes })
    }
    // Overwrites these fields as a whole: what the merchant lacks becomes '', so no part of an
    // earlier address is mixed in. `cliente_id` isn't named and stays. The site is active unless
    // the reply says exactly false.
    change({
      nombre: text(found.nombre),
      documento: text(found.documento),
      codigo_referencia: text(found.codigo_referencia),
      direccion: text(found.direccion),
      numero_direccion: text(found.numero_direccion),
      comuna_id: text(found.comuna_id),
      latitud: text(found.latitud),
      longitud: text(found.longitud),
      activo: found.activo !== false,
      contactos,
    })
    // Reached only after a successful import, once the fields are filled.
    endImport()
  })
  // Remembers the merchant the page opened with. `endImport` sets the prop to null, and an effect
  // that depended on the prop would run its clean-up then.
  const [first] = useState(from_comercio)
  const isHere = useIsHere()
  const beginWith = useEffectEvent(async (merchant: string) => {
    // What an earlier visit left is about another site: nothing of it may stand in this one.
    await form.looked()
    // The wait above takes time, and a screen that was left meanwhile must not be reset or filled.
    if (!isHere.current) return
    // Has to come before the import, which would otherwise be wiped, and it also clears fields
    // that the import doesn't touch, such as the customer.
    form.reset()
    await importMerchant(merchant)
  })
  // Runs for the merchant of the first render only. The clean-up also cancels an import begun by
  // hand when the screen goes away.
  useEffect(() => {
    if (first) void beginWith(first)
    return () => asking.current?.abort()
  }, [first])

  const list = route('fieldservice.puntos-servicio.index', empresa)
  const title = punto ? `Editar: ${punto.nombre}` : 'Nuevo Punto de Servicio'
  const submit = () =>
    punto
      ? send('PUT', route('fieldservice.puntos-servicio.update', { empresa, puntosServicio: punto.id }))
      : send('POST', route('fieldservice.puntos-servicio.store', empresa))
  // Ties a text field to its value, error and change by name. Only `nombre` is marked as required;
  // `more` is spread last and can override the props before it.
  const input = (name: TextName, label: string, more: object = {}) => (
    <Field label={label} error={errors[name]} required={name === 'nombre'}>
      <Input value={fields[name]} onChange={event => change({ [name]: event.target.value })} {...more} />
    </Field>
  )
  // The field holds an id, but the map needs a name; a commune outside the current list gives
  // undefined and is left out of the address.
  const commune = communes.find(({ id }) => String(id) === fields.comuna_id)?.nombre
  const street = [fields.direccion, fields.numero_direccion].filter(Boolean).join(' ')
  // 'Los Robles', '12' and 'Talca' give 'Los Robles 12, Talca, Chile'. With neither street nor
  // commune the result is '', not 'Chile' alone, which would look up the whole country.
  const address = useSettled(street || commune ? [street, commune, 'Chile'].filter(Boolean).join(', ') : '')
  // Changes one contact, starting from the form's current value and not from the one last
  // rendered.
  const setContact = (index: number, changes: Partial<TypedContact>) =>
    change(now => ({
      contactos: now.contactos.map((one, at) => {
        if (at === index) return { ...one, ...changes }
        // Making one contact the main one takes the mark from the others. Unticking it passes
        // false, so the others stay as they are and there may be none.
        return changes.es_principal ? { ...one, es_principal: false } : one
      }),
    }))

  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          icon={<Store />}
          badge={<ConnectionBadge isOnline={isOnline} />}
          actions={[
            backAction(list),
            ...(punto
              ? []
              : [
                  {
                    label: 'Importar Comercio',
                    icon: <Download />,
                    variant: 'outline' as const,
                    disabled: !isOnline,
                    // Only opens the dialog; the request waits until a merchant is picked there.
                    onClick: () => setImporting(true),
                  },
                ]),
          ]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        browserChecks
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={punto ? 'Guardar Cambios' : 'Crear Punto de Servicio'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        {known && known.code === fields.codigo_referencia && (
          <Alert tone="warning">
            {known.code} ya tiene su punto de servicio:{' '}
            <Link
              href={route('fieldservice.puntos-servicio.show', { empresa, puntosServicio: known.id })}
              className="font-medium underline"
            >
              {known.nombre}
            </Link>
          </Alert>
        )}
        <Card title="Local" className="grid gap-4 phone:grid-cols-2">
          {input('nombre', 'Nombre', { required: true })}
          <Field label="Cliente" hint="Vacío, se crea uno con el nombre del local" error={errors.cliente_id}>
            <SearchableSelect
              value={fields.cliente_id}
              placeholder="Elegir cliente"
              onValueChange={cliente_id => change({ cliente_id })}
              options={[
                { value: '', label: 'Cliente nuevo' },
                ...clientes.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
              ]}
            />
          </Field>
          {punto?.cliente_id && fields.cliente_id !== text(punto.cliente_id) && usuariosPortal.length > 0 && (
            <Alert tone="warning" className="col-span-full">
              <p className="font-medium">El local cambia de cliente. ¿Quién sigue entrando a su portal?</p>
              <p>Marca solo a quienes trabajan para el nuevo cliente: a los demás se les cierra el acceso.</p>
              {usuariosPortal.map(({ id, nombre, email }) => (
                <CheckboxField
                  key={id}
                  label={`${nombre} (${email})`}
                  checked={fields.usuarios_que_siguen.includes(id)}
                  onCheckedChange={stays =>
                    change(now => ({
                      usuarios_que_siguen: [
                        ...now.usuarios_que_siguen.filter(one => one !== id),
                        ...(stays ? [id] : []),
                      ],
                    }))
                  }
                />
              ))}
            </Alert>
          )}
          {input('documento', 'Documento (RUT)')}
          {input('codigo_referencia', 'Código de referencia')}
          <SwitchField
            label="Punto activo"
            checked={fields.activo}
            onCheckedChange={activo => change({ activo })}
          />
        </Card>
        <Card title="Ubicación" className="grid gap-4 phone:grid-cols-2">
          {input('direccion', 'Calle')}
          {input('numero_direccion', 'Número')}
          <Field label="Región">
            <NativeSelect
              value={region}
              placeholder="Elegir región"
              options={regiones.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
              onChange={event => {
                const region = event.target.value
                // Looked up by the new value, as `communes` from the render still belongs to the
                // previous region. An emptied choice finds no region and gives an empty list.
                const communes = regiones.find(({ id }) => String(id) === region)?.comunas ?? []
                setChosen({ region, communes })
                // The old commune belongs to another region; kept, it would be sent although the
                // list no longer offers it.
                change({ comuna_id: '' })
              }}
            />
          </Field>
          <Field label="Comuna" error={errors.comuna_id}>
            <SearchableSelect
              value={fields.comuna_id}
              placeholder="Elegir comuna"
              onValueChange={comuna_id => change({ comuna_id })}
              options={communes.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
            />
          </Field>
          {input('latitud', 'Latitud', { type: 'number', step: 'any', placeholder: '-33.4489' })}
          {input('longitud', 'Longitud', { type: 'number', step: 'any', placeholder: '-70.6693' })}
          <div className="col-span-full">
            <GoogleMap
              address={address}
              lat={fields.latitud ? Number(fields.latitud) : null}
              lng={fields.longitud ? Number(fields.longitud) : null}
              markerTitle={fields.nombre || 'Local'}
            />
          </div>
        </Card>
        {!punto && (
          <Card title="Contactos" className="flex flex-col gap-4">
            {fields.contactos.map((contact, index) => (
              <fieldset key={keys[index]} className="flex flex-col gap-3 rounded-md border border-border p-3">
                <legend className="flex items-center gap-1 px-1 font-medium">
                  Contacto {index + 1}
                  <Button
                    variant="ghost"
                    size="icon"
                    aria-label={`Quitar el contacto ${index + 1}`}
                    onClick={() => change(now => ({ contactos: now.contactos.toSpliced(index, 1) }))}
                  >
                    <X />
                  </Button>
                </legend>
                <ContactFields
                  contact={contact}
                  errors={lineErrors(errors, 'contactos', index) ?? {}}
                  onChange={changes => setContact(index, changes)}
                />
              </fieldset>
            ))}
            <Button
              variant="outline"
              className="self-start"
              onClick={() =>
                change(now => ({
                  contactos: [...now.contactos, newContact(now.contactos.length === 0)],
                }))
              }
            >
              <Plus /> Agregar contacto
            </Button>
          </Card>
        )}
      </FormCard>
      <Dialog
        open={isImporting}
        onOpenChange={isOpen => {
          // What is still on its way changes nothing any more.
          if (isOpen) return setImporting(true)
          // Makes the pending import stop at its check of the signal, so a late reply can't fill
          // the form after the dialog was closed.
          asking.current?.abort()
          // The aborted import returns before it clears this flag, so it has to be done here, or
          // the spinner would still be there on reopening.
          setAsking(false)
          endImport()
        }}
        title="Importar desde un comercio"
        description="Trae nombre, dirección y contactos para revisarlos antes de guardar."
      >
        <Field label="Comercio">
          <ComercioSearchInput
            onChange={() => undefined}
            onComercioSelect={(merchant: { codigo_comercio?: string | null } | null) => {
              // Picking a merchant starts the import at once. A cleared choice, or a merchant
              // without a code, does nothing.
              if (merchant?.codigo_comercio) void importMerchant(merchant.codigo_comercio)
            }}
          />
        </Field>
        {isAsking && <Loading />}
        {error && <Alert tone="error">{error}</Alert>}
      </Dialog>
    </AppLayout>
  )
}

/** The text once nobody has typed for a moment: each look-up of a place is paid for. */
function useSettled(value: string): string {
  // The first value counts at once, so the map of an existing site doesn't wait.
  const [settled, setSettled] = useState(value)
  useEffect(() => {
    // Typing three letters 200 ms apart starts three timers; the first two are cancelled, and only
    // the last one fires, 800 ms after the final letter.
    const timer = setTimeout(() => setSettled(value), MAP_WAIT_MS)
    // Runs before the next value's timer starts and when the form goes away, so at most one timer
    // is pending.
    return () => clearTimeout(timer)
  }, [value])
  return settled
}
