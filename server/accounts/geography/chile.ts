/**
 * Holds the 16 regions of Chile as compact text, with their communes by province and some cities
 * with positions. The demo unpacks it: each region becomes one record, and both lists are split at
 * a comma followed by a space, so no name may contain that pair. Order carries meaning throughout.
 * A region's rank in the array decides where it stands in lists, the place of a commune gives its
 * code unless a number is written out, and the place of a city gives its id: Putre, second in
 * region 15, becomes 1502. Inserting an entry midway therefore renumbers those that follow.
 */
type ChileanRegion = {
  /** Its official number. */
  id: number
  /**
   * Two letters in every entry, such as AP, copied unchanged into the region's record, where the
   * list of regions can be searched by it. It is unlike the codigo of a commune, which the demo
   * computes from the province key: five digits, with a leading zero where needed, so 15101 for
   * Arica and 01107 for Alto Hospicio. Communes and cities point at the numeric id of their
   * region, not at this text. A new value here leaves those links whole, while a new id would
   * change them and would have to agree with the leading digits of the province keys.
   */
  codigo: string
  /**
   * The id as a Roman numeral, 15 as XV and 9 as IX, except for region 13, which has RM, so code
   * that parses this as a number must allow for that. Neither this nor the id gives the order of
   * display: from the top the ids run 15, 1, 2, 3, 4, 5, 13, 6, 7, 16, 8, 9, 14, 10, 11, 12.
   * Sorting by id would move Arica y Parinacota from first to next to last. The geography test
   * reads this field to check the order, with RM between V and VI and XVI between VII and VIII.
   */
  numero_romano: string
  /**
   * The name without the word Región, which the demo stores beside it as tipo_nombre. It may
   * repeat a name from the other lists: Antofagasta is a region, a commune and a city, and Los
   * Lagos is both region 10 and a commune of region 14. That causes no clash, because each kind
   * has its own collection and is linked by id. Among the regions themselves no two share a name,
   * which is also what uniqueWithin demands of regions entered by form. The demo creates its
   * records directly instead of through those form rules, so keep the names distinct when editing
   * here.
   */
  nombre: string
  /**
   * The communes of each province, in the order of their official codes: the province's digits and a running
   * number, which is written out where the official list skips one.
   */
  provinces: Record<string, string>
  /** `Arica -18.478 -70.313` */
  cities: string
}

