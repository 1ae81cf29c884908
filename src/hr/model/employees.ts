type Text = string | null
type Amount = number | null

/** What human resources know of somebody who works here, beside the user's own record. */
export type EmployeeFileRecord = {
  id: number
  user_id: number
  numero_ficha?: Text
  apellido_materno?: Text
  sexo?: Text
  estado_civil?: Text
  nacionalidad?: Text
  /** No screen edits it yet; the portal wishes a happy birthday by it. */
  fecha_nacimiento?: Text
  id_pais?: Amount
  id_region?: Amount
  id_ciudad?: Amount
  region?: Text
  comuna?: Text
  titulo_profesional?: Text
  contacto_emergencia_nombre?: Text
  contacto_emergencia_telefono?: Text
  contacto_emergencia_parentesco?: Text

  fecha_ingreso?: Text
  fecha_inicio_contrato?: Text
  fecha_renovacion?: Text
  fecha_termino?: Text
  causal_termino?: Text
  tipo_contrato?: Text
  modalidad_contrato?: Text
  modalidad_trabajo?: Text
  jornada_laboral?: Text
  id_horario_trabajo?: Amount
  horas_semanales?: Amount
  supervisor_id?: Amount
  centro_costo_id?: Amount
  centro_costo?: Text
  sucursal?: Text
  anexo_telefono?: Text

  sueldo_base?: Amount
  tipo_sueldo?: Text
  gratificacion?: Text
  forma_pago?: Text
  id_banco?: Amount
  id_tipo_cuenta_banco?: Amount
  banco_numero_cuenta?: Text
  moneda_pago?: Text

  sistema_salud?: Text
  fonasa_tramo?: Text
  id_afp?: Amount
  id_isapre?: Amount
  isapre_plan?: Text
  isapre_cotizacion_uf?: Amount
  id_mutual?: Amount
  tiene_apv?: boolean
  apv_monto?: Amount
  apv_regimen?: Text
  seguro_cesantia?: boolean
  cargas_simples?: Amount
  cargas_maternales?: Amount
  cargas_invalidas?: Amount

  dias_vacaciones_base?: Amount
  dias_vacaciones_progresivos?: Amount
  dias_vacaciones_pendientes?: Amount
  fecha_ultima_vacacion?: Text

  talla_camisa?: Text
  talla_pantalon?: Text
  talla_zapato?: Text
  licencia_conducir_clase?: Text
  licencia_conducir_vencimiento?: Text
  /** Paths of private files. */
  licencia_conducir_foto_frente?: Text
  licencia_conducir_foto_reverso?: Text
  codigo_tarjeta_acceso?: Text
  observaciones?: Text
  estudios?: EmployeeStudy[]
}

export type EmployeeStudy = {
  nivel?: Text
  institucion?: Text
  titulo_obtenido?: Text
  id_titulo_academico?: Amount
  especialidad?: Text
  anio_inicio?: Amount
  anio_termino?: Amount
  estado?: Text
  observaciones?: Text
}

/** A contract, a certificate: kept with the file, and read by human resources alone. */
export type EmployeeDocument = {
  id: number
  user_id: number
  id_tipo_documento?: Amount
  /** Path of a private file. */
  archivo: string
  nombre_archivo: string
  fecha_documento?: Text
  fecha_vencimiento?: Text
  observaciones?: Text
}
