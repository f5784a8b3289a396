import CheckIcon from '~icons/ic/round-check'
import ChosenIcon from '~icons/ic/round-check-circle'
import look from '../../../app/theme/look.module.css'
import type { PaymentMethod } from '../../../core/plans/SubscriptionRequest.ts'
import type { AppConfig } from '../../../core/settings/AppConfig.ts'
import styles from './MethodCards.module.css'
import { transferAccount, transferMethods } from './transferMethods.ts'

interface MethodCardsProps {
  config: AppConfig | undefined
  chosen: PaymentMethod
  onChoose: (method: PaymentMethod) => void
}

const methods = Object.keys(transferMethods) as PaymentMethod[]

export function MethodCards({ config, chosen, onChoose }: MethodCardsProps) {
  return (
    <div className={styles.cards} role="radiogroup" aria-label="طرق الدفع">
      {methods.map((method) => {
        const { title, icon: MethodIcon, color } = transferMethods[method]
        const { number, holder } = transferAccount(method, config)
        const isChosen = method === chosen
        return (
          // biome-ignore lint/a11y/useSemanticElements: a card is drawn freely
          <button
            key={method}
            type="button"
            role="radio"
            aria-checked={isChosen}
            className={styles.card}
            style={{ '--accent': color }}
            onClick={() => onChoose(method)}
          >
            <span className={styles.mark}>{isChosen && <CheckIcon width={16} height={16} />}</span>
            <span className={look.iconBox}>
              <MethodIcon width={18} height={18} />
            </span>
            <span className={styles.words}>
              <strong>{title}</strong>
              <span className={styles.account}>
                <bdi>{number || '—'}</bdi> — <bdi>{holder || '—'}</bdi>
              </span>
            </span>
            {isChosen && <ChosenIcon className={styles.chosen} width={20} height={20} />}
          </button>
        )
      })}
    </div>
  )
}