/** From north to south. */
export const CHILE: ChileanRegion[] = [
  {
    id: 15,
    codigo: 'AP',
    numero_romano: 'XV',
    nombre: 'Arica y Parinacota',
    provinces: { 151: 'Arica, Camarones', 152: 'Putre, General Lagos' },
    cities: 'Arica -18.478 -70.313, Putre -18.197 -69.560',
  },
  {
    id: 1,
    codigo: 'TA',
    numero_romano: 'I',
    nombre: 'Tarapacá',
    provinces: { 11: 'Iquique, 7 Alto Hospicio', 14: 'Pozo Almonte, Camiña, Colchane, Huara, Pica' },
    cities:
      'Iquique -20.213 -70.152, Alto Hospicio -20.268 -70.102, Pozo Almonte -20.260 -69.786, Pica -20.489 -69.329',
  },
  {
    id: 2,
    codigo: 'AN',
    numero_romano: 'II',
    nombre: 'Antofagasta',
    provinces: {
      21: 'Antofagasta, Mejillones, Sierra Gorda, Taltal',
      22: 'Calama, Ollagüe, San Pedro de Atacama',
      23: 'Tocopilla, María Elena',
    },
    cities:
      'Antofagasta -23.651 -70.398, Calama -22.454 -68.929, Tocopilla -22.092 -70.198, Mejillones -23.100 -70.450, Taltal -25.407 -70.485, San Pedro de Atacama -22.909 -68.200',
  },
  {
    id: 3,
    codigo: 'AT',
    numero_romano: 'III',
    nombre: 'Atacama',
    provinces: {
      31: 'Copiapó, Caldera, Tierra Amarilla',
      32: 'Chañaral, Diego de Almagro',
      33: 'Vallenar, Alto del Carmen, Freirina, Huasco',
    },
    cities:
      'Copiapó -27.367 -70.332, Vallenar -28.575 -70.758, Caldera -27.067 -70.817, Chañaral -26.348 -70.622, Huasco -28.467 -71.219, Diego de Almagro -26.392 -70.046',
  },
  {
    id: 4,
    codigo: 'CO',
    numero_romano: 'IV',
    nombre: 'Coquimbo',
    provinces: {
      41: 'La Serena, Coquimbo, Andacollo, La Higuera, Paihuano, Vicuña',
      42: 'Illapel, Canela, Los Vilos, Salamanca',
      43: 'Ovalle, Combarbalá, Monte Patria, Punitaqui, Río Hurtado',
    },
    cities:
      'La Serena -29.905 -71.249, Coquimbo -29.953 -71.344, Ovalle -30.601 -71.199, Illapel -31.631 -71.165, Vicuña -30.032 -70.708, Los Vilos -31.914 -71.511, Salamanca -31.779 -70.964',
  },
  {
    id: 5,
    codigo: 'VS',
    numero_romano: 'V',
    nombre: 'Valparaíso',
    provinces: {
      51: 'Valparaíso, Casablanca, Concón, Juan Fernández, Puchuncaví, 7 Quintero, 9 Viña del Mar',
      52: 'Isla de Pascua',
      53: 'Los Andes, Calle Larga, Rinconada, San Esteban',
      54: 'La Ligua, Cabildo, Papudo, Petorca, Zapallar',
      55: 'Quillota, La Calera, Hijuelas, La Cruz, 6 Nogales',
      56: 'San Antonio, Algarrobo, Cartagena, El Quisco, El Tabo, Santo Domingo',
      57: 'San Felipe, Catemu, Llaillay, Panquehue, Putaendo, Santa María',
      58: 'Quilpué, Limache, Olmué, Villa Alemana',
    },
    cities:
      'Valparaíso -33.047 -71.613, Viña del Mar -33.025 -71.552, Quilpué -33.047 -71.442, Villa Alemana -33.042 -71.373, San Antonio -33.593 -71.622, Quillota -32.883 -71.250, San Felipe -32.751 -70.725, Los Andes -32.834 -70.598, La Calera -32.787 -71.204, Concón -32.929 -71.519, Limache -33.017 -71.267, La Ligua -32.452 -71.231, Casablanca -33.317 -71.417, Quintero -32.782 -71.528, Hanga Roa -27.150 -109.433',
  },
  {
    id: 13,
    codigo: 'RM',
    numero_romano: 'RM',
    nombre: 'Metropolitana de Santiago',
    provinces: {
      131: 'Santiago, Cerrillos, Cerro Navia, Conchalí, El Bosque, Estación Central, Huechuraba, Independencia, La Cisterna, La Florida, La Granja, La Pintana, La Reina, Las Condes, Lo Barnechea, Lo Espejo, Lo Prado, Macul, Maipú, Ñuñoa, Pedro Aguirre Cerda, Peñalolén, Providencia, Pudahuel, Quilicura, Quinta Normal, Recoleta, Renca, San Joaquín, San Miguel, San Ramón, Vitacura',
      132: 'Puente Alto, Pirque, San José de Maipo',
      133: 'Colina, Lampa, Tiltil',
      134: 'San Bernardo, Buin, Calera de Tango, Paine',
      135: 'Melipilla, Alhué, Curacaví, María Pinto, San Pedro',
      136: 'Talagante, El Monte, Isla de Maipo, Padre Hurtado, Peñaflor',
    },
    cities:
      'Santiago -33.449 -70.669, Puente Alto -33.612 -70.576, San Bernardo -33.592 -70.700, Melipilla -33.689 -71.214, Colina -33.202 -70.674, Buin -33.733 -70.743, Talagante -33.664 -70.927, Peñaflor -33.606 -70.876, Paine -33.808 -70.741, Lampa -33.286 -70.876, Curacaví -33.400 -71.133',
  },
  {
    id: 6,
    codigo: 'LI',
    numero_romano: 'VI',
    nombre: "Libertador General Bernardo O'Higgins",
    provinces: {
      61: 'Rancagua, Codegua, Coinco, Coltauco, Doñihue, Graneros, Las Cabras, Machalí, Malloa, Mostazal, Olivar, Peumo, Pichidegua, Quinta de Tilcoco, Rengo, Requínoa, San Vicente',
      62: 'Pichilemu, La Estrella, Litueche, Marchihue, Navidad, Paredones',
      63: 'San Fernando, Chépica, Chimbarongo, Lolol, Nancagua, Palmilla, Peralillo, Placilla, Pumanque, Santa Cruz',
    },
    cities:
      'Rancagua -34.171 -70.744, San Fernando -34.584 -70.989, Rengo -34.406 -70.858, Santa Cruz -34.639 -71.366, Machalí -34.181 -70.649, Pichilemu -34.387 -72.003, San Vicente de Tagua Tagua -34.439 -71.078, Graneros -34.065 -70.727, Chimbarongo -34.713 -71.043',
  },
  {
    id: 7,
    codigo: 'ML',
    numero_romano: 'VII',
    nombre: 'Maule',
    provinces: {
      71: 'Talca, Constitución, Curepto, Empedrado, Maule, Pelarco, Pencahue, Río Claro, San Clemente, San Rafael',
      72: 'Cauquenes, Chanco, Pelluhue',
      73: 'Curicó, Hualañé, Licantén, Molina, Rauco, Romeral, Sagrada Familia, Teno, Vichuquén',
      74: 'Linares, Colbún, Longaví, Parral, Retiro, San Javier, Villa Alegre, Yerbas Buenas',
    },
    cities:
      'Talca -35.426 -71.655, Curicó -34.983 -71.239, Linares -35.847 -71.593, Constitución -35.333 -72.417, Cauquenes -35.967 -72.323, Parral -36.143 -71.826, Molina -35.117 -71.283, San Javier -35.595 -71.745',
  },
  {
    id: 16,
    codigo: 'NB',
    numero_romano: 'XVI',
    nombre: 'Ñuble',
    provinces: {
      161: 'Chillán, Bulnes, Chillán Viejo, El Carmen, Pemuco, Pinto, Quillón, San Ignacio, Yungay',
      162: 'Quirihue, Cobquecura, Coelemu, Ninhue, Portezuelo, Ránquil, Treguaco',
      163: 'San Carlos, Coihueco, Ñiquén, San Fabián, San Nicolás',
    },
    cities:
      'Chillán -36.607 -72.103, San Carlos -36.425 -71.958, Bulnes -36.742 -72.299, Quirihue -36.283 -72.541, Yungay -37.119 -72.019',
  },
  {
    id: 8,
    codigo: 'BI',
    numero_romano: 'VIII',
    nombre: 'Biobío',
    provinces: {
      81: 'Concepción, Coronel, Chiguayante, Florida, Hualqui, Lota, Penco, San Pedro de la Paz, Santa Juana, Talcahuano, Tomé, Hualpén',
      82: 'Lebu, Arauco, Cañete, Contulmo, Curanilahue, Los Álamos, Tirúa',
      83: 'Los Ángeles, Antuco, Cabrero, Laja, Mulchén, Nacimiento, Negrete, Quilaco, Quilleco, San Rosendo, Santa Bárbara, Tucapel, Yumbel, Alto Biobío',
    },
    cities:
      'Concepción -36.827 -73.050, Talcahuano -36.717 -73.117, Los Ángeles -37.470 -72.354, Coronel -37.030 -73.140, Chiguayante -36.926 -73.029, San Pedro de la Paz -36.841 -73.103, Hualpén -36.783 -73.090, Lota -37.090 -73.158, Tomé -36.618 -72.956, Lebu -37.608 -73.654, Cañete -37.801 -73.396',
  },
  {
    id: 9,
    codigo: 'AR',
    numero_romano: 'IX',
    nombre: 'La Araucanía',
    provinces: {
      91: 'Temuco, Carahue, Cunco, Curarrehue, Freire, Galvarino, Gorbea, Lautaro, Loncoche, Melipeuco, Nueva Imperial, Padre Las Casas, Perquenco, Pitrufquén, Pucón, Saavedra, Teodoro Schmidt, Toltén, Vilcún, Villarrica, Cholchol',
      92: 'Angol, Collipulli, Curacautín, Ercilla, Lonquimay, Los Sauces, Lumaco, Purén, Renaico, Traiguén, Victoria',
    },
    cities:
      'Temuco -38.736 -72.590, Padre Las Casas -38.767 -72.600, Villarrica -39.286 -72.228, Angol -37.795 -72.716, Pucón -39.282 -71.954, Victoria -38.233 -72.333, Lautaro -38.529 -72.435, Nueva Imperial -38.745 -72.950, Collipulli -37.955 -72.434',
  },
  {
    id: 14,
    codigo: 'LR',
    numero_romano: 'XIV',
    nombre: 'Los Ríos',
    provinces: {
      141: 'Valdivia, Corral, Lanco, Los Lagos, Máfil, Mariquina, Paillaco, Panguipulli',
      142: 'La Unión, Futrono, Lago Ranco, Río Bueno',
    },
    cities:
      'Valdivia -39.814 -73.246, La Unión -40.293 -73.082, Río Bueno -40.334 -72.956, Panguipulli -39.643 -72.333, Paillaco -40.071 -72.871',
  },
  {
    id: 10,
    codigo: 'LL',
    numero_romano: 'X',
    nombre: 'Los Lagos',
    provinces: {
      101: 'Puerto Montt, Calbuco, Cochamó, Fresia, Frutillar, Los Muermos, Llanquihue, Maullín, Puerto Varas',
      102: 'Castro, Ancud, Chonchi, Curaco de Vélez, Dalcahue, Puqueldón, Queilén, Quellón, Quemchi, Quinchao',
      103: 'Osorno, Puerto Octay, Purranque, Puyehue, Río Negro, San Juan de la Costa, San Pablo',
      104: 'Chaitén, Futaleufú, Hualaihué, Palena',
    },
    cities:
      'Puerto Montt -41.469 -72.942, Osorno -40.574 -73.134, Puerto Varas -41.320 -72.985, Castro -42.480 -73.762, Ancud -41.870 -73.820, Quellón -43.118 -73.617, Calbuco -41.771 -73.129, Frutillar -41.126 -73.042, Chaitén -42.916 -72.709',
  },
  {
    id: 11,
    codigo: 'AI',
    numero_romano: 'XI',
    nombre: 'Aysén del General Carlos Ibáñez del Campo',
    provinces: {
      111: 'Coyhaique, Lago Verde',
      112: 'Aysén, Cisnes, Guaitecas',
      113: "Cochrane, O'Higgins, Tortel",
      114: 'Chile Chico, Río Ibáñez',
    },
    cities:
      'Coyhaique -45.571 -72.069, Puerto Aysén -45.403 -72.692, Chile Chico -46.540 -71.722, Cochrane -47.255 -72.573',
  },
  {
    id: 12,
    codigo: 'MA',
    numero_romano: 'XII',
    nombre: 'Magallanes y de la Antártica Chilena',
    provinces: {
      121: 'Punta Arenas, Laguna Blanca, Río Verde, San Gregorio',
      122: 'Cabo de Hornos, Antártica',
      123: 'Porvenir, Primavera, Timaukel',
      124: 'Natales, Torres del Paine',
    },
    cities:
      'Punta Arenas -53.164 -70.917, Puerto Natales -51.724 -72.488, Porvenir -53.295 -70.369, Puerto Williams -54.935 -67.617',
  },
]
