/*
 * Seeds otTemplates with demo work order templates and grants a role the right to design them.
 * Each entry of ORDERS names its blocks in short form, and demo() expands them over the shared
 * block, paper and branding defaults. Templates are numbered by their place in ORDERS, so
 * reordering the list changes their ids.
 */
import { brandingPorDefecto, crearBloque, papelPorDefecto } from '@/fieldservice/workOrders/bloqueDefaults'
import type { BlockType, OtBlock } from '@/fieldservice/workOrders/template'
import { grant } from '../../core/demo'
import { otTemplates } from './templates'

/**
 * A block's type, with only those settings that differ from what crearBloque gives for that type.
 */
type Part = [tipo: BlockType, settings?: Partial<OtBlock>]

/**
 * Text in double braces stays as written here; it names fields that orderData supplies when a
 * ticket is printed, such as visita.hora_fin.
 */
const ORDERS: { servicio_id: number; nombre: string; colour: string; parts: Part[] }[] = [
  {
    servicio_id: 1,
    nombre: 'Orden de soporte',
    colour: '#1a56db',
    parts: [
      ['header'],
      ['info_grid', { ancho: 'dos_tercios' }],
      ['tecnico', { ancho: 'tercio', mostrar_foto: false }],
      ['tabla_equipos'],
      ['campos_dinamicos'],
      [
        'texto_libre',
        {
          titulo: 'Trabajo realizado',
          contenido:
            'Visita del {{visita.fecha}}, terminada a las {{visita.hora_fin}}.\n{{visita.observaciones}}',
        },
      ],
      ['evidencias'],
      ['firmas'],
    ],
  },
  {
    servicio_id: 2,
    nombre: 'Informe de red',
    colour: '#0f766e',
    parts: [
      ['header', { titulo: 'Informe de Red' }],
      ['info_grid', { columnas: 3 }],
      ['campos_dinamicos'],
      ['firmas'],
    ],
  },
  {
    servicio_id: 3,
    nombre: 'Acta de instalación',
    colour: '#7c3aed',
    parts: [
      ['header', { titulo: 'Acta de Instalación' }],
      ['info_grid', { ancho: 'mitad', columnas: 1 }],
      ['tecnico', { ancho: 'mitad' }],
      ['tabla_equipos', { titulo: 'Equipos instalados' }],
      ['separador'],
      ['firmas'],
    ],
  },
]

/** Each service prints a work order of its own. */
export default function demo() {
  // The index counts from 0 and ids from 1, so the second order becomes template 2 and its third
  // block bloque_2_3.
  for (const [index, { servicio_id, nombre, colour, parts }] of ORDERS.entries()) {
    // In each block the id is spread last, so it wins over an id from the defaults and stays the
    // same on every run.
    otTemplates.create({
      id: index + 1,
      servicio_id,
      nombre,
      activo: true,
      es_default: true,
      configuracion: {
        bloques: parts.map(([tipo, settings], place) => ({
          ...crearBloque(tipo),
          ...settings,
          id: `bloque_${index + 1}_${place + 1}`,
        })),
        papel: papelPorDefecto,
        branding: { ...brandingPorDefecto, color_primario: colour, nombre_empresa: 'Servicios Andes SpA' },
      },
    })
  }
  grant('Coordinador', ['crear plantillas ot field service'])
}
