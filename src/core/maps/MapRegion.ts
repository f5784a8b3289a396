/** One map that can be downloaded: a zone of the country, or a wilaya in it. Its id is also the name of its file. */
export interface MapRegion {
  readonly id: string
  readonly name: string
  readonly nameAr: string
  readonly description: string
  /** The box around it, in degrees. */
  readonly west: number
  readonly south: number
  readonly east: number
  readonly north: number
  readonly centerLat: number
  readonly centerLon: number
  /** The zoom that shows the whole region. */
  readonly zoom: number
  /** The zone in which a wilaya lies. */
  readonly parentId?: string
}

type Box = readonly [west: number, south: number, east: number, north: number]
type Center = readonly [latitude: number, longitude: number]
type Entry = readonly [id: string, name: string, nameAr: string, description: string, Box, Center, zoom: number]

const regionOf = ([id, name, nameAr, description, box, center, zoom]: Entry, parentId?: string): MapRegion => {
  const [west, south, east, north] = box
  const [centerLat, centerLon] = center
  return { id, name, nameAr, description, west, south, east, north, centerLat, centerLon, zoom, parentId }
}

export const zones: readonly MapRegion[] = (
  [
    [
      'algeria_north',
      'Algeria North (Coastal)',
      'الجزائر الشمالية',
      'Coastal zone: Oran, Algiers, Bejaia, Jijel, Annaba...',
      [-2.5, 33, 9.5, 37.5],
      [36, 3.5],
      8,
    ],
    [
      'algeria_center',
      'Algeria Center (Highlands)',
      'الجزائر الوسطى',
      "Highlands: Tlemcen, Tiaret, M'Sila, Batna, Biskra...",
      [-2.5, 29, 9.5, 34],
      [31.5, 3],
      7,
    ],
    [
      'algeria_south',
      'Algeria South (Sahara)',
      'الجزائر الجنوبية',
      'Sahara: Bechar, Ghardaia, Ouargla, Tamanrasset, Illizi...',
      [-9, 18, 12, 30],
      [24, 2.5],
      6,
    ],
  ] satisfies Entry[]
).map((entry) => regionOf(entry))

/** The whole country as one download: the three zones together. The catalogue of regions doesn't have it. */
export const wholeCountry = regionOf([
  'algeria_all',
  'All Algeria',
  'الجزائر (كل الولايات)',
  'All 58 wilayas — North, Central, and South combined',
  [-9, 18, 12, 37.5],
  [28, 2.5],
  5,
])

