/** Columns that every ticket has: no field of a type can take their names. */
export const BASE_FIELDS = [
  { nombre: 'titulo', label: 'Título', grupo: 'Solicitud' },
  { nombre: 'descripcion', label: 'Descripción', grupo: 'Solicitud' },
  { nombre: 'prioridad', label: 'Prioridad', grupo: 'Solicitud' },
  { nombre: 'observaciones', label: 'Observaciones', grupo: 'Solicitud' },
  { nombre: 'tipo_equipo_id', label: 'Tipo de equipo', grupo: 'Equipo' },
  { nombre: 'equipo_marca_modelo', label: 'Marca y modelo', grupo: 'Equipo' },
  { nombre: 'equipo_serie', label: 'Serie', grupo: 'Equipo' },
  { nombre: 'cliente_id', label: 'Cliente', grupo: 'Lugar' },
  { nombre: 'punto_servicio_id', label: 'Punto de servicio', grupo: 'Lugar' },
  { nombre: 'ubicacion_descripcion', label: 'Ubicación', grupo: 'Lugar' },
  { nombre: 'tecnico_id', label: 'Técnico', grupo: 'Visita' },
  { nombre: 'fecha_agendada', label: 'Fecha agendada', grupo: 'Visita' },
  { nombre: 'estado', label: 'Estado', grupo: 'Visita' },
]
