import AddHomeIcon from '~icons/ic/round-add-home'
import DoneIcon from '~icons/ic/round-cloud-done'
import EditIcon from '~icons/ic/round-edit'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import { HousePicture } from '../../../app/widgets/pictures/HousePicture.tsx'
import type { House } from '../../../core/houses/House.ts'
import { formatPriceWithCurrency } from '../../../core/houses/prices.ts'
import own from './askAboutPublished.module.css'
import styles from './PlanChoiceDialog.module.css'

type Answer = 'change' | 'new'

/**
 * The listing of a form is online already, and the form tells something else: only its owner knows whether that is the
 * same house. Answers nothing when he sends neither.
 */
export const askAboutPublished = (published: House): Promise<Answer | undefined> =>
  openDialog<Answer>((answer) => (
    <div className={styles.dialog} dir="rtl">
      <h2 className={styles.title}>
        <span>
          <DoneIcon width={22} height={22} />
        </span>
        هذا الإعلان منشور بالفعل
      </h2>
      <div className={own.house}>
        <span className={own.photo}>
          <HousePicture address={published.coverImageUrl} />
        </span>
        <strong>{published.title}</strong>
        <bdi>{formatPriceWithCurrency(published.price, published.country)}</bdi>
      </div>
      <p className={styles.text}>ما كتبته الآن مختلف عنه. هل هو تعديل له أم إعلان آخر؟</p>
      <button type="button" className={styles.option} onClick={() => answer('change')}>
        <EditIcon width={22} height={22} />
        تعديل له
        <small>يصبح الإعلان المنشور كما كتبته الآن</small>
      </button>
      <button
        type="button"
        className={styles.option}
        style={{ '--accent': 'var(--success)' }}
        onClick={() => answer('new')}
      >
        <AddHomeIcon width={22} height={22} />
        إعلان جديد
        <small>يبقى المنشور كما هو، ويُنشر هذا إلى جانبه</small>
      </button>
      <button type="button" className={styles.cancel} onClick={() => answer()}>
        إلغاء
      </button>
    </div>
  ))
