/** The options for listings in one country, and its currency. */
export interface CountryProfile {
  /** Also the country's name in the data. */
  readonly nameAr: string
  readonly nameEn: string
  /** Written after amounts. */
  readonly currencySymbol: string
  readonly currencyCode: string
  readonly currencyName: string
  readonly propertyTypes: readonly string[]
  readonly landTypes: readonly string[]
  readonly legalStatuses: readonly string[]
  readonly ownershipTypes: readonly string[]
  readonly propertyDocuments: readonly string[]
  readonly landDocuments: readonly string[]
  readonly utilities: readonly string[]
  /** The wilayas of Algeria; empty where the user types the place. */
  readonly regions: readonly string[]
}

const list = (names: string): readonly string[] => names.trim().split(/،\s+/)

/** The options that most countries share. */
const usual = {
  landTypes: list(`
    أرض للبناء، أرض فلاحية، أرض صناعية، أرض تجارية، أرض سكنية داخل مخطط، أرض غابية / طبيعية، أرض غير مصنفة،
    أرض استثمارية
  `),
  ownershipTypes: list('ملكية فردية، ملكية على الشيوع، ملكية وراثية، ملكية مشتركة، ملكية عائلية'),
  propertyDocuments: list('رخصة بناء، شهادة مطابقة، عقد ملكية، مخطط معماري، شهادة سلبية الرهن'),
  landDocuments: list('مخطط مسح، شهادة التعمير، رخصة بناء (إن وجدت)، شهادة سلبية الرهن، عقد الملكية، مخطط طبوغرافي'),
  utilities: list('ماء، كهرباء، غاز، طريق معبد، صرف صحي، غير مهيأة'),
}

const usualDeeds = list('عقد ملكية مسجل، عقد مشهر، عقد موثق، عقد عرفي، شهادة الحيازة، في طور التسوية، غير مسجل')

/** For any country that is not listed. */
const other: CountryProfile = {
  ...usual,
  nameAr: 'أخرى',
  nameEn: 'Other',
  currencySymbol: '$',
  currencyCode: '$',
  currencyName: 'دولار',
  propertyTypes: list('فيلا، منزل مستقل، شقة، دوبلكس، ستوديو، بناية كاملة، محل مع سكن'),
  landTypes: list('أرض للبناء، أرض فلاحية، أرض صناعية، أرض تجارية، أرض غير مصنفة، أرض استثمارية'),
  legalStatuses: list('عقد ملكية مسجل، عقد مشهر، عقد موثق، عقد عرفي، شهادة الحيازة، غير مسجل'),
  ownershipTypes: list('ملكية فردية، ملكية مشتركة، ملكية وراثية، ملكية عائلية'),
  propertyDocuments: list('رخصة بناء، شهادة مطابقة، عقد ملكية، مخطط معماري'),
  landDocuments: list('مخطط مسح، شهادة التعمير، عقد الملكية، مخطط طبوغرافي'),
  regions: [],
}

