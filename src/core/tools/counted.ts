/** The nouns that the app counts, each with the plural that follows 3 to 10. All other forms come from the singular. */
const plurals = {
  اشتراك: 'اشتراكات',
  أسبوع: 'أسابيع',
  بيت: 'بيوت',
  تقييم: 'تقييمات',
  حجز: 'حجوزات',
  حمام: 'حمامات',
  خريطة: 'خرائط',
  دقيقة: 'دقائق',
  ساعة: 'ساعات',
  شخص: 'أشخاص',
  شريك: 'شركاء',
  صورة: 'صور',
  طلب: 'طلبات',
  عقار: 'عقارات',
  عميل: 'عملاء',
  غرفة: 'غرف',
  ليلة: 'ليالٍ',
  محاولة: 'محاولات',
  مراجعة: 'مراجعات',
  مرفق: 'مرافق',
  مستخدم: 'مستخدمين',
  منطقة: 'مناطق',
  نتيجة: 'نتائج',
  واجهة: 'واجهات',
  وثيقة: 'وثائق',
  ولاية: 'ولايات',
  يوم: 'أيام',
} as const

export type Noun = keyof typeof plurals

const rules = new Intl.PluralRules('ar')

/** A number with its noun: "ليلة واحدة", "ليلتان", "3 ليالٍ", "11 ليلة". */
export function counted(count: number, noun: Noun): string {
  const isFeminine = noun.endsWith('ة')
  switch (rules.select(count)) {
    case 'one':
      return `${noun} ${isFeminine ? 'واحدة' : 'واحد'}`
    case 'two':
      return isFeminine ? `${noun.slice(0, -1)}تان` : `${noun}ان`
    case 'few':
      return `${count} ${plurals[noun]}`
    case 'many':
      return `${count} ${isFeminine ? noun : `${noun}اً`}`
    default:
      return `${count} ${noun}`
  }
}

/** The same after a verb or a preposition, where the form for two has another ending: "منذ يومين". */
export const countedAfter = (count: number, noun: Noun): string => counted(count, noun).replace(/ان$/, 'ين')
