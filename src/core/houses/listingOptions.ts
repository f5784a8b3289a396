import { snakeCase } from '../tools/snakeCase.ts'

/**
 * The texts that an owner can choose, with the value that is stored for each. Several texts may mean the same value.
 */
type Options = Readonly<Record<string, string>>

/** The options in the forms for sales and plots. Texts that depend on the country are in its `CountryProfile`. */
export const listingOptions = {
  transactionType: { بيع: 'sell', مقايضة: 'exchange', تحويل: 'transfer', استثمار: 'investment' },
  propertyType: {
    فيلا: 'villa',
    'منزل مستقل': 'house',
    شقة: 'apartment',
    دوبلكس: 'duplex',
    تريبلكس: 'triplex',
    ستوديو: 'studio',
    'بناية كاملة': 'building',
    'محل مع سكن': 'mixed_use',
    'سكن اجتماعي': 'social_housing',
    'سكن ترقوي': 'development_housing',
    'سكن تطويري': 'development_housing',
    'سكن اقتصادي': 'development_housing',
    'سكن إقتصادي': 'development_housing',
    'سكن ريفي': 'rural_housing',
    شاليه: 'chalet',
    بنتهاوس: 'penthouse',
    قصر: 'palace',
    'مجمع سكني': 'residential_complex',
  },
  landType: {
    'أرض للبناء': 'construction',
    'أرض فلاحية': 'agricultural',
    'أرض صناعية': 'industrial',
    'أرض تجارية': 'commercial',
    'أرض سكنية داخل مخطط': 'residential_plan',
    'أرض غابية / طبيعية': 'forest',
    'أرض غير مصنفة': 'unclassified',
    'أرض استثمارية': 'investment',
  },
  legalStatus: {
    'دفتر عقاري': 'titre_foncier',
    'عقد مشهر': 'acte_enregistre',
    'عقد موثق': 'acte_notarie',
    'عقد عرفي': 'acte_coutumier',
    'عقد روسو': 'acte_russo',
    'شهادة الحيازة': 'possession_certificate',
    'عقد شهرة': 'reputation_deed',
    'في طور التسوية': 'regularization',
    'غير مسجل': 'unregistered',
    'عقد ملكية مسجل': 'registered_ownership',
    'صك ملكية': 'sak_ownership',
    'طابو مسجل': 'tabu_registered',
    'عقد بيع موثق': 'notarized_sale',
    'شهادة ملكية': 'ownership_certificate',
    'عقد هبة': 'gift_deed',
    'عقد إرث': 'inheritance_deed',
    'ملك جماعي': 'collective_ownership',
  },
  ownershipType: {
    'ملكية فردية': 'individual',
    'ملكية على الشيوع': 'joint',
    'ملكية وراثية': 'inherited',
    'ملكية مشتركة': 'shared',
    'ملكية مشتركة (بمشاع)': 'shared',
    'ملكية عائلية': 'family',
    'ملك جماعي': 'collective',
    وقف: 'waqf',
  },
  documents: {
    'رخصة بناء': 'building_permit',
    'رخصة بناء (إن وجدت)': 'building_permit_optional',
    'شهادة مطابقة': 'conformity_cert',
    'عقد ملكية': 'ownership_deed',
    'عقد الملكية': 'ownership_deed',
    'صك ملكية': 'sak_ownership',
    'طابو (عقد ملكية)': 'tabu_ownership',
    'مخطط معماري': 'architectural_plan',
    'المخطط المعماري': 'architectural_plan',
    'شهادة سلبية الرهن': 'mortgage_clearance',
    'شهادة خلو الرهن': 'mortgage_clearance',
    'مخطط مسح': 'survey_plan',
    'شهادة التعمير': 'development_cert',
    'شهادة طاقة': 'energy_cert',
    'كشف المخاطر الطبيعية': 'natural_risk_report',
    'مخطط طبوغرافي': 'topographic_plan',
  },
  landUtilities: {
    ماء: 'water',
    كهرباء: 'electricity',
    غاز: 'gas',
    'طريق معبد': 'paved_road',
    'صرف صحي': 'sewage',
    'غير مهيأة': 'unprepared',
    'غير مجهزة': 'unprepared',
    'إنترنت / ألياف بصرية': 'internet_fiber',
  },
  landCondition: {
    'أرض بكر': 'virgin',
    'محضرة جزئياً': 'partially_prepared',
    'محضرة بالكامل': 'fully_prepared',
    'داخل المخطط العمراني': 'inside_urban_plan',
    'خارج المخطط العمراني': 'outside_urban_plan',
  },
  propertyCondition: {
    جديد: 'new',
    قديم: 'old',
    مجدد: 'renovated',
    'غير مكتمل': 'incomplete',
    'قيد البناء': 'under_construction',
    جاهز: 'ready',
  },
  urbanStatus: {
    'داخل النسيج العمراني': 'inside_urban',
    'خارج النسيج العمراني': 'outside_urban',
    'منطقة مخططة': 'planned_area',
    'منطقة غير مخططة': 'unplanned_area',
  },
  riskStatus: {
    'بدون نزاع': 'no_dispute',
    مرهون: 'mortgaged',
    نزاع: 'disputed',
    'بيع فوري': 'immediate_sale',
    'مجمّد مؤقتاً': 'temporarily_blocked',
  },
  landShape: { مربع: 'square', مستطيل: 'rectangle', 'غير منتظم': 'irregular' },
  landSlope: { مسطح: 'flat', منحدر: 'slope' },
  facadeType: { 'عادي (1)': 'single', 'زاوية (2)': 'corner', 'مميز (3+)': 'premium' },
  landProximity: {
    'طريق رئيسي': 'main_road',
    'كهرباء قريبة': 'electricity',
    'ماء قريب': 'water',
    'تطور عمراني': 'urban_development',
  },
  nearbyServices: { مدرسة: 'school', مسجد: 'mosque', مستشفى: 'hospital', مواصلات: 'transport' },
  utilities: { ماء: 'water', كهرباء: 'electricity', غاز: 'gas', إنترنت: 'internet', 'صرف صحي': 'sewage' },
  features: { حديقة: 'garden', جراج: 'garage', شرفة: 'balcony', مسبح: 'pool', مصعد: 'elevator' },
} satisfies Record<string, Options>

/**
 * The Arabic name of a stored value: the caller's own label, else the first text by which owners choose it. An unknown
 * value is returned as it is.
 */
export function labelFor(value: string, ownLabels: Options, ...tables: readonly Options[]): string {
  const plain = value.toLowerCase()
  for (const own of [value, plain]) if (Object.hasOwn(ownLabels, own)) return ownLabels[own] ?? value
  // Documents are stored under two spellings: buildingPermit and building_permit.
  const keys = [plain, snakeCase(value)]
  const options = tables.flatMap((table) => Object.entries(table))
  return options.find(([, stored]) => keys.includes(stored))?.[0] ?? value
}