const wilayasByZone: Record<string, readonly Entry[]> = {
  algeria_north: [
    ['wilaya_jijel', 'Jijel', 'جيجل', 'Coastal wilaya in northeast Algeria', [5.3, 36.3, 6, 36.9], [36.6, 5.6], 10],
    ['wilaya_bejaia', 'Bejaia', 'بجاية', 'Coastal wilaya in the Kabylie region', [4.5, 36.3, 5.5, 36.9], [36.6, 5], 10],
    ['wilaya_tizi_ouzou', 'Tizi Ouzou', 'تيزي وزو', 'Kabylie coastal wilaya', [3.8, 36.4, 4.8, 37], [36.7, 4.2], 10],
    ['wilaya_boumerdes', 'Boumerdes', 'بومرداس', 'Coastal wilaya east of Algiers', [3.3, 36.5, 4, 37], [36.7, 3.6], 10],
    ['wilaya_alger', 'Algiers', 'الجزائر العاصمة', 'Capital wilaya of Algeria', [2.8, 36.6, 3.4, 37], [36.8, 3.1], 11],
    ['wilaya_tipaza', 'Tipaza', 'تيبازة', 'Coastal wilaya west of Algiers', [2, 36.4, 2.9, 36.8], [36.6, 2.4], 10],
    ['wilaya_blida', 'Blida', 'البليدة', 'Wilaya south of Algiers', [2.5, 36.3, 3.2, 36.7], [36.5, 2.8], 10],
    [
      'wilaya_oran',
      'Oran',
      'وهران',
      'Major coastal city in northwest Algeria',
      [-0.8, 35.5, 0.1, 36],
      [35.7, -0.4],
      10,
    ],
    [
      'wilaya_annaba',
      'Annaba',
      'عنابة',
      'Coastal wilaya in northeast Algeria',
      [7.5, 36.7, 8.2, 37.1],
      [36.9, 7.8],
      10,
    ],
    ['wilaya_skikda', 'Skikda', 'سكيكدة', 'Coastal wilaya east of Jijel', [6.5, 36.7, 7.5, 37.2], [36.9, 7], 10],
    ['wilaya_tlemcen', 'Tlemcen', 'تلمسان', 'Northwestern coastal wilaya', [-1.8, 34.6, -0.5, 35.3], [34.9, -1.2], 10],
    [
      'wilaya_mostaganem',
      'Mostaganem',
      'مستغانم',
      'Coastal wilaya between Oran and Chlef',
      [0, 35.7, 0.8, 36.2],
      [35.9, 0.4],
      10,
    ],
    [
      'wilaya_el_tarf',
      'El Tarf',
      'الطارف',
      'Northeastern coastal wilaya near Tunisian border',
      [8, 36.6, 8.8, 37.1],
      [36.8, 8.4],
      10,
    ],
    ['wilaya_guelma', 'Guelma', 'قالمة', 'Northeastern wilaya inland', [7, 36.2, 7.8, 36.7], [36.4, 7.4], 10],
    [
      'wilaya_ain_temouchent',
      'Ain Temouchent',
      'عين تموشنت',
      'Northwestern coastal wilaya',
      [-1.5, 35.1, -0.5, 35.6],
      [35.3, -1],
      10,
    ],
    [
      'wilaya_sidi_bel_abbes',
      'Sidi Bel Abbes',
      'سيدي بلعباس',
      'Northwestern wilaya',
      [-1, 34.8, 0.2, 35.5],
      [35.1, -0.4],
      10,
    ],
    ['wilaya_mascara', 'Mascara', 'معسكر', 'Northwestern wilaya inland', [0, 35, 1, 35.7], [35.3, 0.5], 10],
    [
      'wilaya_chlef',
      'Chlef',
      'الشلف',
      'Northern wilaya between coast and highlands',
      [1, 36, 2.2, 36.7],
      [36.3, 1.5],
      10,
    ],
    [
      'wilaya_mohammadia',
      'Mohammadia',
      'محمدية',
      'Coastal wilaya near Mostaganem',
      [0.2, 35.5, 0.8, 35.9],
      [35.7, 0.5],
      10,
    ],
  ],
  algeria_center: [
    [
      'wilaya_setif',
      'Setif',
      'سطيف',
      'Highlands wilaya, major agricultural center',
      [4.8, 35.8, 5.8, 36.4],
      [36.1, 5.3],
      10,
    ],
    [
      'wilaya_constantine',
      'Constantine',
      'قسنطينة',
      'Major highlands city in northeast Algeria',
      [6.3, 36.1, 7.1, 36.6],
      [36.3, 6.7],
      10,
    ],
    [
      'wilaya_batna',
      'Batna',
      'باتنة',
      'Highlands wilaya at the foot of the Aures',
      [5.5, 35.2, 6.8, 35.9],
      [35.5, 6.2],
      10,
    ],
    ['wilaya_mila', 'Mila', 'ميلة', 'Highlands wilaya near Constantine', [6.1, 36.2, 6.9, 36.6], [36.4, 6.5], 10],
    [
      'wilaya_bordj_bou_arreridj',
      'Bordj Bou Arreridj',
      'برج بوعريريج',
      'Highlands wilaya south of Setif',
      [4.4, 35.5, 5.2, 36.2],
      [35.8, 4.8],
      10,
    ],
    [
      'wilaya_khenchela',
      'Khenchela',
      'خنشلة',
      'Highlands wilaya in the Aures region',
      [6.8, 35, 7.6, 35.7],
      [35.3, 7.2],
      10,
    ],
    [
      'wilaya_oum_el_bouaghi',
      'Oum El Bouaghi',
      'أم البواقي',
      'Highlands wilaya between Constantine and Batna',
      [6.5, 35.5, 7.5, 36.2],
      [35.8, 7],
      10,
    ],
    ['wilaya_djelfa', 'Djelfa', 'الجلفة', 'Highlands wilaya in central Algeria', [2.5, 34, 4, 35.3], [34.6, 3.3], 10],
    ['wilaya_msila', "M'Sila", 'المسيلة', 'Highlands wilaya south of Setif', [3.8, 34.8, 5.2, 35.8], [35.3, 4.5], 10],
    [
      'wilaya_tiaret',
      'Tiaret',
      'تيارت',
      'Highlands wilaya in western Algeria',
      [0.8, 34.8, 2.2, 35.6],
      [35.2, 1.5],
      10,
    ],
    [
      'wilaya_tissemsilt',
      'Tissemsilt',
      'تيسمسيلت',
      'Highlands wilaya near Ouarsenis mountains',
      [1.5, 35.4, 2.5, 36.2],
      [35.8, 2],
      10,
    ],
    [
      'wilaya_relizane',
      'Relizane',
      'غليزان',
      'Highlands wilaya between Oran and Chlef',
      [0.5, 35.4, 1.5, 36],
      [35.7, 1],
      10,
    ],
    [
      'wilaya_ain_defla',
      'Ain Defla',
      'عين الدفلى',
      'Highlands wilaya south of Chlef',
      [1.5, 35.8, 2.8, 36.5],
      [36.1, 2.1],
      10,
    ],
    [
      'wilaya_bouira',
      'Bouira',
      'البويرة',
      'Highlands wilaya south of Tizi Ouzou',
      [3.3, 35.8, 4.2, 36.5],
      [36.1, 3.7],
      10,
    ],
    [
      'wilaya_mohammadia_highlands',
      'Medea',
      'المدية',
      'Highlands wilaya south of Blida',
      [2.5, 35.8, 3.5, 36.5],
      [36.1, 3],
      10,
    ],
    [
      'wilaya_souk_ahras',
      'Souk Ahras',
      'سوق أهراس',
      'Highlands wilaya near Tunisian border',
      [7.5, 36, 8.5, 36.7],
      [36.3, 8],
      10,
    ],
  ],
  algeria_south: [
    [
      'wilaya_ghardaia',
      'Ghardaia',
      'غرداية',
      'Saharan wilaya in the Mzab valley',
      [2.5, 31.8, 4, 32.9],
      [32.3, 3.6],
      10,
    ],
    [
      'wilaya_laghouat',
      'Laghouat',
      'الأغواط',
      'Saharan wilaya at the edge of the desert',
      [2.3, 33, 3.5, 34.2],
      [33.6, 2.9],
      10,
    ],
    ['wilaya_biskra', 'Biskra', 'بسكرة', 'Saharan gateway wilaya', [4.5, 34, 6, 35.2], [34.6, 5.2], 10],
    ['wilaya_ouargla', 'Ouargla', 'ورقلة', 'Saharan wilaya, major oil region', [4.5, 30.5, 6, 32], [31.2, 5.3], 10],
    ['wilaya_el_oued', 'El Oued', 'الوادي', 'Saharan wilaya in the southeast', [6, 32.5, 8.5, 34], [33.3, 7], 10],
    ['wilaya_bechar', 'Bechar', 'بشار', 'Saharan wilaya in southwestern Algeria', [-3, 30.5, -1, 32.5], [31.5, -2], 10],
    ['wilaya_adrar', 'Adrar', 'أدرار', 'Saharan wilaya in the far south-west', [-2.5, 25, 1.5, 28.5], [26.8, -0.5], 9],
    ['wilaya_tamanrasset', 'Tamanrasset', 'تمنراست', 'Saharan wilaya in the far south', [4, 19, 9, 24], [22.8, 6], 8],
    ['wilaya_illizi', 'Illizi', 'إيليزي', 'Saharan wilaya in the far southeast', [7.5, 24, 12, 28], [26, 9.5], 9],
    ['wilaya_tindouf', 'Tindouf', 'تندوف', 'Saharan wilaya in the far west', [-9, 26, -5, 29], [27.5, -7], 9],
    ['wilaya_naama', 'Naama', 'النعامة', 'Saharan wilaya in western Algeria', [-1.5, 32, 0, 33.5], [32.8, -0.7], 10],
    ['wilaya_el_bayadh', 'El Bayadh', 'البيض', 'Saharan wilaya in western Algeria', [-1, 32, 1.5, 34], [33, 0.5], 10],
  ],
}

const wilayas = Object.entries(wilayasByZone).flatMap(([zone, entries]) =>
  entries.map((entry) => regionOf(entry, zone)),
)

/** The zones, then the wilayas, in the order in which they are offered and opened. */
export const regionCatalogue: readonly MapRegion[] = [...zones, ...wilayas]

const byId = new Map(regionCatalogue.map((region) => [region.id, region]))

export const MapRegion = {
  byId: (id: string): MapRegion | undefined => byId.get(id),
  wilayasOf: (zoneId: string): readonly MapRegion[] => wilayas.filter((wilaya) => wilaya.parentId === zoneId),
}
