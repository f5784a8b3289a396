import SaveIcon from '~icons/ic/round-save'
import UpdateIcon from '~icons/ic/round-system-update'
import WarningIcon from '~icons/ic/round-warning'
import { isUpdateRequired } from '../../../app/start/isUpdateRequired.ts'
import { PrimaryActionButton } from '../../../app/widgets/buttons/PrimaryActionButton.tsx'
import { askToConfirm } from '../../../app/widgets/ConfirmDialog.tsx'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { LabeledTextField } from '../../../app/widgets/fields/LabeledTextField.tsx'
import { LabeledSwitch } from '../../../app/widgets/selectors/LabeledSwitch.tsx'
import { adminSettingsRepositoryCell } from '../../../core/settings/AdminSettingsRepository.ts'
import { AppError } from '../../../core/tools/AppError.ts'
import { plainDigits } from '../../../core/tools/readNumbers.ts'
import styles from './settings.module.css'
import type { SettingsEditor } from './useAdminSettings.ts'
import { useSave } from './useSave.ts'

const askToLockOut = (version: string) =>
  askToConfirm({
    title: 'تحديث إجباري',
    icon: WarningIcon,
    accentColor: 'var(--error)',
    message: `الإصدار ${version} أحدث من الإصدار المنشور. لن يتمكن أحد من فتح التطبيق، ولا المشرفون، حتى يُنشر هذا الإصدار.`,
    confirmLabel: 'حفظ على أي حال',
  })

/** Tells every app that it must be updated before it may go on. */
export function ForceUpdateSection({ settings, change, forget, load }: SettingsEditor) {
  const { isForceUpdate, latestVersion, apkDownloadUrl, forceUpdateMessage } = settings
  const { isSaving, save } = useSave()

  async function saveForceUpdate(isOn: boolean): Promise<void> {
    // It stays as it was switched where only the version is missing: that can be typed only while it is on.
    let isRefused = false
    const isStored = await save({
      async write(store) {
        const repository = store.get(adminSettingsRepositoryCell)
        const stored = await repository.loadPublicSettings()
        const version = plainDigits(latestVersion.trim()) || stored.latestVersion
        isRefused = isOn && !/^\d+(\.\d+)*$/.test(version)
        if (isRefused) throw new AppError('الإصدار المستهدف غير صالح')
        isRefused = isOn && isUpdateRequired(version) && !(await askToLockOut(version))
        if (isRefused) return false
        await repository.saveUpdateSettings({
          latestVersion: version,
          apkDownloadUrl: apkDownloadUrl.trim() || stored.apkDownloadUrl,
          forceUpdateMessage: forceUpdateMessage.trim() || stored.forceUpdateMessage,
          isForceUpdate: isOn,
        })
      },
      done: isOn ? 'تم تفعيل التحديث الإجباري!' : 'تم تعطيل التحديث الإجباري',
      color: isOn ? 'var(--warning)' : 'var(--success)',
      failure: 'فشل حفظ إعدادات التحديث: ',
    })
    if (isRefused) return
    const isRead = await load()
    if (isRead || !isStored) forget('isForceUpdate')
    if (isRead && isStored) forget('latestVersion', 'apkDownloadUrl', 'forceUpdateMessage')
  }

  function switchForceUpdate(isOn: boolean): void {
    change({ isForceUpdate: isOn })
    void saveForceUpdate(isOn)
  }

  return (
    <SectionCard title="تحديث إجباري" icon={UpdateIcon} color="var(--warning)">
      <LabeledSwitch
        label="التحديث الإجباري مفعّل"
        value={isForceUpdate}
        onChange={isSaving ? undefined : switchForceUpdate}
      />
      {isForceUpdate && (
        <div className={styles.fields}>
          <LabeledTextField
            label="الإصدار المستهدف"
            hint="1.2.0"
            value={latestVersion}
            onChange={(value) => change({ latestVersion: value })}
          />
          <LabeledTextField
            label="رابط تحميل APK"
            hint="https://example.com/tavelo.apk"
            value={apkDownloadUrl}
            onChange={(value) => change({ apkDownloadUrl: value })}
          />
          <LabeledTextField
            label="رسالة التحديث"
            hint="تحديث أمني هام مطلوب"
            lines={2}
            value={forceUpdateMessage}
            onChange={(value) => change({ forceUpdateMessage: value })}
          />
          <PrimaryActionButton
            label="حفظ ودفع التحديث"
            icon={SaveIcon}
            color="var(--warning)"
            isLoading={isSaving}
            onTap={() => void saveForceUpdate(true)}
          />
        </div>
      )}
    </SectionCard>
  )
}
