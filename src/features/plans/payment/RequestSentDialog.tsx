import OkIcon from '~icons/ic/round-check'
import SentIcon from '~icons/ic/round-hourglass-top'
import { openDialog } from '../../../app/navigation/openSheet.ts'
import { GradientIcon } from '../../../app/theme/GradientIcon.tsx'
import { PrimaryActionButton } from '../../../app/widgets/buttons/PrimaryActionButton.tsx'
import { DialogCard } from '../../../app/widgets/cards/DialogCard.tsx'
import type { Plan } from '../../../core/plans/Plan.ts'
import { planArabicName } from '../planLook.ts'
import styles from './RequestSentDialog.module.css'

/** Tells the owner that the admins have his request; done when he has read it. */
export const tellRequestSent = (plan: Plan): Promise<unknown> =>
  openDialog(
    (close) => (
      <DialogCard>
        <div className={styles.dialog}>
          <span className={styles.circle}>
            <GradientIcon icon={SentIcon} size={32} from="var(--gold)" to="var(--primary)" />
          </span>
          <h2>تم إرسال طلب الاشتراك</h2>
          <p>طلبك لخطة {planArabicName(plan.name)} قيد الانتظار. سيتم تفعيل الخطة بعد موافقة الإدارة.</p>
          <PrimaryActionButton label="حسناً" icon={OkIcon} onTap={() => close()} />
        </div>
      </DialogCard>
    ),
    { closesOutside: false },
  )
