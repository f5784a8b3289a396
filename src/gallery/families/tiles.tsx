/*
 * Lays out buttons, cards, tiles, user text, gradients and colour dots, grouped into named
 * examples. Most taps end in one shared handler that shows a snack bar, while one button opens a
 * dialog card instead. The only state is the value of a switch. The other variants come from props
 * alone: isLoading for busy, a missing onTap for disabled, and an undefined count for a number
 * that is not known yet.
 */
import { useState } from 'react'
import AddHomeIcon from '~icons/ic/round-add-home'
import CalendarIcon from '~icons/ic/round-calendar-month'
import CheckIcon from '~icons/ic/round-check-circle'
import ClearIcon from '~icons/ic/round-close'
import ListIcon from '~icons/ic/round-home-work'
import MapIcon from '~icons/ic/round-map'
import BellIcon from '~icons/ic/round-notifications'
import QrIcon from '~icons/ic/round-qr-code-2'
import StarIcon from '~icons/ic/round-star'
import { showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { openDialog } from '../../app/navigation/openSheet.ts'
import { ColourSwatchDot } from '../../app/theme/ColourSwatchDot.tsx'
import { GradientIcon } from '../../app/theme/GradientIcon.tsx'
import { GradientText } from '../../app/theme/GradientText.tsx'
import { ActionButton } from '../../app/widgets/buttons/ActionButton.tsx'
import { ConfirmActionButton } from '../../app/widgets/buttons/ConfirmActionButton.tsx'
import { DangerOutlineButton } from '../../app/widgets/buttons/DangerOutlineButton.tsx'
import { DeleteAccountButton } from '../../app/widgets/buttons/DeleteAccountButton.tsx'
import { LogoutButton } from '../../app/widgets/buttons/LogoutButton.tsx'
import { PrimaryActionButton } from '../../app/widgets/buttons/PrimaryActionButton.tsx'
import { DialogCard } from '../../app/widgets/cards/DialogCard.tsx'
import { SectionCard } from '../../app/widgets/cards/SectionCard.tsx'
import { IconCircle } from '../../app/widgets/IconCircle.tsx'
import { LabeledSwitch } from '../../app/widgets/selectors/LabeledSwitch.tsx'
import { CountTiles } from '../../app/widgets/tiles/CountTiles.tsx'
import { InfoTile } from '../../app/widgets/tiles/InfoTile.tsx'
import { MenuSectionHeader } from '../../app/widgets/tiles/MenuSectionHeader.tsx'
import { MenuTile } from '../../app/widgets/tiles/MenuTile.tsx'
import { OwnerQuickActionTile } from '../../app/widgets/tiles/OwnerQuickActionTile.tsx'
import { QuickAccessTile } from '../../app/widgets/tiles/QuickAccessTile.tsx'
import { QuickTileRows } from '../../app/widgets/tiles/QuickTileRows.tsx'
import { UserText } from '../../app/widgets/UserText.tsx'
import { Example } from '../Example.tsx'

export const title = 'Buttons, cards and tiles'

/**
 * Stands outside the component because it needs none of its state, so the widgets get the same
 * function on each render. The message makes it visible that a tap got through, and that the busy
 * and disabled variants can be compared with the ready one.
 */
const done = () => showSuccessSnackBar('تم')
/**
 * Reused as a card title, tile title, subtitle and dialog text. It is much longer than the other
 * labels, so it shows how each of those places wraps or cuts a text that does not fit.
 */
const longText = 'منزل عبد الرحمان بن عبد القادر المطل على كورنيش جيجل'

/**
 * Opens the sample dialog from the last example. It needs nothing from the component, so it can be
 * handed over directly as a tap handler.
 */
function openCard(): void {
  // The dialog passes its own close function to this builder, and the card's button takes it as
  // onTap, so pressing the button ends the dialog. The void marks that nothing here waits for the
  // outcome.
  void openDialog((close) => (
    <DialogCard>
      <IconCircle icon={StarIcon} color="var(--gold)" />
      <p style={{ marginBlock: 16 }}>{longText}</p>
      <ActionButton label="حسناً" icon={CheckIcon} onTap={close} />
    </DialogCard>
  ))
}

/**
 * Two of the grids hold five items on purpose of their column counts: five buttons in two columns
 * and five quick tiles in four columns both leave a last row that is not full. Three of the quick
 * tiles carry the counts 7, 42 and 100, so that one, two and three digits can be compared, and the
 * other two pass no count.
 */
export default function Tiles() {
  // Drives only the first of the two labelled switches. The second has a constant value and no
  // onChange, so it stays on whatever happens here.
  const [isOn, setIsOn] = useState(true)
  // The user texts mix scripts and lengths: French that starts with a digit, Arabic that starts
  // with Latin letters, and a phrase of 12 characters repeated 12 times. That last one has 144
  // characters against a limit of two lines. Each text is also its own React key, so a further
  // sample must differ from these. The first gradient icon relies on the default colours and the
  // second sets both ends.
  return (
    <>
      <Example name="CountTiles: counted, not known yet">
        <CountTiles
          tiles={[
            { label: 'مقبول', icon: CheckIcon, color: 'var(--success)', count: 12 },
            { label: 'قيد الانتظار', icon: CalendarIcon, color: 'var(--warning)', count: undefined },
          ]}
        />
      </Example>
      <Example name="PrimaryActionButton: ready, busy, disabled">
        <PrimaryActionButton label="تأكيد" icon={CheckIcon} onTap={done} />
        <PrimaryActionButton label="تأكيد" icon={CheckIcon} isLoading onTap={done} />
        <PrimaryActionButton label="تأكيد" icon={CheckIcon} />
      </Example>
      <Example name="ActionButton: ready, busy, disabled; DangerOutlineButton: ready, disabled">
        <QuickTileRows columns={2}>
          <ActionButton label="قبول" icon={CheckIcon} color="var(--success)" onTap={done} />
          <DangerOutlineButton label="رفض" icon={ClearIcon} onTap={done} />
          <ActionButton label="قبول" icon={CheckIcon} color="var(--success)" isLoading onTap={done} />
          <DangerOutlineButton label="رفض" icon={ClearIcon} />
          <ActionButton label="قبول" icon={CheckIcon} color="var(--success)" />
        </QuickTileRows>
      </Example>
      <Example name="ConfirmActionButton, LogoutButton, DeleteAccountButton">
        <ConfirmActionButton label="نعم، تأكيد" color="var(--success)" onTap={done} />
        <LogoutButton onTap={done} />
        <DeleteAccountButton onTap={done} />
      </Example>
      <Example name="SectionCard with InfoTile; SectionCard without a title, with LabeledSwitch">
        <SectionCard title={longText} icon={ListIcon} color="var(--secondary)">
          <InfoTile icon={MapIcon} title="الخريطة" onTap={done} />
          <InfoTile icon={BellIcon} title={longText} subtitle="جيجل · منذ 5 دقائق" color="var(--gold)" trailing="7" />
        </SectionCard>
        <SectionCard>
          <LabeledSwitch label="قابل للتفاوض" value={isOn} onChange={setIsOn} color="var(--success)" />
          <LabeledSwitch label="لا يتغير" value />
        </SectionCard>
      </Example>
      <Example name="QuickAccessTile: counts 0, 7, 42, 100, in QuickTileRows">
        <MenuSectionHeader icon={StarIcon} title="وصول سريع" color="var(--primary)" />
        <QuickTileRows columns={4}>
          <QuickAccessTile icon={ListIcon} label="إعلاناتي" color="var(--primary)" onTap={done} />
          <QuickAccessTile icon={StarIcon} label="الاشتراكات" color="var(--secondary)" count={7} onTap={done} />
          <QuickAccessTile icon={BellIcon} label="الإشعارات" color="var(--gold)" count={42} onTap={done} />
          <QuickAccessTile icon={MapIcon} label="الخرائط" color="var(--success)" count={100} onTap={done} />
          <QuickAccessTile icon={MapIcon} label="الخرائط" color="var(--success)" onTap={done} />
        </QuickTileRows>
      </Example>
      <Example name="MenuTile">
        <MenuTile icon={ListIcon} title={longText} subtitle={longText} accentColor="var(--secondary)" onTap={done} />
        <MenuTile icon={MapIcon} title="الخرائط" accentColor="var(--primary)" onTap={done} />
      </Example>
      <Example name="OwnerQuickActionTile">
        <QuickTileRows columns={3}>
          <OwnerQuickActionTile icon={AddHomeIcon} label="إضافة منزل" color="var(--primary)" onTap={done} />
          <OwnerQuickActionTile icon={QrIcon} label="رمز QR" color="var(--gold)" onTap={done} />
          <OwnerQuickActionTile icon={CalendarIcon} label="التقويم" color="var(--warning)" onTap={done} />
        </QuickTileRows>
      </Example>
      <Example name="UserText">
        {['3 pièces à louer, 100 m du port', 'F3 للكراء في وهران', 'Très calme. '.repeat(12)].map((text) => (
          <UserText key={text} as="p" lines={2} text={text} />
        ))}
      </Example>
      <Example name="DialogCard with IconCircle; GradientText, GradientIcon, ColourSwatchDot">
        <ActionButton label="بطاقة حوار" icon={StarIcon} color="var(--gold)" onTap={openCard} />
        <div style={{ display: 'flex', alignItems: 'center', gap: 8, fontWeight: 700 }}>
          <GradientIcon icon={StarIcon} size={26} />
          <GradientIcon icon={CheckIcon} size={26} from="var(--success)" to="var(--primary)" />
          <GradientText>ياسمين بن عبد الرحمان</GradientText>
          <ColourSwatchDot color="#121212" />
          <ColourSwatchDot color="#FFFFFF" />
          <ColourSwatchDot color="var(--primary)" />
        </div>
      </Example>
    </>
  )
}
