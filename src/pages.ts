import type { ComponentType } from 'react'
import { SplashScreen } from './app/start/SplashScreen.tsx'
import type { Plan } from './core/plans/Plan.ts'

type Nothing = Record<string, never>

/**
 * What each page is opened with. It outlives a reload, so it holds plain values: ids, and a record only where the page
 * must go on with what it was when it was opened.
 */
export interface PageParameters {
  splash: Nothing
  linkReturn: Nothing
  taveloShell: { adminMode: boolean; askForName: boolean }

  auth: Nothing
  /** Where it begins: `pin` when an admin's Google account has just been signed in. */
  adminLogin: { step: 'email' | 'google' | 'pin' }
  secureAccount: Nothing
  passwordResetRequest: Nothing
  /** The link may work no more, or only in the browser in which its user has asked for it. */
  resetPassword: { isExpired: boolean; isFromElsewhere?: boolean }

  accountMenu: Nothing
  about: Nothing
  licenses: Nothing
  fullLicenses: Nothing

  map: Nothing
  houseFullMap: { houseId: string }
  mapPicker: { initialLatitude?: number; initialLongitude?: number; listingType: string; transactionType?: string }
  regionMaps: Nothing

  clientHouses: Nothing
  houseDetail: { houseId: string }
  photoGallery: { images: string[]; initialIndex: number }
  reviews: { houseId: string }
  renterHouses: { ownerId: string; ownerName?: string }

  bookingFlow: { houseId: string }
  clientBookings: Nothing
  renterBookings: Nothing
  renterCalendar: Nothing
  /** Without a booking its owner picks one. */
  bookingQr: { bookingId?: string }
  qrScanner: Nothing

  ownerHome: Nothing
  ownerStats: Nothing
  myListings: Nothing
  addHouse: Nothing
  editHouse: { houseId: string }

  chatsList: { isOwner: boolean }
  chat: {
    otherUserName: string
    ownerId: string
    guestId?: string
    viewerIsOwner: boolean
    roomId?: string
    houseId?: string
    houseTitle?: string
    bookingId?: string
  }
  userSupportChat: { title?: string }
  imageViewer: { imageUrl: string }
  notifications: Nothing

  choosePlan: Nothing
  /** The price stays the one that the owner has paid. The id is that of the request that he will send. */
  renterPayment: { plan: Plan; id: string }
  subscriptionStatus: Nothing

  adminDashboard: Nothing
  adminUsers: Nothing
  adminHub: Nothing
  adminSubs: Nothing
  adminSupportInbox: { chat?: { id: string; userName: string } }
  adminSettings: Nothing
  reports: Nothing
  planPriceManager: Nothing
  mapFileManager: Nothing
  advancedAnalytics: Nothing
  broadcast: Nothing
}

/** What a page hands to whoever opened it. Such a page is not opened again after a reload: nobody waits for it. */
export interface PageResults {
  mapPicker: { latitude: number; longitude: number }
}

export type PageName = keyof PageParameters

interface PageEntry<Name extends PageName> {
  /** What an empty frame shows as long as the page has no screen. */
  readonly title: string
  readonly load?: () => Promise<ComponentType<PageParameters[Name]>>
  /** It is laid over the page as a sheet, and is gone after a reload. */
  readonly isSheet?: true
  /**
   * It takes the whole of a computer's window, as a map, a photo and a list of cards do, and measures out what it holds.
   * Every other page stands in a column in the middle.
   */
  readonly isWide?: true
  readonly handsOver?: Name extends keyof PageResults ? true : never
}

export type PageTable = { readonly [Name in PageName]: PageEntry<Name> }

