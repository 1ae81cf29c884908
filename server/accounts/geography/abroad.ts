/**
 * Holds eight countries besides Chile as plain data, each with its divisions and their main cities
 * packed into strings. The part before the colon is the division and the commas after it separate
 * cities, so 'Lima: Lima, Callao' is one division with two cities, and no name may contain either
 * sign. Names repeat: Santa Cruz is a division of both Argentina and Bolivia, so a division is
 * only clear together with its country.
 */
type Neighbour = {
  /**
   * Written out and not counted from the list, so a country can be moved without changing the id
   * that other records keep. They start at 2, as 1 is Chile.
   */
  id: number
  nombre_pais: string
  /**
   * Not always two letters: the United States have 'USA'.
   */
  abreviatura: string
  /**
   * Kept as text with its plus sign. The length varies from '+1' to '+591', so it can't be cut off
   * a number at a fixed width.
   */
  codigo_telefonico: string
  /**
   * One word for all divisions of a country, so the Ciudad Autónoma de Buenos Aires also goes
   * under 'Provincia'.
   */
  tipo_nombre: string
  /** Each division with its main cities: `Mendoza: Mendoza, San Rafael`. */
  regions: string[]
}

/** The countries where customers and suppliers of Chilean companies are found. */
export const ABROAD: Neighbour[] = [
  {
    id: 2,
    nombre_pais: 'Argentina',
    abreviatura: 'AR',
    codigo_telefonico: '+54',
    tipo_nombre: 'Provincia',
    regions: [
      'Ciudad Autónoma de Buenos Aires: Buenos Aires',
      'Buenos Aires: La Plata, Mar del Plata, Bahía Blanca',
      'Córdoba: Córdoba, Río Cuarto',
      'Mendoza: Mendoza, San Rafael',
      'Neuquén: Neuquén, San Martín de los Andes',
      'Río Negro: Viedma, San Carlos de Bariloche',
      'Salta: Salta',
      'San Juan: San Juan',
      'Santa Cruz: Río Gallegos',
      'Santa Fe: Santa Fe, Rosario',
    ],
  },
  {
    id: 3,
    nombre_pais: 'Perú',
    abreviatura: 'PE',
    codigo_telefonico: '+51',
    tipo_nombre: 'Departamento',
    regions: [
      'Arequipa: Arequipa',
      'Cusco: Cusco',
      'La Libertad: Trujillo',
      'Lima: Lima, Callao',
      'Piura: Piura',
      'Tacna: Tacna',
    ],
  },
  {
    id: 4,
    nombre_pais: 'Bolivia',
    abreviatura: 'BO',
    codigo_telefonico: '+591',
    tipo_nombre: 'Departamento',
    regions: [
      'Cochabamba: Cochabamba',
      'La Paz: La Paz, El Alto',
      'Oruro: Oruro',
      'Santa Cruz: Santa Cruz de la Sierra',
    ],
  },
  {
    id: 5,
    nombre_pais: 'Colombia',
    abreviatura: 'CO',
    codigo_telefonico: '+57',
    tipo_nombre: 'Departamento',
    regions: [
      'Antioquia: Medellín',
      'Atlántico: Barranquilla',
      'Bogotá D. C.: Bogotá',
      'Valle del Cauca: Cali',
    ],
  },
  {
    id: 6,
    nombre_pais: 'Ecuador',
    abreviatura: 'EC',
    codigo_telefonico: '+593',
    tipo_nombre: 'Provincia',
    regions: ['Azuay: Cuenca', 'Guayas: Guayaquil', 'Pichincha: Quito'],
  },
  {
    id: 7,
    nombre_pais: 'México',
    abreviatura: 'MX',
    codigo_telefonico: '+52',
    tipo_nombre: 'Estado',
    regions: ['Ciudad de México: Ciudad de México', 'Jalisco: Guadalajara', 'Nuevo León: Monterrey'],
  },
  {
    id: 8,
    nombre_pais: 'España',
    abreviatura: 'ES',
    codigo_telefonico: '+34',
    tipo_nombre: 'Comunidad',
    regions: ['Cataluña: Barcelona', 'Comunidad de Madrid: Madrid', 'Andalucía: Sevilla, Málaga'],
  },
  {
    id: 9,
    nombre_pais: 'Estados Unidos',
    abreviatura: 'USA',
    codigo_telefonico: '+1',
    tipo_nombre: 'Estado',
    regions: ['California: Los Ángeles, San Francisco', 'Florida: Miami'],
  },
]
