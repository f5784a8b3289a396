import { foldText } from '../tools/foldText.ts'

/**
 * French names, for people who type them in a search: of all wilayas, and of the houses that owners name in titles. In
 * Arabic, people call Algiers "the capital".
 */
const frenchNames: Readonly<Record<string, string>> = {
  أدرار: 'Adrar',
  الشلف: 'Chlef',
  الأغواط: 'Laghouat',
  'أم البواقي': 'Oum El Bouaghi',
  باتنة: 'Batna',
  بجاية: 'Béjaïa',
  بسكرة: 'Biskra',
  بشار: 'Béchar',
  البليدة: 'Blida',
  البويرة: 'Bouira',
  تمنراست: 'Tamanrasset',
  تبسة: 'Tébessa',
  تلمسان: 'Tlemcen',
  تيارت: 'Tiaret',
  'تيزي وزو': 'Tizi Ouzou',
  الجزائر: 'Alger, Algiers, العاصمة',
  الجلفة: 'Djelfa',
  جيجل: 'Jijel',
  سطيف: 'Sétif',
  سعيدة: 'Saïda',
  سكيكدة: 'Skikda',
  'سيدي بلعباس': 'Sidi Bel Abbès',
  عنابة: 'Annaba',
  قالمة: 'Guelma',
  قسنطينة: 'Constantine',
  المدية: 'Médéa',
  مستغانم: 'Mostaganem',
  المسيلة: "M'Sila",
  معسكر: 'Mascara',
  ورقلة: 'Ouargla',
  وهران: 'Oran, Wahran',
  البيض: 'El Bayadh',
  إيليزي: 'Illizi',
  'برج بوعريريج': 'Bordj Bou Arreridj',
  بومرداس: 'Boumerdès',
  الطارف: 'El Tarf, El Taref',
  تندوف: 'Tindouf',
  تيسمسيلت: 'Tissemsilt',
  الوادي: 'El Oued',
  خنشلة: 'Khenchela',
  'سوق أهراس': 'Souk Ahras',
  تيبازة: 'Tipaza, Tipasa',
  ميلة: 'Mila',
  'عين الدفلى': 'Aïn Defla',
  النعامة: 'Naâma',
  'عين تموشنت': 'Aïn Témouchent',
  غرداية: 'Ghardaïa',
  غليزان: 'Relizane',
  تيميمون: 'Timimoun, Timimoune',
  'برج باجي مختار': 'Bordj Badji Mokhtar',
  'أولاد جلال': 'Ouled Djellal',
  'بني عباس': 'Béni Abbès',
  'عين صالح': 'In Salah, Aïn Salah',
  'عين قزام': 'In Guezzam, Aïn Guezzam',
  تقرت: 'Touggourt',
  جانت: 'Djanet',
  المغير: "El M'Ghair, El Meghaier",
  المنيعة: 'El Menia, El Meniaa',

  فيلا: 'villa',
  شقة: 'appartement',
  ستوديو: 'studio',
  دوبلكس: 'duplex',
  شاليه: 'chalet',
  غرفة: 'chambre',
  بيت: 'maison',
  منزل: 'maison',
  دار: 'maison',
  أرض: 'terrain',
}

/** Makes usual spellings of a name equal, such as "Bejaya", "Jelfa", "Mostaghanem", "Wargla" and "Anaba". */
const soundOf = (name: string): string =>
  name
    .replaceAll('y', 'i')
    .replace(/d?j/g, 'dj')
    .replaceAll('gh', 'g')
    .replaceAll('w', 'ou')
    .replace(/(.)\1+/g, '$1')

/** "belabbes" and "abbes" begin "Sidi Bel Abbès" too, since people part such names in several ways. */
function beginningsOf(name: string): string[] {
  const words = foldText(name).match(/\p{L}+/gu) ?? []
  return words.map((_, place) => soundOf(words.slice(place).join('')))
}

const known = Object.entries(frenchNames).map(([arabic, names]) => ({
  arabic: foldText(arabic),
  beginnings: names.split(',').flatMap(beginningsOf),
}))

/** The Arabic names that a word of a search means, if it is French: its first letters are enough. Folded. */
export function arabicNamesOf(word: string): string[] {
  const sound = soundOf(word)
  // With an "s", for "villas" and "appartements".
  return known
    .filter(({ beginnings }) => beginnings.some((name) => `${name}s`.startsWith(sound)))
    .map(({ arabic }) => arabic)
}