/** Each page's screen comes with a file of its own, fetched when the page is first opened. */
export const pages: PageTable = {
  splash: { title: 'تافيلو', isWide: true, load: async () => SplashScreen },
  linkReturn: {
    title: 'تافيلو',
    isWide: true,
    load: async () => (await import('./features/auth/LinkReturnPage.tsx')).LinkReturnPage,
  },
  taveloShell: {
    title: 'تافيلو',
    isWide: true,
    load: async () => (await import('./app/shell/TaveloShell.tsx')).TaveloShell,
  },

  auth: {
    title: 'تسجيل الدخول',
    isWide: true,
    load: async () => (await import('./features/auth/AuthScreen.tsx')).AuthScreen,
  },
  adminLogin: {
    title: 'دخول المشرف',
    isWide: true,
    load: async () => (await import('./features/auth/AdminLoginScreen.tsx')).AdminLoginScreen,
  },
  secureAccount: {
    title: 'أمن حسابك',
    isWide: true,
    load: async () => (await import('./features/auth/SecureAccountScreen.tsx')).SecureAccountScreen,
  },
  passwordResetRequest: {
    title: 'نسيت كلمة المرور',
    isWide: true,
    load: async () => (await import('./features/auth/PasswordResetRequestScreen.tsx')).PasswordResetRequestScreen,
  },
  resetPassword: {
    title: 'إعادة التعيين',
    isWide: true,
    load: async () => (await import('./features/auth/ResetPasswordScreen.tsx')).ResetPasswordScreen,
  },

  accountMenu: {
    title: 'الملف',
    isWide: true,
    load: async () => (await import('./features/profile/AccountMenuScreen.tsx')).AccountMenuScreen,
  },
  about: {
    title: 'حول التطبيق',
    load: async () => (await import('./features/about/AboutScreen.tsx')).AboutScreen,
  },
  licenses: {
    title: 'التراخيص والحقوق',
    load: async () => (await import('./features/about/LicensesScreen.tsx')).loadLicensesScreen(),
  },
  fullLicenses: {
    title: 'تراخيص React الكاملة',
    load: async () => (await import('./features/about/FullLicensesScreen.tsx')).loadFullLicensesScreen(),
  },

  map: {
    title: 'الخريطة',
    isWide: true,
    load: async () => (await import('./features/map/MapScreen.tsx')).MapScreen,
  },
  houseFullMap: {
    title: 'الخريطة',
    isWide: true,
    load: async () => (await import('./features/map/house/HouseFullMap.tsx')).HouseFullMap,
  },
  mapPicker: {
    title: 'اختر موقع المنزل',
    isWide: true,
    handsOver: true,
    load: async () => (await import('./features/map/picker/MapPicker.tsx')).MapPicker,
  },
  regionMaps: {
    title: 'خرائط المناطق',
    load: async () => (await import('./features/offline_maps/RegionMapsScreen.tsx')).RegionMapsScreen,
  },

  clientHouses: {
    title: 'المنازل',
    isWide: true,
    load: async () => (await import('./features/catalogue/ClientHousesScreen.tsx')).ClientHousesScreen,
  },
  houseDetail: {
    title: 'المنزل',
    load: async () => (await import('./features/house_detail/HouseDetailScreen.tsx')).HouseDetailScreen,
  },
  photoGallery: {
    title: 'الصور',
    isWide: true,
    load: async () => (await import('./features/house_detail/viewer/PhotoGalleryViewer.tsx')).PhotoGalleryViewer,
  },
  reviews: {
    title: 'المراجعات',
    load: async () => (await import('./features/house_detail/reviews/ReviewsScreen.tsx')).ReviewsScreen,
  },
  renterHouses: {
    title: 'المنازل',
    isWide: true,
    load: async () => (await import('./features/catalogue/RenterHousesScreen.tsx')).RenterHousesScreen,
  },

  bookingFlow: {
    title: 'حجز',
    load: async () => (await import('./features/bookings/BookingFlowScreen.tsx')).BookingFlowScreen,
  },
  clientBookings: {
    title: 'الحجوزات',
    isWide: true,
    load: async () => (await import('./features/bookings/ClientBookings.tsx')).ClientBookings,
  },
  renterBookings: {
    title: 'الحجوزات',
    isWide: true,
    load: async () => (await import('./features/bookings/RenterBookings.tsx')).RenterBookings,
  },
  renterCalendar: {
    title: 'تقويم الحجوزات',
    load: async () => (await import('./features/bookings/RenterCalendar.tsx')).RenterCalendar,
  },
  bookingQr: {
    title: 'رمز QR',
    load: async () => (await import('./features/qr/BookingQrScreen.tsx')).BookingQrScreen,
  },
  qrScanner: {
    title: 'ماسح QR',
    isWide: true,
    load: async () => (await import('./features/qr/QrScannerScreen.tsx')).QrScannerScreen,
  },

  ownerHome: {
    title: 'لوحة التحكم',
    load: async () => (await import('./features/owner_dashboard/home/OwnerHomeScreen.tsx')).OwnerHomeScreen,
  },
  ownerStats: {
    title: 'الإحصائيات',
    load: async () => (await import('./features/owner_dashboard/stats/OwnerStatsScreen.tsx')).OwnerStatsScreen,
  },
  myListings: {
    title: 'قوائمي',
    isWide: true,
    load: async () => (await import('./features/owner_dashboard/my_listings/MyListingsScreen.tsx')).MyListingsScreen,
  },
  addHouse: {
    title: 'إضافة منزل',
    load: async () => (await import('./features/listing_editor/AddHouseScreen.tsx')).AddHouseScreen,
  },
  editHouse: {
    title: 'تعديل القائمة',
    load: async () => (await import('./features/listing_editor/EditHouseScreen.tsx')).EditHouseScreen,
  },

  chatsList: {
    title: 'المحادثات',
    load: async () => (await import('./features/messaging/chats_list/ChatsListScreen.tsx')).ChatsListScreen,
  },
  chat: { title: 'محادثة', load: async () => (await import('./features/messaging/chat/ChatScreen.tsx')).ChatScreen },
  userSupportChat: {
    title: 'فريق الدعم',
    load: async () => (await import('./features/messaging/support/UserSupportChatScreen.tsx')).UserSupportChatScreen,
  },
  imageViewer: {
    title: 'الصورة',
    isWide: true,
    load: async () => (await import('./features/messaging/ImageViewerScreen.tsx')).ImageViewerScreen,
  },
  notifications: {
    title: 'الإشعارات',
    load: async () => (await import('./features/messaging/notifications/NotificationsScreen.tsx')).NotificationsScreen,
  },

  choosePlan: {
    title: 'اختر خطتك',
    isSheet: true,
    load: async () => (await import('./features/plans/ChoosePlanSheet.tsx')).ChoosePlanSheet,
  },
  renterPayment: {
    title: 'الدفع',
    load: async () => (await import('./features/plans/payment/RenterPaymentScreen.tsx')).RenterPaymentScreen,
  },
  subscriptionStatus: {
    title: 'حالة الاشتراك',
    load: async () => (await import('./features/plans/status/SubscriptionStatusScreen.tsx')).SubscriptionStatusScreen,
  },

  adminDashboard: {
    title: 'مركز التحكم',
    load: async () => (await import('./features/admin/figures/AdminDashboard.tsx')).AdminDashboard,
  },
  adminUsers: {
    title: 'المستخدمون',
    load: async () => (await import('./features/admin/users/AdminUsersScreen.tsx')).AdminUsersScreen,
  },
  adminHub: {
    title: 'إجراءات سريعة',
    load: async () => (await import('./features/admin/hub/AdminHubScreen.tsx')).AdminHubScreen,
  },
  adminSubs: {
    title: 'الاشتراكات',
    load: async () => (await import('./features/plans/review/AdminSubsScreen.tsx')).AdminSubsScreen,
  },
  adminSupportInbox: {
    title: 'خدمة الدعم',
    load: async () =>
      (await import('./features/messaging/support_inbox/AdminSupportInboxScreen.tsx')).AdminSupportInboxScreen,
  },
  adminSettings: {
    title: 'الإعدادات',
    load: async () => (await import('./features/plans/settings/AdminSettingsScreen.tsx')).AdminSettingsScreen,
  },
  reports: {
    title: 'البلاغات',
    load: async () => (await import('./features/admin/reports/ReportsScreen.tsx')).ReportsScreen,
  },
  planPriceManager: {
    title: 'مدير الأسعار',
    load: async () => (await import('./features/plans/prices/PlanPriceManagerScreen.tsx')).PlanPriceManagerScreen,
  },
  mapFileManager: {
    title: 'مدير الخرائط',
    load: async () => (await import('./features/offline_maps/manager/MapFileManagerScreen.tsx')).MapFileManagerScreen,
  },
  advancedAnalytics: {
    title: 'تحليلات متقدمة',
    load: async () => (await import('./features/admin/figures/AdvancedAnalyticsScreen.tsx')).AdvancedAnalyticsScreen,
  },
  broadcast: {
    title: 'إشعارات فورية',
    load: async () => (await import('./features/messaging/broadcast/BroadcastScreen.tsx')).BroadcastScreen,
  },
}
