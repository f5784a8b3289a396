import InfinityIcon from '~icons/ic/round-all-inclusive'
import OnIcon from '~icons/ic/round-check-circle'
import InfoIcon from '~icons/ic/round-info'
import WarningIcon from '~icons/ic/round-warning'
import { askToConfirm } from '../../../app/widgets/ConfirmDialog.tsx'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { ProgressRing } from '../../../app/widgets/ProgressRing.tsx'
import { LabeledSwitch } from '../../../app/widgets/selectors/LabeledSwitch.tsx'
import { planControllerCell } from '../../../core/plans/PlanController.ts'
import { configServiceCell } from '../../../core/settings/SupabaseConfigService.ts'
import { attempt } from '../../../core/tools/attempt.ts'
import styles from './settings.module.css'
import type { SettingsEditor } from './useAdminSettings.ts'
import { useSave } from './useSave.ts'

const askForFreeMode = () =>
  askToConfirm({
    title: 'تنبيه — الوضع المجاني',
    icon: WarningIcon,
    accentColor: 'var(--warning)',
    message:
      'سيؤدي تفعيل الوضع المجاني إلى:\n• إزالة حدود النشر للمالكين\n• تفعيل جميع الميزات الممتازة للجميع\n\n' +
      'هذا الإجراء سيجعل التطبيق مجانياً بالكامل لجميع المستخدمين',
    confirmLabel: 'تفعيل',
  })

/** Makes the whole platform free for a while. */
export function FreeModeSection(editor: SettingsEditor) {
  const { change, forget, load } = editor
  const { freeMode } = editor.settings
  const { isSaving, save } = useSave(editor)

  async function saveFreeMode(isFree: boolean): Promise<void> {
    if (isFree && !(await askForFreeMode())) return
    change({ freeMode: isFree })
    const isStored = await save({
      sent: { freeMode: isFree },
      async write(store) {
        const config = store.get(configServiceCell)
        const stored = await config.setFreeMode(isFree)
        if (isFree) void config.freezePlanExpirations()
        else {
          await attempt('[AdminSettings] enforcePlanQuotas RPC failed: ', () =>
            store.get(planControllerCell).enforcePlanQuotasForAllUsers(),
          )
        }
        return stored
      },
      done: isFree
        ? 'تم تفعيل الوضع المجاني — التطبيق مجاني بالكامل!'
        : 'تم تعطيل الوضع المجاني — عادت القيود المعتادة',
      color: isFree ? 'var(--success)' : 'var(--warning)',
      failure: 'فشل حفظ الوضع المجاني: ',
    })
    if (isStored) return
    await load()
    forget('freeMode')
  }

  return (
    <SectionCard title="الوضع المجاني" icon={InfinityIcon} color="var(--success)">
      <LabeledSwitch
        label="جعل التطبيق مجانياً بالكامل"
        value={freeMode}
        onChange={isSaving ? undefined : (isFree) => void saveFreeMode(isFree)}
      />
      {freeMode ? (
        <div className={styles.state}>
          <strong>
            <OnIcon width={18} height={18} />
            الوضع المجاني مفعّل الآن
          </strong>
          <p>
            نشر المالكين <span>بدون حدود</span>
          </p>
          <p>
            الميزات الممتازة <span>مفعّلة للجميع</span>
          </p>
        </div>
      ) : (
        <p className={styles.info}>
          <InfoIcon width={18} height={18} />
          عند التفعيل: إزالة حدود النشر للمالكين، تفعيل جميع الميزات الممتازة للجميع
        </p>
      )}
      {isSaving && (
        <div className={styles.saving}>
          <ProgressRing size={18} color="var(--success)" />
        </div>
      )}
    </SectionCard>
  )
}
