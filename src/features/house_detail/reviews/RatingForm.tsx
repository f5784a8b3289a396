import { atom, useAtom, useStore } from 'jotai'
import { atomFamily } from 'jotai-family'
import HomeIcon from '~icons/ic/round-home'
import PersonIcon from '~icons/ic/round-person'
import ReviewIcon from '~icons/ic/round-rate-review'
import { showErrorSnackBar, showSuccessSnackBar } from '../../../app/messages/snackBars.ts'
import { SendIcon } from '../../../app/SendIcon.tsx'
import look from '../../../app/theme/look.module.css'
import { PrimaryActionButton } from '../../../app/widgets/buttons/PrimaryActionButton.tsx'
import { CommentField } from '../../../app/widgets/fields/CommentField.tsx'
import { failureText } from '../../../core/backend/failureText.ts'
import { currentUserIdCell } from '../../../core/people/AuthController.ts'
import { reviewControllerCell } from '../../../core/reviews/ReviewController.ts'
import { errorText } from '../../../core/tools/attempt.ts'
import { log } from '../../../core/tools/log.ts'
import styles from './RatingForm.module.css'
import type { ReviewWords } from './reviewWords.ts'
import { StarChoice } from './StarChoice.tsx'

const emptyForm = { houseRating: 0, renterRating: 0, renterRatingEnabled: false, comment: '', isSubmitting: false }
/** Outlives the page: a review that did not arrive is still there when the user comes back. */
const formCell = atomFamily((_houseId: string) => atom(emptyForm))

/** The form in which the user rates a house, and its owner too if wanted. */
export function RatingForm({ houseId, words }: { houseId: string; words: ReviewWords }) {
  const store = useStore()
  const [form, setForm] = useAtom(formCell(houseId))
  const { houseRating, renterRating, renterRatingEnabled, isSubmitting } = form
  const change = (changed: Partial<typeof emptyForm>) => setForm({ ...form, ...changed })

  async function submitRating(): Promise<void> {
    const userId = store.get(currentUserIdCell)
    const comment = form.comment.trim()
    if (!houseRating) return showErrorSnackBar(words.missingRating)
    if (!comment) return showErrorSnackBar('يرجى كتابة تعليق')
    if (!houseId) return showErrorSnackBar('لا يمكن إرسال التقييم — معرف المنزل غير متوفر')
    if (!userId) return showErrorSnackBar('يرجى تسجيل الدخول أولاً')

    change({ isSubmitting: true })
    try {
      const rating = { houseRating, comment, renterRating: renterRatingEnabled ? renterRating : 0 }
      await store.get(reviewControllerCell).rate(houseId, userId, rating)
      setForm(emptyForm)
      showSuccessSnackBar('تم إرسال التقييم بنجاح')
    } catch (error) {
      log(`Error submitting review: ${errorText(error)}`)
      change({ isSubmitting: false })
      showErrorSnackBar(`حدث خطأ أثناء إرسال التقييم: ${failureText(error)}`)
    }
  }

  return (
    <section className={`${look.card} ${styles.form}`} inert={isSubmitting}>
      <h2 className={styles.title}>
        <ReviewIcon width={20} height={20} />
        تقييمك
      </h2>
      <div>
        <p className={styles.question}>
          <HomeIcon width={18} height={18} />
          <span>
            {words.rateHouse} <span className={styles.star}>*</span>
          </span>
          <span className={styles.needed}>مطلوب</span>
        </p>
        <StarChoice label={words.rateHouse} value={houseRating} onChange={(stars) => change({ houseRating: stars })} />
      </div>
      <div>
        <p className={styles.question}>
          <PersonIcon width={18} height={18} />
          <span>{words.rateOwner}</span>
          <button
            type="button"
            className={styles.toggle}
            aria-pressed={renterRatingEnabled}
            onClick={() => change({ renterRatingEnabled: !renterRatingEnabled })}
          >
            <span className={look.spoken}>{words.rateOwner}</span>
            <span className={styles.pill} aria-hidden>
              {renterRatingEnabled ? 'مفعّل' : 'اختياري'}
            </span>
          </button>
        </p>
        {renterRatingEnabled && (
          <StarChoice
            label={words.rateOwner}
            value={renterRating}
            onChange={(stars) => change({ renterRating: stars })}
          />
        )}
      </div>
      <CommentField hint={words.commentHint} value={form.comment} onChange={(comment) => change({ comment })} />
      <PrimaryActionButton
        label="إرسال التقييم"
        icon={SendIcon}
        isLoading={isSubmitting}
        onTap={() => void submitRating()}
      />
    </section>
  )
}
