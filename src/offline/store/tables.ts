/** One table of the local database; `columns` is the body of its CREATE TABLE. */
export type TableDefinition = {
  /**
   * Has to be unique across all modules and not just within one, because the sync engine goes from
   * a bare name to the table and to its module. The prefixes keep similar tables apart:
   * fs_contactos, crm_contactos and qpl_contactos are three tables. One letter can matter too:
   * fs_tipos_ticket is an ordinary table, while fs_tipos_tickets is marked `cacheOnly` and also
   * has a tarifas column.
   */
  name: string
  /**
   * Goes without the outer parentheses or a trailing comma, and may end in a table constraint: the
   * UNIQUE pair in inv_stock refuses a second row for producto 5 in almacen 2, even under another
   * id. Defaults decide how a row starts when an insert leaves the status out: 'pending' in
   * fs_evidencias, 'synced' in fs_tickets. Some tables, such as fs_estados and inv_categorias,
   * have no `_sync_status` at all, so a query that filters by it fails on them. Line breaks inside
   * the text are plain white space to SQLite.
   */
  columns: string
  /** Index name to indexed column. */
  indexes?: Record<string, string>
  /** Filled by pulls and screens, never sent: a row changed here would wait for ever. */
  cacheOnly?: true
}

/**
 * The keys of `MODULES`, which is a Record over this union: a name added here does not compile
 * until it has a list of tables there, and a key missing here is refused there. The union is gone
 * at run time, so a string from elsewhere needs a check of its own before it is used as a key.
 * Table prefixes are not these names, as fieldservice has fs_ and finanzas has fin_, so a module
 * cannot be read off a table's name by cutting it at the underscore.
 */
export type ModuleName = 'fieldservice' | 'inventario' | 'crm' | 'qpl' | 'rrhh' | 'finanzas'

/**
 * Tables keyed by `_offline_id` take records made on the device and keep the server's id in a plain column.
 * The others are keyed by the server's id.
 */
