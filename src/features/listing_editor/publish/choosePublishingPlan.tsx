import FreeIcon from '~icons/ic/outline-home'
import AddHomeIcon from '~icons/ic/round-add-home'
import PaidIcon from '~icons/ic/round-home'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import type { TakenPlaces } from '../../../core/listings/takenPlacesCell.ts'
import type { Plan } from '../../../core/plans/Plan.ts'
import { freeHouseLimit, limitText, type OwnerPlan, paidHouseLimit } from '../../../core/plans/quotas.ts'
import { freePlanIn } from '../../../core/plans/resolvePlanByName.ts'
import styles from './PlanChoiceDialog.module.css'

type Choice = 'free' | 'paid'

/** Both plans have room: asks the owner under which one the rental goes online. Answers nothing after "back". */
export const choosePublishingPlan = (owner: OwnerPlan, places: TakenPlaces): Promise<Choice | undefined> =>
  openDialog<Choice>((choose) => <PlanChoiceDialog owner={owner} places={places} choose={choose} />)

interface PlanChoiceDialogProps {
  owner: OwnerPlan
  places: TakenPlaces
  choose: (choice?: Choice) => void
}

const mapText = ({ appearsOnMap }: Plan) => (appearsOnMap ? 'ظهور على الخريطة' : 'بدون خريطة')
const photosText = ({ maxHousePics }: Plan) => `${maxHousePics} صورة بيت`

function PlanChoiceDialog({ owner, places, choose }: PlanChoiceDialogProps) {
  const free = freePlanIn(owner.plans)
  const paid = owner.currentPlan ?? free
  const freeFeatures = [
    mapText(free),
    free.limitedReach ? 'وصول محدود' : 'وصول كامل',
    free.lastInResults ? 'آخر في النتائج' : 'ترتيب عادي',
    photosText(free),
  ]
  const paidFeatures = [mapText(paid), photosText(paid), ...(paid.hasVIPMarker ? ['علامة VIP'] : [])]
  return (
    <div className={styles.dialog} dir="rtl">
      <h2 className={styles.title}>
        <span>
          <AddHomeIcon width={22} height={22} />
        </span>
        اختر خطة النشر
      </h2>
      <p className={styles.text}>يمكنك النشر بالخطة المجانية أو المدفوعة. كل خطة لها حد بيوت منفصل وميزات مختلفة.</p>
      <button
        type="button"
        className={styles.option}
        style={{ '--accent': 'var(--text-secondary)' }}
        onClick={() => choose('free')}
      >
        <FreeIcon width={22} height={22} />
        خطة مجانية
        <bdi dir="ltr">{`${places.free}/${limitText(freeHouseLimit(owner))}`}</bdi>
        <small>{freeFeatures.join(' · ')}</small>
      </button>
      <button type="button" className={styles.option} onClick={() => choose('paid')}>
        <PaidIcon width={22} height={22} />
        {`خطة ${paid.name}`}
        <bdi dir="ltr">{`${places.paid}/${limitText(paidHouseLimit(owner))}`}</bdi>
        <small>{paidFeatures.join(' · ')}</small>
      </button>
      <button type="button" className={styles.cancel} onClick={() => choose()}>
        إلغاء
      </button>
    </div>
  )
}
