import SparklesIcon from '~icons/ic/round-auto-awesome'
import CheckIcon from '~icons/ic/round-check-circle'
import ForwardIcon from '~icons/ic/round-chevron-left'
import CodeIcon from '~icons/ic/round-code'
import DocumentIcon from '~icons/ic/round-description'
import FingerprintIcon from '~icons/ic/round-fingerprint'
import GroupsIcon from '~icons/ic/round-groups'
import HelpIcon from '~icons/ic/round-help'
import PersonIcon from '~icons/ic/round-person'
import ShieldIcon from '~icons/ic/round-shield'
import StarIcon from '~icons/ic/round-star'
import VisionIcon from '~icons/ic/round-visibility'
import icon from '../../../assets/images/icon.svg'
import { openPage } from '../../app/navigation/openPages.ts'
import { GradientText } from '../../app/theme/GradientText.tsx'
import press from '../../app/theme/press.module.css'
import { AuthCreditsFooter } from '../../app/widgets/AuthCreditsFooter.tsx'
import { PageFrame } from '../../app/widgets/PageFrame.tsx'
import styles from './AboutScreen.module.css'
import { AccentSection } from './AccentSection.tsx'
import { features, highlights } from './features.ts'

/** The page about the app and its makers. */
export function AboutScreen() {
  return (
    <PageFrame title="حول التطبيق" showBack>
      <div className={styles.page}>
        <header className={styles.header}>
          <span className={styles.logo}>
            <img src={icon} alt="" width={72} height={72} />
          </span>
          <p className={styles.name}>تافيلو</p>
          <p className={styles.latinName}>
            <GradientText>Tavelo</GradientText>
          </p>
          <p className={styles.motto}>مستقبل العقارات يبدأ من هنا.</p>
          <p className={styles.introduction}>
            منصة عقارية حديثة تتيح لك استكشاف وبيع وشراء وتأجير العقارات بطريقة ذكية، سريعة، وآمنة داخل تجربة بصرية
            متطورة مصممة للمستقبل.
          </p>
        </header>

        <AccentSection icon={GroupsIcon} title="من نحن" color="var(--primary)">
          <p>تافيلو هي منصة عقارية رقمية حديثة طُورت لتقديم تجربة جديدة في عالم العقارات داخل الجزائر وشمال أفريقيا.</p>
          <p>
            نهدف إلى جعل الوصول إلى المنازل والأراضي والعقارات أكثر سهولة ووضوحًا من خلال تجربة استخدام متطورة تجمع بين
            التصميم العصري والخرائط التفاعلية والتواصل المباشر.
          </p>
          <p className={styles.accented}>تم تطوير تافيلو بشغف ورؤية مستقلة لبناء تجربة عقارية تواكب الجيل الجديد.</p>
        </AccentSection>
        <AccentSection icon={VisionIcon} title="رؤيتنا" color="var(--secondary)">
          <p>نؤمن أن التكنولوجيا يمكنها جعل عالم العقارات أكثر بساطة وشفافية وراحة للجميع.</p>
          <p className={styles.accented}>
            رؤيتنا هي إنشاء منصة عقارية مستقبلية تمنح المستخدم تجربة سريعة ومرنة وآمنة مهما كان نوع العقار الذي يبحث
            عنه.
          </p>
        </AccentSection>
        <AccentSection icon={HelpIcon} title="لماذا تافيلو ؟" color="var(--success)">
          <ul className={styles.features}>
            {features.map(({ icon: Icon, title, description, color }) => (
              <li key={title} style={{ '--accent': color }}>
                <span className={styles.featureIcon}>
                  <Icon width={20} height={20} />
                </span>
                <div>
                  <h3>{title}</h3>
                  <p>{description}</p>
                </div>
              </li>
            ))}
          </ul>
        </AccentSection>
        <AccentSection icon={StarIcon} title="المميزات الرئيسية" color="var(--gold)">
          <ul className={styles.highlights}>
            {highlights.map(({ label, color }) => (
              <li key={label} className={styles.highlight} style={{ '--accent': color }}>
                <CheckIcon width={12} height={12} />
                {label}
              </li>
            ))}
          </ul>
        </AccentSection>
        <AccentSection icon={FingerprintIcon} title="هوية تافيلو" color="var(--badge)">
          <p>
            تم تطوير تافيلو تحت علامة Quorvantelis بهدف بناء تجارب رقمية حديثة تجمع بين التكنولوجيا والتصميم والأداء.
          </p>
          <p className={styles.accented}>
            نحن نؤمن أن التطبيقات لا يجب أن تكون مجرد أدوات… بل تجارب متكاملة يشعر المستخدم بالراحة والانتماء أثناء
            استخدامها.
          </p>
        </AccentSection>
        <AccentSection icon={CodeIcon} title="المطور" color="var(--info)">
          <div className={styles.developer}>
            <span>
              <PersonIcon width={26} height={26} />
            </span>
            <p>
              تم تطوير تافيلو بشكل مستقل بواسطة مطور جزائري من مدينة جيجل، بشغف نحو بناء منتجات رقمية حديثة وتجارب
              استخدام استثنائية.
            </p>
          </div>
        </AccentSection>
        <AccentSection icon={ShieldIcon} title="الأمان والخصوصية" color="var(--success)">
          <p>خصوصية المستخدم وأمان بياناته من أولوياتنا الأساسية.</p>
          <p className={styles.accented}>
            نعمل باستمرار على تحسين الاستقرار والحماية وتوفير تجربة موثوقة لجميع المستخدمين داخل المنصة.
          </p>
        </AccentSection>
        <AccentSection icon={SparklesIcon} title="أكثر من مجرد تطبيق عقاري" color="var(--warning)">
          <p>تافيلو ليست مجرد منصة لعرض العقارات.</p>
          <p className={styles.conclusion}>
            بل تجربة رقمية مستقبلية تهدف إلى تغيير طريقة اكتشاف الأماكن والتواصل داخل عالم العقارات.
          </p>
        </AccentSection>

        <AuthCreditsFooter>
          <button
            type="button"
            dir="rtl"
            className={`${styles.licenses} ${press.pressable}`}
            onClick={() => void openPage('licenses')}
          >
            <DocumentIcon width={14} height={14} />
            التراخيص والحقوق
            <ForwardIcon width={14} height={14} />
          </button>
        </AuthCreditsFooter>
      </div>
    </PageFrame>
  )
}