export const MODULES: Record<ModuleName, TableDefinition[]> = {
  fieldservice: [
    {
      name: 'fs_tickets',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_id INTEGER, cliente_id INTEGER,
        tipo_ticket_id INTEGER, estado_id INTEGER, tecnico_id INTEGER, coordinador_id INTEGER,
        numero_ticket TEXT, titulo TEXT, descripcion TEXT, direccion TEXT, latitud REAL,
        longitud REAL, fecha_programada TEXT, hora_inicio TEXT, hora_fin TEXT,
        prioridad TEXT DEFAULT 'media', canal TEXT, notas_internas TEXT, resolucion TEXT,
        _sync_status TEXT DEFAULT 'synced', _created_at_local TEXT, _updated_at_local TEXT,
        _server_updated_at TEXT, _deleted INTEGER DEFAULT 0`,
      indexes: {
        idx_fs_tickets_tecnico: 'tecnico_id',
        idx_fs_tickets_estado: 'estado_id',
        idx_fs_tickets_fecha: 'fecha_programada',
        idx_fs_tickets_sync: '_sync_status',
        idx_fs_tickets_cliente: 'cliente_id',
      },
    },
    {
      name: 'fs_ordenes_trabajo',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, ticket_id INTEGER, empresa_id INTEGER,
        numero_orden TEXT, descripcion_trabajo TEXT, materiales_usados TEXT, observaciones TEXT,
        firma_cliente TEXT, firma_tecnico TEXT, nombre_firmante TEXT, rut_firmante TEXT,
        hora_inicio TEXT, hora_fin TEXT, estado TEXT DEFAULT 'pendiente',
        _sync_status TEXT DEFAULT 'synced', _created_at_local TEXT, _updated_at_local TEXT,
        _server_updated_at TEXT`,
    },
    {
      name: 'fs_evidencias',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, ticket_id INTEGER, orden_trabajo_id INTEGER,
        tipo TEXT, descripcion TEXT, archivo_local TEXT, archivo_servidor TEXT, mime_type TEXT,
        tamaño INTEGER, _sync_status TEXT DEFAULT 'pending', _created_at_local TEXT,
        _uploaded_at TEXT`,
      indexes: { idx_fs_evidencias_ticket: 'ticket_id', idx_fs_evidencias_sync: '_sync_status' },
    },
    {
      name: 'fs_clientes',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, codigo TEXT, nombre TEXT, razon_social TEXT,
        rut TEXT, direccion TEXT, telefono TEXT, email TEXT, latitud REAL, longitud REAL, notas TEXT,
        activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced', _updated_at_local TEXT`,
      indexes: { idx_fs_clientes_empresa: 'empresa_id' },
    },
    {
      name: 'fs_ubicaciones',
      columns: `
        id INTEGER PRIMARY KEY, cliente_id INTEGER, nombre TEXT, direccion TEXT, comuna TEXT,
        region TEXT, latitud REAL, longitud REAL, contacto_nombre TEXT, contacto_telefono TEXT,
        horario TEXT, notas TEXT, activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced'`,
    },
    {
      name: 'fs_contactos',
      columns: `
        id INTEGER PRIMARY KEY, cliente_id INTEGER, ubicacion_id INTEGER, nombre TEXT, cargo TEXT,
        telefono TEXT, email TEXT, es_principal INTEGER DEFAULT 0, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced'`,
    },
    {
      name: 'fs_tipos_ticket',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, nombre TEXT, descripcion TEXT, color TEXT,
        icono TEXT, tiempo_respuesta_hrs INTEGER, activo INTEGER DEFAULT 1`,
    },
    {
      name: 'fs_estados',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, nombre TEXT, color TEXT, orden INTEGER,
        es_inicial INTEGER DEFAULT 0, es_final INTEGER DEFAULT 0, activo INTEGER DEFAULT 1`,
    },
    {
      name: 'fs_servicios',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, categoria_id INTEGER, codigo TEXT, nombre TEXT,
        descripcion TEXT, precio REAL, unidad TEXT, activo INTEGER DEFAULT 1`,
    },
    {
      name: 'fs_jornadas',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, tecnico_id INTEGER, empresa_id INTEGER, fecha TEXT,
        hora_inicio TEXT, hora_fin TEXT, estado TEXT, latitud_inicio REAL, longitud_inicio REAL,
        latitud_fin REAL, longitud_fin REAL, _sync_status TEXT DEFAULT 'synced',
        _created_at_local TEXT, _updated_at_local TEXT`,
      indexes: { idx_fs_jornadas_tecnico: 'tecnico_id' },
    },
    {
      name: 'fs_jornada_items',
      cacheOnly: true,
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, jornada_id INTEGER, tecnico_id INTEGER,
        ticket_id INTEGER, empresa_id INTEGER, orden INTEGER DEFAULT 0, tipo TEXT, data TEXT,
        estado TEXT, cerrado INTEGER DEFAULT 0, _sync_status TEXT DEFAULT 'synced',
        _created_at_local TEXT, _updated_at_local TEXT`,
      indexes: {
        idx_fs_jornada_items_tecnico: 'tecnico_id',
        idx_fs_jornada_items_ticket: 'ticket_id',
        idx_fs_jornada_items_orden: 'orden',
      },
    },
    {
      name: 'fs_inventario_tecnico',
      cacheOnly: true,
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, tecnico_id INTEGER, empresa_id INTEGER,
        producto_id INTEGER, producto_nombre TEXT, producto_codigo TEXT, cantidad REAL DEFAULT 0,
        cantidad_reservada REAL DEFAULT 0, _sync_status TEXT DEFAULT 'synced',
        _updated_at_local TEXT`,
      indexes: { idx_fs_inventario_tecnico: 'tecnico_id' },
    },
    {
      name: 'fs_tipos_tickets',
      cacheOnly: true,
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, nombre TEXT, descripcion TEXT, color TEXT,
        icono TEXT, tiempo_respuesta_hrs INTEGER, tarifas TEXT, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced'`,
      indexes: { idx_fs_tipos_tickets_empresa: 'empresa_id' },
    },
    {
      name: 'fs_clientes_cache',
      cacheOnly: true,
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, codigo TEXT, nombre TEXT, rut TEXT,
        direccion TEXT, telefono TEXT, email TEXT, latitud REAL, longitud REAL,
        activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced'`,
      indexes: { idx_fs_clientes_cache_empresa: 'empresa_id' },
    },
  ],
  inventario: [
    {
      name: 'inv_productos',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, categoria_id INTEGER, codigo TEXT,
        codigo_barras TEXT, nombre TEXT, descripcion TEXT, unidad TEXT, precio_compra REAL,
        precio_venta REAL, imagen TEXT, stock_minimo REAL DEFAULT 0, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced', _updated_at_local TEXT`,
      indexes: {
        idx_inv_productos_codigo: 'codigo',
        idx_inv_productos_barras: 'codigo_barras',
        idx_inv_productos_categoria: 'categoria_id',
      },
    },
    {
      name: 'inv_stock',
      columns: `
        id INTEGER PRIMARY KEY, producto_id INTEGER, almacen_id INTEGER, cantidad REAL DEFAULT 0,
        reservado REAL DEFAULT 0, _sync_status TEXT DEFAULT 'synced', _updated_at_local TEXT,
        UNIQUE (producto_id, almacen_id)`,
      indexes: { idx_inv_stock_producto: 'producto_id', idx_inv_stock_almacen: 'almacen_id' },
    },
    {
      name: 'inv_movimientos',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_id INTEGER, tipo TEXT, producto_id INTEGER,
        almacen_origen_id INTEGER, almacen_destino_id INTEGER, cantidad REAL, motivo TEXT,
        referencia TEXT, usuario_id INTEGER, notas TEXT, _sync_status TEXT DEFAULT 'pending',
        _created_at_local TEXT`,
      indexes: { idx_inv_movimientos_sync: '_sync_status' },
    },
    {
      name: 'inv_ajustes',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_id INTEGER, almacen_id INTEGER,
        producto_id INTEGER, cantidad_anterior REAL, cantidad_nueva REAL, diferencia REAL,
        motivo TEXT, usuario_id INTEGER, _sync_status TEXT DEFAULT 'pending', _created_at_local TEXT`,
    },
    {
      name: 'inv_almacenes',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, codigo TEXT, nombre TEXT, direccion TEXT,
        responsable_id INTEGER, es_principal INTEGER DEFAULT 0, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced'`,
    },
    {
      name: 'inv_categorias',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, nombre TEXT, descripcion TEXT, padre_id INTEGER,
        activo INTEGER DEFAULT 1`,
    },
  ],
  crm: [
    {
      name: 'crm_empresas',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, codigo TEXT, nombre TEXT, razon_social TEXT,
        rut TEXT, industria TEXT, direccion TEXT, telefono TEXT, email TEXT, sitio_web TEXT,
        propietario_id INTEGER, etapa_id INTEGER, valor_estimado REAL, notas TEXT,
        activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced', _updated_at_local TEXT`,
      indexes: { idx_crm_empresas_propietario: 'propietario_id' },
    },
    {
      name: 'crm_contactos',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_crm_id INTEGER, empresa_id INTEGER,
        nombre TEXT, apellido TEXT, email TEXT, telefono TEXT, celular TEXT, cargo TEXT,
        departamento TEXT, es_decisor INTEGER DEFAULT 0, linkedin TEXT, notas TEXT,
        activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced', _created_at_local TEXT,
        _updated_at_local TEXT`,
    },
    {
      name: 'crm_deals',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_crm_id INTEGER, empresa_id INTEGER,
        etapa_id INTEGER, propietario_id INTEGER, nombre TEXT, valor REAL, moneda TEXT DEFAULT 'CLP',
        probabilidad INTEGER DEFAULT 50, fecha_cierre_esperada TEXT, fecha_cierre_real TEXT,
        estado TEXT DEFAULT 'abierto', motivo_perdida TEXT, notas TEXT,
        _sync_status TEXT DEFAULT 'synced', _created_at_local TEXT, _updated_at_local TEXT`,
      indexes: { idx_crm_deals_etapa: 'etapa_id', idx_crm_deals_propietario: 'propietario_id' },
    },
    {
      name: 'crm_actividades',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_crm_id INTEGER, contacto_id INTEGER,
        deal_id INTEGER, empresa_id INTEGER, usuario_id INTEGER, tipo TEXT, asunto TEXT,
        descripcion TEXT, fecha TEXT, duracion_minutos INTEGER, resultado TEXT,
        _sync_status TEXT DEFAULT 'pending', _created_at_local TEXT`,
      indexes: { idx_crm_actividades_sync: '_sync_status' },
    },
    {
      name: 'crm_tareas',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_crm_id INTEGER, contacto_id INTEGER,
        deal_id INTEGER, empresa_id INTEGER, asignado_a INTEGER, titulo TEXT, descripcion TEXT,
        fecha_vencimiento TEXT, prioridad TEXT DEFAULT 'media', completada INTEGER DEFAULT 0,
        completada_at TEXT, _sync_status TEXT DEFAULT 'synced', _created_at_local TEXT,
        _updated_at_local TEXT`,
      indexes: { idx_crm_tareas_asignado: 'asignado_a' },
    },
    {
      name: 'crm_etapas',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, nombre TEXT, orden INTEGER,
        probabilidad INTEGER DEFAULT 50, color TEXT, activo INTEGER DEFAULT 1`,
    },
  ],
  qpl: [
    {
      name: 'qpl_comercios',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, codigo TEXT, nombre TEXT, razon_social TEXT,
        rut TEXT, direccion TEXT, comuna TEXT, telefono TEXT, email TEXT, latitud REAL,
        longitud REAL, estado TEXT, segmento TEXT, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced', _updated_at_local TEXT`,
      indexes: { idx_qpl_comercios_codigo: 'codigo' },
    },
    {
      name: 'qpl_incidentes',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_id INTEGER, comercio_id INTEGER,
        usuario_id INTEGER, tecnico_id INTEGER, numero TEXT, tipo TEXT, descripcion TEXT,
        estado TEXT, prioridad TEXT, fecha_reporte TEXT, fecha_resolucion TEXT, resolucion TEXT,
        _sync_status TEXT DEFAULT 'synced', _created_at_local TEXT, _updated_at_local TEXT`,
      indexes: { idx_qpl_incidentes_comercio: 'comercio_id', idx_qpl_incidentes_sync: '_sync_status' },
    },
    {
      name: 'qpl_contactos',
      columns: `
        id INTEGER PRIMARY KEY, comercio_id INTEGER, nombre TEXT, cargo TEXT, telefono TEXT,
        email TEXT, es_principal INTEGER DEFAULT 0, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced'`,
    },
    {
      name: 'qpl_series',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, comercio_id INTEGER, numero_serie TEXT,
        modelo TEXT, marca TEXT, estado TEXT, fecha_instalacion TEXT,
        _sync_status TEXT DEFAULT 'synced'`,
    },
  ],
  rrhh: [
    {
      name: 'rrhh_empleados',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, user_id INTEGER, rut TEXT, nombres TEXT,
        apellidos TEXT, email TEXT, telefono TEXT, cargo TEXT, departamento TEXT, fecha_ingreso TEXT,
        activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced'`,
      indexes: { idx_rrhh_empleados_user: 'user_id' },
    },
    {
      name: 'rrhh_eventos',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, titulo TEXT, descripcion TEXT, fecha_inicio TEXT,
        fecha_fin TEXT, ubicacion TEXT, tipo TEXT, obligatorio INTEGER DEFAULT 0,
        _sync_status TEXT DEFAULT 'synced'`,
      indexes: { idx_rrhh_eventos_fecha: 'fecha_inicio' },
    },
    {
      name: 'rrhh_documentos',
      columns: `
        id INTEGER PRIMARY KEY, empleado_id INTEGER, tipo TEXT, nombre TEXT, descripcion TEXT,
        fecha_emision TEXT, fecha_vencimiento TEXT, archivo_local TEXT, archivo_servidor TEXT,
        _sync_status TEXT DEFAULT 'synced'`,
    },
  ],
  finanzas: [
    {
      name: 'fin_facturas',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, numero TEXT, tipo TEXT, cliente_id INTEGER,
        cliente_nombre TEXT, fecha_emision TEXT, fecha_vencimiento TEXT, subtotal REAL,
        impuesto REAL, total REAL, estado TEXT, _sync_status TEXT DEFAULT 'synced'`,
      indexes: { idx_fin_facturas_cliente: 'cliente_id' },
    },
    {
      name: 'fin_gastos',
      columns: `
        id INTEGER, _offline_id TEXT PRIMARY KEY, empresa_id INTEGER, usuario_id INTEGER,
        categoria_id INTEGER, proveedor_id INTEGER, fecha TEXT, descripcion TEXT, monto REAL,
        moneda TEXT DEFAULT 'CLP', estado TEXT DEFAULT 'pendiente', comprobante_local TEXT,
        comprobante_servidor TEXT, _sync_status TEXT DEFAULT 'pending', _created_at_local TEXT`,
      indexes: { idx_fin_gastos_usuario: 'usuario_id', idx_fin_gastos_sync: '_sync_status' },
    },
    {
      name: 'fin_productos',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, codigo TEXT, nombre TEXT, descripcion TEXT,
        precio REAL, unidad TEXT, impuesto_pct REAL DEFAULT 19, activo INTEGER DEFAULT 1,
        _sync_status TEXT DEFAULT 'synced'`,
    },
    {
      name: 'fin_proveedores',
      columns: `
        id INTEGER PRIMARY KEY, empresa_id INTEGER, rut TEXT, nombre TEXT, direccion TEXT,
        telefono TEXT, email TEXT, activo INTEGER DEFAULT 1, _sync_status TEXT DEFAULT 'synced'`,
    },
  ],
}
