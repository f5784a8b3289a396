import CalculateIcon from '~icons/ic/round-calculate'
import ExtraGuestsIcon from '~icons/ic/round-group-add'
import InfoIcon from '~icons/ic/round-info'
import NoFeesIcon from '~icons/ic/round-money-off'
import PreviewIcon from '~icons/ic/round-preview'
import CheckedIcon from '~icons/ic/round-radio-button-checked'
import EmptyIcon from '~icons/ic/round-radio-button-unchecked'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { currencySymbolFor } from '../../../core/houses/prices.ts'
import { counted } from '../../../core/tools/counted.ts'
import choice from '../parts/Choice.module.css'
import { NumberField } from '../parts/NumberField.tsx'
import { SwitchRow } from '../parts/SwitchRow.tsx'
import form from './form.module.css'
import styles from './PriceStep.module.css'
import { pricePreview } from './pricePreview.ts'
import type { StepProps } from './StepProps.ts'

const modes = [
  {
    value: 'noFees',
    title: 'بدون رسوم إضافية',
    description: 'السعر ثابت بغض النظر عن عدد العملاء',
    example: (symbol: string) => `3,000 ${symbol}/ليلة فقط — بدون أي رسوم إضافية`,
    icon: NoFeesIcon,
  },
  {
    value: 'perExtraPerson',
    title: 'السعر + رسوم الإضافيين',
    description: 'الإجمالي = السعر الأساسي + (رسوم × العملاء الإضافيين)',
    example: (symbol: string) => `3,000 + (500 × 2) = 4,000 ${symbol}`,
    icon: ExtraGuestsIcon,
  },
]

/** The step for the price of a night, and what larger groups pay on top. */
export function PriceStep(step: StepProps) {
  const { draft, change } = step
  const symbol = currencySymbolFor(draft.country)
  const { guests, total } = pricePreview(draft)
  return (
    <div className={styles.page}>
      <SectionCard color="var(--gold)">
        <div className={form.fields}>
          <NumberField {...step} name="price" label={`السعر في الليلة (${symbol})`} hint="3500" />
          <SwitchRow
            label="قابل للتفاوض"
            isOn={draft.priceNegotiable}
            onChange={(priceNegotiable) => change({ priceNegotiable })}
          />
        </div>
      </SectionCard>
      <SectionCard title="نوع تسعير العملاء" icon={CalculateIcon} color="var(--warning)">
        <div className={form.fields}>
          <p className={styles.hint}>
            <InfoIcon width={16} height={16} />
            اختر كيفية احتساب السعر مع عدد العملاء
          </p>
          <div className={choice.list} role="radiogroup" aria-label="نوع تسعير العملاء">
            {modes.map(({ value, title, description, example, icon: Icon }) => {
              const isChosen = value === draft.pricingMode
              const Mark = isChosen ? CheckedIcon : EmptyIcon
              return (
                // biome-ignore lint/a11y/useSemanticElements: the whole card is the button
                <button
                  key={value}
                  type="button"
                  role="radio"
                  aria-checked={isChosen}
                  className={styles.mode}
                  onClick={() => change({ pricingMode: value })}
                >
                  <span className={choice.icon}>
                    <Icon width={18} height={18} />
                  </span>
                  <span className={styles.texts}>
                    <strong>{title}</strong>
                    <small>{description}</small>
                    <span className={styles.example}>مثال: {example(symbol)}</span>
                  </span>
                  <Mark width={20} height={20} className={choice.mark} />
                </button>
              )
            })}
          </div>
          {draft.pricingMode === 'perExtraPerson' && (
            <div className={form.pair}>
              <NumberField {...step} name="extraCharge" label={`رسوم العميل الإضافي (${symbol})`} hint="500" />
              <NumberField {...step} name="extraPeopleAfter" label="الحد المسموح بدون رسوم" hint="5" />
            </div>
          )}
          <output className={styles.preview}>
            <small>
              <PreviewIcon width={16} height={16} />
              {`معاينة الحساب (${counted(guests, 'عميل')})`}
            </small>
            <span className={styles.total}>{total}</span>
          </output>
        </div>
      </SectionCard>
    </div>
  )
}
