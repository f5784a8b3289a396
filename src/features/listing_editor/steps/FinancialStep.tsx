import BankIcon from '~icons/ic/round-account-balance'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import { SwitchRow } from '../parts/SwitchRow.tsx'
import form from './form.module.css'
import type { StepProps } from './StepProps.ts'

/** The step for the ways in which a buyer may pay. */
export const FinancialStep = ({ draft, change }: StepProps) => (
  <SectionCard title="المعلومات المالية" icon={BankIcon} color="var(--success)">
    <div className={form.fields}>
      <SwitchRow label="قابل للقرض البنكي" isOn={draft.bankLoan} onChange={(bankLoan) => change({ bankLoan })} />
      {draft.listingType === 'land' ? (
        <SwitchRow
          label="قابلة للتقسيم"
          isOn={draft.subdividable}
          onChange={(subdividable) => change({ subdividable })}
        />
      ) : (
        <SwitchRow label="يتوفر التقسيط" isOn={draft.installment} onChange={(installment) => change({ installment })} />
      )}
      <SwitchRow
        label="السعر قابل للتفاوض"
        isOn={draft.priceNegotiable}
        onChange={(priceNegotiable) => change({ priceNegotiable })}
      />
    </div>
  </SectionCard>
)