const profiles: readonly CountryProfile[] = [
  {
    ...usual,
    nameAr: 'الجزائر',
    nameEn: 'Algeria',
    currencySymbol: 'د.ج',
    currencyCode: 'DA',
    currencyName: 'دينار جزائري',
    propertyTypes: list(`
      فيلا، منزل مستقل، شقة، دوبلكس، تريبلكس، ستوديو، بناية كاملة، محل مع سكن، سكن اجتماعي، سكن ترقوي، سكن ريفي
    `),
    legalStatuses: list(`
      دفتر عقاري، عقد مشهر، عقد موثق، عقد عرفي، عقد روسو، شهادة الحيازة، عقد شهرة، في طور التسوية، غير مسجل
    `),
    regions: list(`
      أدرار، الشلف، الأغواط، أم البواقي، باتنة، بجاية، بسكرة، بشار، البليدة، البويرة، تمنراست، تبسة، تلمسان،
      تيارت، تيزي وزو، الجزائر، الجلفة، جيجل، سطيف، سعيدة، سكيكدة، سيدي بلعباس، عنابة، قالمة، قسنطينة، المدية،
      مستغانم، المسيلة، معسكر، ورقلة، وهران، البيض، إيليزي، برج بوعريريج، بومرداس، الطارف، تندوف، تيسمسيلت،
      الوادي، خنشلة، سوق أهراس، تيبازة، ميلة، عين الدفلى، النعامة، عين تموشنت، غرداية، غليزان، تيميمون،
      برج باجي مختار، أولاد جلال، بني عباس، عين صالح، عين قزام، تقرت، جانت، المغير، المنيعة
    `),
  },
  {
    ...usual,
    nameAr: 'تونس',
    nameEn: 'Tunisia',
    currencySymbol: 'د.ت',
    currencyCode: 'DT',
    currencyName: 'دينار تونسي',
    propertyTypes: list(`
      فيلا، منزل مستقل، شقة، دوبلكس، ستوديو، بناية كاملة، محل مع سكن، سكن اجتماعي، سكن إقتصادي، سكن ريفي
    `),
    legalStatuses: usualDeeds,
    regions: list(`
      تونس، أريانة، بن عروس، منوبة، بنزرت، باجة، جندوبة، الكاف، سليانة، القيروان، القصرين، سيدي بوزيد، صفاقس،
      المهدية، المنستير، سوسة، قابس، قفصة، توزر، قبلي، مدنين، تطاوين، نابل، زغوان
    `),
  },
  {
    ...usual,
    nameAr: 'المغرب',
    nameEn: 'Morocco',
    currencySymbol: 'د.م',
    currencyCode: 'MAD',
    currencyName: 'درهم مغربي',
    propertyTypes: list(`
      فيلا، منزل مستقل، شقة، دوبلكس، ستوديو، بناية كاملة، محل مع سكن، سكن اجتماعي، سكن اقتصادي، سكن ريفي
    `),
    legalStatuses: list(`
      عقد ملكية مسجل، عقد مشهر، عقد موثق، عقد عرفي، شهادة الحيازة، ملك جماعي، في طور التسوية، غير مسجل
    `),
    ownershipTypes: list('ملكية فردية، ملكية على الشيوع، ملكية وراثية، ملكية مشتركة، ملكية عائلية، ملك جماعي'),
    regions: list(`
      طنجة تطوان الحسيمة، الشرق، فاس مكناس، الرباط سلا القنيطرة، بني ملال خنيفرة، الدار البيضاء سطات، مراكش آسفي،
      درعة تافيلالت، سوس ماسة، كلميم واد نون، العيون الساقية الحمراء، الداخلة وادي الذهب
    `),
  },
  {
    ...usual,
    nameAr: 'فرنسا',
    nameEn: 'France',
    currencySymbol: '€',
    currencyCode: '€',
    currencyName: 'يورو',
    propertyTypes: list('فيلا، منزل مستقل، شقة، دوبلكس، ستوديو، بناية كاملة، شاليه، محل مع سكن، سكن اجتماعي'),
    landTypes: list(`
      أرض للبناء، أرض فلاحية، أرض صناعية، أرض تجارية، أرض سكنية داخل مخطط، أرض غابية / طبيعية، أرض غير مصنفة
    `),
    legalStatuses: list('عقد ملكية مسجل، عقد بيع موثق، شهادة ملكية، عقد هبة، عقد إرث، في طور التسوية'),
    ownershipTypes: list('ملكية فردية، ملكية مشتركة، ملكية وراثية، ملكية مشتركة (بمشاع)، ملكية عائلية'),
    propertyDocuments: list('رخصة بناء، شهادة مطابقة، عقد ملكية، مخطط معماري، شهادة طاقة، كشف المخاطر الطبيعية'),
    landDocuments: list('مخطط مسح، شهادة التعمير، رخصة بناء (إن وجدت)، عقد الملكية، مخطط طبوغرافي، شهادة طاقة'),
    utilities: list('ماء، كهرباء، غاز، طريق معبد، صرف صحي، إنترنت / ألياف بصرية، غير مهيأة'),
    regions: list(`
      إيل دو فرانس، أوت دو فرانس، غراند إست، نورماندي، بريتاني، بايي دو لا لوار، سانترو فالي دو لوار،
      بورغوني فرانش كومتي، نوفيل آكيتين، أوفرني رون ألبي، أوكسيتاني، بروفانس ألب كوت دازور، كورسيكا
    `),
  },
  {
    ...usual,
    nameAr: 'ليبيا',
    nameEn: 'Libya',
    currencySymbol: 'د.ل',
    currencyCode: 'LD',
    currencyName: 'دينار ليبي',
    propertyTypes: list('فيلا، منزل مستقل، شقة، دوبلكس، ستوديو، بناية كاملة، محل مع سكن، سكن اجتماعي، سكن ريفي'),
    legalStatuses: usualDeeds,
    regions: list(`
      طرابلس، بنغازي، مصراتة، الزاوية، زليتن، الخمس، سرت، سبها، نالوت، غريان، ترهونة، بني وليد، المرج، البيضاء،
      درنة، طبرق، أوباري، غات، مرزق، الكفرة، الجبل الأخضر، الزنتان
    `),
  },
  {
    ...usual,
    nameAr: 'مصر',
    nameEn: 'Egypt',
    currencySymbol: 'ج.م',
    currencyCode: 'EGP',
    currencyName: 'جنيه مصري',
    propertyTypes: list(`
      فيلا، منزل مستقل، شقة، دوبلكس، تريبلكس، ستوديو، بناية كاملة، محل مع سكن، بنتهاوس، سكن اجتماعي، سكن اقتصادي
    `),
    legalStatuses: usualDeeds,
    regions: list(`
      القاهرة، الجيزة، الإسكندرية، الشرقية، الدقهلية، البحيرة، المنيا، الغربية، المنوفية، القليوبية، سوهاج،
      أسيوط، الفيوم، بني سويف، قنا، الأقصر، أسوان، دمياط، بورسعيد، الإسماعيلية، السويس، كفر الشيخ، مطروح،
      البحر الأحمر، الوادي الجديد، شمال سيناء، جنوب سيناء
    `),
  },
  {
    ...usual,
    nameAr: 'السعودية',
    nameEn: 'Saudi Arabia',
    currencySymbol: 'ر.س',
    currencyCode: 'SAR',
    currencyName: 'ريال سعودي',
    propertyTypes: list('فيلا، منزل مستقل، شقة، دوبلكس، ستوديو، بناية كاملة، محل مع سكن، قصر، سكن اقتصادي، مجمع سكني'),
    legalStatuses: list('صك ملكية، عقد مشهر، عقد موثق، عقد عرفي، شهادة الحيازة، في طور التسوية، غير مسجل'),
    ownershipTypes: list('ملكية فردية، ملكية على الشيوع، ملكية وراثية، ملكية مشتركة، ملكية عائلية، وقف'),
    propertyDocuments: list('رخصة بناء، شهادة مطابقة، صك ملكية، مخطط معماري، شهادة سلبية الرهن'),
    landDocuments: list('مخطط مسح، شهادة التعمير، رخصة بناء (إن وجدت)، صك ملكية، شهادة سلبية الرهن، مخطط طبوغرافي'),
    regions: list(`
      الرياض، مكة المكرمة، المدينة المنورة، القصيم، الشرقية، عسير، تبوك، حائل، الحدود الشمالية، الجوف، نجران،
      الباحة، جازان
    `),
  },
  {
    ...usual,
    nameAr: 'تركيا',
    nameEn: 'Turkey',
    currencySymbol: '₺',
    currencyCode: 'TRY',
    currencyName: 'ليرة تركية',
    propertyTypes: list(`
      فيلا، منزل مستقل، شقة، دوبلكس، تريبلكس، ستوديو، بناية كاملة، محل مع سكن، سكن اجتماعي، سكن اقتصادي
    `),
    legalStatuses: list('طابو مسجل، عقد مشهر، عقد موثق، عقد عرفي، شهادة الحيازة، في طور التسوية، غير مسجل'),
    propertyDocuments: list('رخصة بناء، شهادة مطابقة، طابو (عقد ملكية)، مخطط معماري، شهادة سلبية الرهن'),
    landDocuments: list(`
      مخطط مسح، شهادة التعمير، رخصة بناء (إن وجدت)، طابو (عقد ملكية)، شهادة سلبية الرهن، مخطط طبوغرافي
    `),
    regions: list(`
      إسطنبول، أنقرة، إزمير، أنطاليا، بورصة، أضنة، قونية، غازي عنتاب، مرسين، ديار بكر، قيصري، أرضروم، طرابزون،
      سامسون، دنيزلي، ملطية، أورفة، تيكيرداغ، موش، بطمان
    `),
  },
  other,
]

/** The countries on offer by their Arabic names, in the order in which they are listed. */
export const countryProfiles: ReadonlyMap<string, CountryProfile> = new Map(
  profiles.map((profile) => [profile.nameAr, profile]),
)

export const countryProfileFor = (country?: string | null): CountryProfile =>
  countryProfiles.get(country ?? '') ?? other
