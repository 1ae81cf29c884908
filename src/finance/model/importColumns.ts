/** A column that an import file may have, as the import pages explain it. */
export type ImportColumn = {
  /**
   * Unique within its list, but not across them: `numero_factura`, `moneda` and `observaciones`
   * stand in both, so a name identifies a column only together with its list. The type is a plain
   * string, so a misspelt name still compiles.
   */
  name: string
  /**
   * Either true or left out: an optional column has no `false`, so test for truthiness rather than
   * compare with `false`.
   */
  required?: true
  /**
   * Defaults are told here in prose alone, such as a quantity of 1 or Chile as the country. No
   * other property holds them, so a default that changes in the import has to be reworded here
   * too.
   */
  description: string
  /**
   * Text even for numbers and dates, and meant for reading: that of an invoice's `numero_factura`
   * joins three alternatives with "o", so it can't be taken as one valid cell.
   */
  example: string
  /**
   * Set for `fecha_emision`, `fecha_vencimiento` and `fecha`, which share one wording; left out,
   * nothing is said about how to write the value.
   */
  format?: string
  /**
   * The choices to name for a column; left out, the column has no list. The two `moneda` columns
   * differ: invoices also list PYG, UYU and COP, so a change to one doesn't reach the other.
   */
  values?: string[]
  /**
   * Invoices use `factura`, `empresa` and `item`; expenses use `gasto`, `proveedor` and
   * `clasificacion`. Columns of one category don't all stand together, so whoever groups them must
   * collect by this value and not start a group at each change. Being a plain string, a misspelt
   * category compiles and forms a group of its own.
   */
  category: string
}

/**
 * Two alternatives in words, not a pattern for a date parser. The day comes first in the slashed
 * form: 05/03/2025 is 5 March.
 */
const DAYS = 'dd/mm/yyyy o yyyy-mm-dd'

/**
 * Columns of the invoice, its customer and its item share one flat list. Four are required:
 * number, day of issue, and the item's description and unit price. Without discounts the examples
 * fit together: 10 × 50000 is 500000, and 19% on top makes the 595000 of `total_factura`, which by
 * its description replaces the calculated total.
 */
export const ImportColumnsFacturaciones: ImportColumn[] = [
  {
    name: 'numero_factura',
    required: true,
    description: 'Número único de la factura (cualquier formato)',
    example: '12345 o FAC-001 o A-0001',
    category: 'factura',
  },
  {
    name: 'fecha_emision',
    required: true,
    description: 'Fecha de emisión de la factura',
    example: '15/12/2024',
    format: DAYS,
    category: 'factura',
  },
  {
    name: 'fecha_vencimiento',
    description: 'Fecha de vencimiento para el pago',
    example: '15/01/2025',
    format: DAYS,
    category: 'factura',
  },
  {
    name: 'rut',
    description: 'RUT/CUIT de la empresa cliente (para vincular con CRM)',
    example: '76.123.456-7',
    category: 'empresa',
  },
  {
    name: 'nombre_empresa',
    description: 'Nombre comercial de la empresa cliente',
    example: 'Empresa ABC Ltda.',
    category: 'empresa',
  },
  {
    name: 'razon_social',
    description: 'Razón social completa de la empresa (se usa si no existe en CRM)',
    example: 'Empresa ABC Sociedad de Responsabilidad Limitada',
    category: 'empresa',
  },
  {
    name: 'giro',
    description: 'Giro comercial de la empresa',
    example: 'Servicios de consultoría',
    category: 'empresa',
  },
  {
    name: 'direccion',
    description: 'Dirección de la empresa',
    example: 'Av. Principal 123',
    category: 'empresa',
  },
  {
    name: 'region',
    description: 'Región/Provincia de la dirección',
    example: 'Metropolitana de Santiago',
    category: 'empresa',
  },
  {
    name: 'comuna',
    description: 'Comuna/Ciudad de la dirección',
    example: 'Providencia',
    category: 'empresa',
  },
  {
    name: 'contacto',
    description: 'Nombre del contacto principal',
    example: 'Ana Soto',
    category: 'empresa',
  },
  {
    name: 'telefono',
    description: 'Teléfono de contacto de la empresa',
    example: '+56912345678',
    category: 'empresa',
  },
  {
    name: 'email',
    description: 'Email de contacto de la empresa',
    example: 'ana@empresa.cl',
    category: 'empresa',
  },
  { name: 'pais', description: 'País (por defecto: Chile)', example: 'Chile', category: 'empresa' },
  {
    name: 'tipo_compra',
    description: 'Tipo de documento',
    example: 'compra',
    values: ['compra', 'servicio'],
    category: 'factura',
  },
  {
    name: 'moneda',
    description: 'Moneda de la factura',
    example: 'CLP',
    values: ['CLP', 'USD', 'EUR', 'UF', 'ARS', 'PYG', 'UYU', 'COP'],
    category: 'factura',
  },
  {
    name: 'tipo_cambio',
    description: 'Tipo de cambio si la moneda es diferente a la local (ej: 1 USD = 950 CLP)',
    example: '950.50',
    category: 'factura',
  },
  { name: 'codigo_item', description: 'Código del producto/servicio', example: 'SERV-001', category: 'item' },
  {
    name: 'descripcion_item',
    required: true,
    description: 'Descripción del producto/servicio',
    example: 'Servicio de consultoría mensual',
    category: 'item',
  },
  { name: 'cantidad', description: 'Cantidad (por defecto: 1)', example: '10', category: 'item' },
  {
    name: 'unidad_medida',
    description: 'Unidad de medida',
    example: 'horas',
    values: ['unidades', 'horas', 'días', 'kg', 'metros', 'litros'],
    category: 'item',
  },
  {
    name: 'precio_unitario',
    required: true,
    description: 'Precio por unidad',
    example: '50000',
    category: 'item',
  },
  { name: 'descuento_porcentaje', description: 'Porcentaje de descuento', example: '10', category: 'item' },
  {
    name: 'impuesto_porcentaje',
    description: 'Porcentaje de impuesto (por defecto: 19% IVA)',
    example: '19',
    category: 'item',
  },
  {
    name: 'descuento_global_porcentaje',
    description: 'Descuento global aplicado a toda la factura (en %)',
    example: '5',
    category: 'factura',
  },
  {
    name: 'numero_cuotas',
    description: 'Número de cuotas (solo para compras en cuotas)',
    example: '6',
    category: 'factura',
  },
  {
    name: 'fecha_cobro',
    description: 'Fecha de cobro (si ya está pagada)',
    example: '2024-01-20',
    category: 'factura',
  },
  {
    name: 'total_factura',
    description: 'Total manual (sobrescribe el cálculo automático)',
    example: '595000',
    category: 'factura',
  },
  {
    name: 'estado_cobro',
    description: 'Estado de la factura',
    example: 'pendiente',
    values: ['pendiente', 'cobrado', 'anulada'],
    category: 'factura',
  },
  {
    name: 'link_documento',
    description: 'Link externo al documento (Google Drive, Dropbox, etc.)',
    example: 'https://drive.google.com/file/d/1aB2c',
    category: 'factura',
  },
  { name: 'observaciones', description: 'Notas adicionales', example: 'Pago a 30 días', category: 'factura' },
]

