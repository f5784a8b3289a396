/*
 * Renders samples of the messaging widgets: chat bubbles, a phone card, a booking card, a price
 * calculator and an image viewer. The senders, the long text and the house are module constants
 * made once at load, and the component spreads the senders into the bubbles. The calculator is
 * built only when its button is pressed, and the dialog hands it the function that closes it.
 */
import housePicture from '../../../backend/demo/pictures/algiers-casbah-1.webp'
import { showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import { openDialog } from '../../app/navigation/openSheet.ts'
import look from '../../app/theme/look.module.css'
import { House } from '../../core/houses/House.ts'
import { addDays } from '../../core/tools/days.ts'
import { ChatBubble } from '../../features/messaging/bubbles/ChatBubble.tsx'
import { PhoneExchangeCard } from '../../features/messaging/bubbles/PhoneExchangeCard.tsx'
import { BookingRequestCard } from '../../features/messaging/chat/BookingRequestCard.tsx'
import { ImageViewerScreen } from '../../features/messaging/ImageViewerScreen.tsx'
import { PriceCalculator } from '../../features/messaging/price_calculator/PriceCalculator.tsx'
import { Example } from '../Example.tsx'

export const title = 'Messages'

const long = 'السلام عليكم، نحن عائلتان من سطيف ونبحث عن بيت قريب من البحر لأسبوع كامل.\nهل المسبح محاط بسياج؟'
/**
 * The time is worked out at load with an offset of -1, while the client's time is the moment of
 * loading itself, so the two sides show different times. Neither moves on until the page is
 * reloaded.
 */
const owner = { sideColor: 'var(--secondary)', roleLabel: 'مالك', time: addDays(new Date(), -1) }
/**
 * The bubbles spread this first, so a prop written after it wins. The last bubble sets time to
 * undefined in that way and shows the case without a time.
 */
const client = { sideColor: 'var(--primary)', roleLabel: 'عميل', time: new Date() }
const other = { name: 'عبد الرحمان بن عبد القادر الزواوي', photoUrl: null }
/**
 * Holds only the pricing and rental fields, under the snake case keys that fromJson is given.
 */
const house = House.fromJson({
  price: 3000,
  pricing_mode: 'perExtraPerson',
  extra_people_after: 1,
  extra_charge: 500,
  minimum_stay_days: 3,
  price_negotiable: true,
  rental_rules: 'ممنوع التدخين.\nالهدوء بعد العاشرة ليلاً.',
})

export default function Messages() {
  return (
    <>
      <Example name="ChatBubble">
        <ChatBubble {...client} isMine text={long} onLongPress={() => showSuccessSnackBar('ضغطة طويلة')} />
        <ChatBubble
          {...owner}
          isMine={false}
          text="وعليكم السلام"
          senderName={other.name}
          avatarUser={other}
          isEdited
        />
        <ChatBubble {...client} isMine time={undefined} text="مطمئن" />
      </Example>
      <Example name="PhoneExchangeCard">
        <PhoneExchangeCard phone="+213 550 12 34 56" />
        <PhoneExchangeCard phone="" />
      </Example>
      <Example name="BookingRequestCard without its booking">
        <BookingRequestCard
          bookingId=""
          text={'📅 Booking request: فيلا الكورنيش\nMar 3 – Mar 7\n4 guests · from الجزائر · 32000DA total'}
          houseTitle={null}
          isOwner
        />
      </Example>
      <Example name="PriceCalculator">
        <button
          type="button"
          className={look.filledButton}
          onClick={() => void openDialog((close) => <PriceCalculator house={house} close={close} />)}
        >
          حاسبة الأسعار
        </button>
      </Example>
      <Example name="ImageViewerScreen">
        <div style={{ height: 300 }}>
          <ImageViewerScreen imageUrl={new URL(housePicture, location.href).href} />
        </div>
      </Example>
    </>
  )
}
