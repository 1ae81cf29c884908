/** What the platform lets a business say of itself. */
export const verticals = [
  { value: 'AUTO', label: 'Automotriz' },
  { value: 'BEAUTY', label: 'Belleza y cuidado personal' },
  { value: 'EDU', label: 'Educación' },
  { value: 'FINANCE', label: 'Finanzas' },
  { value: 'HEALTH', label: 'Salud' },
  { value: 'PROF_SERVICES', label: 'Servicios profesionales' },
  { value: 'RETAIL', label: 'Comercio' },
  { value: 'RESTAURANT', label: 'Restaurante' },
  { value: 'TRAVEL', label: 'Viajes y transporte' },
  { value: 'OTHER', label: 'Otro' },
] as const
