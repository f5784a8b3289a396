/*
 * Shows the widgets for a stay: date tiles, price breakdowns, action tiles in a card, round icon
 * buttons and dialog buttons. It keeps no state, so each look comes from fixed props and nothing
 * changes on a tap. Variants of one widget stand next to each other, in the order that the name of
 * their example gives.
 */
import PlusIcon from '~icons/ic/round-add'
import ChatIcon from '~icons/ic/round-chat-bubble'
import CheckIcon from '~icons/ic/round-check'
import MinusIcon from '~icons/ic/round-remove'
import { BookingDialogButton } from '../../app/widgets/buttons/BookingDialogButton.tsx'
import { RoundIconButton } from '../../app/widgets/buttons/RoundIconButton.tsx'
import { TintedActionTile } from '../../app/widgets/buttons/TintedActionTile.tsx'
import { AccentCard } from '../../app/widgets/cards/AccentCard.tsx'
import { DateTile } from '../../app/widgets/stay/DateTile.tsx'
import { PriceBreakdown } from '../../app/widgets/stay/PriceBreakdown.tsx'
import { QuickTileRows } from '../../app/widgets/tiles/QuickTileRows.tsx'
import { Example } from '../Example.tsx'

export const title = 'Stays'

/**
 * Shared by the buttons that should look ready without doing anything. It cannot simply be dropped
 * from them, because a missing onTap is what makes the last dialog button the disabled one.
 */
const nothing = () => {}

/**
 * Busy and disabled are separate cases: the busy dialog button still has its handler and sets
 * isLoading, while the disabled one has neither.
 */
export default function Stay() {
  // The totals are written by hand and have to agree with the nightly price: 1 × 9900 = 9900 and 3
  // × 12300 = 36900. Whoever changes the nights or the price must change the total too.
  return (
    <>
      <Example name="DateTile: filled, awaiting, neither">
        <QuickTileRows columns={3}>
          <DateTile label="الوصول" value="5/3/2026" isFilled isAwaiting={false} />
          <DateTile label="المغادرة" value="اختر تاريخاً" isFilled={false} isAwaiting />
          <DateTile label="المغادرة" value="اختر تاريخاً" isFilled={false} isAwaiting={false} />
        </QuickTileRows>
      </Example>
      <Example name="PriceBreakdown: one night, several">
        <PriceBreakdown nights={1} total={9900} pricePerNight={9900} currency="د.ج" />
        <PriceBreakdown nights={3} total={36900} pricePerNight={12300} currency="€" />
      </Example>
      <Example name="AccentCard with TintedActionTile">
        <AccentCard color="var(--primary)">
          <QuickTileRows columns={2}>
            <TintedActionTile label="محادثة" icon={ChatIcon} color="var(--primary)" onTap={nothing} />
            <TintedActionTile label="تم" icon={CheckIcon} color="var(--success)" onTap={nothing} />
          </QuickTileRows>
        </AccentCard>
      </Example>
      <Example name="RoundIconButton">
        <div style={{ display: 'flex', gap: 16 }}>
          <RoundIconButton icon={MinusIcon} label="أقل" onTap={nothing} />
          <RoundIconButton icon={PlusIcon} label="أكثر" onTap={nothing} />
        </div>
      </Example>
      <Example name="BookingDialogButton: quiet, coloured, busy, disabled">
        <QuickTileRows columns={2}>
          <BookingDialogButton label="تراجع" color="var(--text-muted)" onTap={nothing} />
          <BookingDialogButton label="حذف" color="var(--error)" onTap={nothing} />
          <BookingDialogButton label="حذف" color="var(--error)" isLoading onTap={nothing} />
          <BookingDialogButton label="حذف" color="var(--error)" />
        </QuickTileRows>
      </Example>
    </>
  )
}
