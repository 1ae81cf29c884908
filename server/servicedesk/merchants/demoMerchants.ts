import type { Location } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { STREETS } from '../../shell/places/streets'

type Contact = Pick<MerchantContactRecord, 'contacto' | 'telefono' | 'cargo'>
type DemoMerchant = Location & {
  codigo_comercio: string
  nombre_fantasia: string
  razon_social: string
  latitud: number | null
  longitud: number | null
  contact: Contact
}

type Row = [
  code: string,
  name: string,
  legalName: string,
  street: string,
  number: string,
  unit: string | null,
  commune: string,
  contact: [name: string, phone: string, position: string],
]

const ROWS: Row[] = [
  [
    'C-1001',
    'Panadería San Camilo',
    'San Camilo Limitada',
    'Av. Irarrázaval',
    '2401',
    'Local 5',
    'Ñuñoa',
    ['Rosa Henríquez', '+56981234410', 'Dueña'],
  ],
  [
    'C-1002',
    'Farmacia Los Boldos',
    'Boldos Salud SpA',
    'Manuel Montt',
    '318',
    null,
    'Providencia',
    ['Andrés Fuenzalida', '+56977401182', 'Químico farmacéutico'],
  ],
  [
    'C-2002',
    'Minimarket El Roble',
    'Comercial El Roble EIRL',
    'Gran Avenida José Miguel Carrera',
    '5820',
    null,
    'San Miguel',
    ['Luis Roble', '+56930127744', 'Dueño'],
  ],
  [
    'C-1004',
    'Ferretería Ovalle',
    'Ovalle Hermanos Ltda.',
    'Portugal',
    '702',
    null,
    'Santiago',
    ['Marta Ovalle', '+56966120934', 'Administradora'],
  ],
  [
    'C-1005',
    'Café Literario Bustamante',
    'Letras y Café SpA',
    'Av. Bustamante',
    '335',
    null,
    'Providencia',
    ['Tomás Leiva', '+56961558230', 'Encargado'],
  ],
  [
    'C-1006',
    'Verdulería Don Pepe',
    'José Pérez Soto',
    'Av. Matta',
    '1190',
    null,
    'Santiago',
    ['José Pérez', '+56958001276', 'Dueño'],
  ],
  [
    'C-1007',
    'Óptica Visión Sur',
    'Visión Sur SpA',
    'Av. Vicuña Mackenna Oriente',
    '7110',
    'Local 12',
    'La Florida',
    ['Carolina Meza', '+56958813306', 'Encargada'],
  ],
  [
    'C-1008',
    'Lavandería Blanca Nieve',
    'Blanca Nieve Limitada',
    'Simón Bolívar',
    '2210',
    null,
    'Ñuñoa',
    ['Elena Paz', '+56944018835', 'Encargada'],
  ],
  [
    'C-1009',
    'Librería Andina',
    'Libros Andinos SpA',
    'San Diego',
    '1177',
    null,
    'Santiago',
    ['Óscar Venegas', '+56933907121', 'Librero'],
  ],
  [
    'C-1010',
    'Peluquería Estilo',
    'Estilo y Compañía SpA',
    'Av. Grecia',
    '8600',
    null,
    'Peñalolén',
    ['Jacqueline Ríos', '+56922876540', 'Dueña'],
  ],
]

export const DEMO_MERCHANTS = new Map(ROWS.map(row => [row[0], merchantOf(row)]))

function merchantOf([code, name, legalName, street, number, unit, commune, contact]: Row): DemoMerchant {
  const [contacto, telefono, cargo] = contact
  const place = STREETS.find(({ name, area }) => name === street && area === commune)
  return {
    codigo_comercio: code,
    nombre_fantasia: name,
    razon_social: legalName,
    dir_concat: [`${street} ${number}`, unit, commune].filter(Boolean).join(', '),
    direccion_validada: street,
    numero_validado: number,
    local_validado: unit,
    comuna_validada: commune,
    ciudad_validada: 'Santiago',
    region_validada: 'Metropolitana de Santiago',
    comuna: commune,
    ciudad: 'Santiago',
    region: 'Metropolitana de Santiago',
    latitud: place?.lat ?? null,
    longitud: place?.lng ?? null,
    contact: { contacto, telefono, cargo },
  }
}
