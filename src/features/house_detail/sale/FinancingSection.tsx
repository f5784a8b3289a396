import BankIcon from '~icons/ic/round-account-balance'
import PaymentIcon from '~icons/ic/round-payment'
import { SectionCard } from '../../../app/widgets/cards/SectionCard.tsx'
import type { House } from '../../../core/houses/House.ts'
import { DetailLine } from './DetailLine.tsx'

export function FinancingSection({ house: { bankLoanEligible, installmentAvailable } }: { house: House }) {
  if (!bankLoanEligible && !installmentAvailable) return null
  return (
    <SectionCard title="القابلية المالية" icon={BankIcon} color="var(--success)">
      {bankLoanEligible && (
        <DetailLine icon={BankIcon} color="var(--success)">
          يقبل القرض البنكي
        </DetailLine>
      )}
      {installmentAvailable && (
        <DetailLine icon={PaymentIcon} color="var(--success)">
          متاح بالتقسيط
        </DetailLine>
      )}
    </SectionCard>
  )
}
