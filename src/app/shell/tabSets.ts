import type { ComponentType, SVGProps } from 'react'
import AddHomeIcon from '~icons/ic/round-add-home'
import BoltIcon from '~icons/ic/round-bolt'
import BookingIcon from '~icons/ic/round-book-online'
import CalendarIcon from '~icons/ic/round-calendar-month'
import MembershipIcon from '~icons/ic/round-card-membership'
import ChatIcon from '~icons/ic/round-chat-bubble'
import DashboardIcon from '~icons/ic/round-dashboard'
import AdminDashboardIcon from '~icons/ic/round-dashboard-customize'
import HousesIcon from '~icons/ic/round-holiday-village'
import ManageAccountIcon from '~icons/ic/round-manage-accounts'
import MapIcon from '~icons/ic/round-map'
import PeopleIcon from '~icons/ic/round-people'
import PersonIcon from '~icons/ic/round-person'
import QrCodeIcon from '~icons/ic/round-qr-code-2'
import ScannerIcon from '~icons/ic/round-qr-code-scanner'
import SettingsIcon from '~icons/ic/round-settings'
import SupportIcon from '~icons/ic/round-support-agent'
import type { PageAddress } from '../navigation/pageContent.ts'

export interface Tab {
  readonly label: string
  readonly icon: ComponentType<SVGProps<SVGSVGElement>>
  readonly color: string
  readonly page: PageAddress
  readonly badge?: 'messages' | 'profile'
  /** The tab opens its page over the shell instead of within it. */
  readonly opensPage?: boolean
  /** The page has a map or a bar of its own behind the tab bar. */
  readonly reachesEdge?: boolean
}

interface TabSet {
  readonly accentColor: string
  readonly tabs: readonly Tab[]
}

const page = (name: PageAddress['name'], parameters = {}): PageAddress => ({ name, parameters })

const client: TabSet = {
  accentColor: 'var(--primary)',
  tabs: [
    { label: 'الخريطة', icon: MapIcon, color: 'var(--primary)', page: page('map'), reachesEdge: true },
    { label: 'المنازل', icon: HousesIcon, color: 'var(--secondary)', page: page('clientHouses') },
    {
      label: 'المحادثات',
      icon: ChatIcon,
      color: 'var(--success)',
      page: page('chatsList', { isOwner: false }),
      badge: 'messages',
    },
    { label: 'ماسح QR', icon: ScannerIcon, color: 'var(--success)', page: page('qrScanner'), opensPage: true },
    { label: 'الحجوزات', icon: CalendarIcon, color: 'var(--warning)', page: page('clientBookings') },
    { label: 'الملف', icon: PersonIcon, color: 'var(--primary)', page: page('accountMenu'), badge: 'profile' },
  ],
}

const owner: TabSet = {
  accentColor: 'var(--secondary)',
  tabs: [
    { label: 'لوحة التحكم', icon: DashboardIcon, color: 'var(--primary)', page: page('ownerHome') },
    { label: 'إضافة', icon: AddHomeIcon, color: 'var(--secondary)', page: page('addHouse'), reachesEdge: true },
    { label: 'رمز QR', icon: QrCodeIcon, color: 'var(--gold)', page: page('bookingQr') },
    { label: 'الحجوزات', icon: BookingIcon, color: 'var(--gold)', page: page('renterBookings') },
    {
      label: 'الرسائل',
      icon: ChatIcon,
      color: 'var(--warning)',
      page: page('chatsList', { isOwner: true }),
      badge: 'messages',
    },
    { label: 'الملف', icon: ManageAccountIcon, color: 'var(--primary)', page: page('accountMenu'), badge: 'profile' },
  ],
}

const admin: TabSet = {
  accentColor: 'var(--gold)',
  tabs: [
    { label: 'لوحة التحكم', icon: AdminDashboardIcon, color: 'var(--gold)', page: page('adminDashboard') },
    { label: 'المستخدمون', icon: PeopleIcon, color: 'var(--primary)', page: page('adminUsers') },
    { label: 'إجراءات', icon: BoltIcon, color: 'var(--gold)', page: page('adminHub') },
    { label: 'الاشتراكات', icon: MembershipIcon, color: 'var(--warning)', page: page('adminSubs') },
    { label: 'الدعم', icon: SupportIcon, color: 'var(--primary)', page: page('adminSupportInbox') },
    { label: 'الإعدادات', icon: SettingsIcon, color: 'var(--violet)', page: page('adminSettings') },
  ],
}

export const tabSets = { client, owner, admin }

const placeOf = ({ tabs }: TabSet, name: PageAddress['name']) => tabs.findIndex(({ page }) => page.name === name)

/** The tabs that screens lead to, by their place in the bar. */
export const housesTab = placeOf(client, 'clientHouses')
export const staysTab = placeOf(client, 'clientBookings')
export const ownerHomeTab = placeOf(owner, 'ownerHome')
export const newListingTab = placeOf(owner, 'addHouse')