/**
 * Only `nombre_item` and `monto` are required; unlike an invoice's day of issue, `fecha` may be
 * missing. The amount is a total, so there are no columns for quantity, unit price or tax. By
 * their descriptions, `categoria` and `tipo_gasto` have to match what is configured already.
 */
export const ImportColumnsGastos: ImportColumn[] = [
  {
    name: 'nombre_item',
    required: true,
    description: 'Descripción o concepto del gasto',
    example: 'Servicio de limpieza mensual',
    category: 'gasto',
  },
  {
    name: 'monto',
    required: true,
    description: 'Monto total del gasto',
    example: '150000',
    category: 'gasto',
  },
  { name: 'fecha', description: 'Fecha del gasto', example: '2025-01-15', format: DAYS, category: 'gasto' },
  {
    name: 'proveedor',
    description: 'Nombre del proveedor',
    example: 'Servicios ABC Ltda.',
    category: 'proveedor',
  },
  {
    name: 'rut_proveedor',
    description: 'RUT/CUIT/NIT del proveedor (para asociar automáticamente)',
    example: '76.123.456-7',
    category: 'proveedor',
  },
  {
    name: 'categoria',
    description: 'Categoría del gasto (debe coincidir con las categorías configuradas)',
    example: 'Servicios',
    category: 'clasificacion',
  },
  {
    name: 'tipo_gasto',
    description: 'Tipo de gasto (debe coincidir con los tipos configurados)',
    example: 'Operacional',
    category: 'clasificacion',
  },
  {
    name: 'centro_costo',
    description: 'Centro de costo asociado',
    example: 'Administración',
    category: 'clasificacion',
  },
  {
    name: 'numero_factura',
    description: 'Número de factura o comprobante',
    example: 'FAC-001',
    category: 'gasto',
  },
  {
    name: 'moneda',
    description: 'Moneda del gasto (por defecto: CLP)',
    example: 'CLP',
    values: ['CLP', 'USD', 'EUR', 'ARS', 'UF'],
    category: 'gasto',
  },
  {
    name: 'observaciones',
    description: 'Notas adicionales sobre el gasto',
    example: 'Servicio correspondiente a enero 2025',
    category: 'gasto',
  },
]
