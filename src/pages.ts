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
  readonly load: () => Promise<ComponentType<PageParameters[Name]>>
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
  splash: { isWide: true, load: async () => SplashScreen },
  linkReturn: {
    isWide: true,
    load: async () => (await import('./features/auth/LinkReturnPage.tsx')).LinkReturnPage,
  },
  taveloShell: {
    isWide: true,
    load: async () => (await import('./app/shell/TaveloShell.tsx')).TaveloShell,
  },

  auth: {
    isWide: true,
    load: async () => (await import('./features/auth/AuthScreen.tsx')).AuthScreen,
  },
  adminLogin: {
    isWide: true,
    load: async () => (await import('./features/auth/AdminLoginScreen.tsx')).AdminLoginScreen,
  },
  secureAccount: {
    isWide: true,
    load: async () => (await import('./features/auth/SecureAccountScreen.tsx')).SecureAccountScreen,
  },
  passwordResetRequest: {
    isWide: true,
    load: async () => (await import('./features/auth/PasswordResetRequestScreen.tsx')).PasswordResetRequestScreen,
  },
  resetPassword: {
    isWide: true,
    load: async () => (await import('./features/auth/ResetPasswordScreen.tsx')).ResetPasswordScreen,
  },

  accountMenu: {
    isWide: true,
    load: async () => (await import('./features/profile/AccountMenuScreen.tsx')).AccountMenuScreen,
  },
  about: {
    load: async () => (await import('./features/about/AboutScreen.tsx')).AboutScreen,
  },
  licenses: {
    load: async () => (await import('./features/about/LicensesScreen.tsx')).loadLicensesScreen(),
  },
  fullLicenses: {
    load: async () => (await import('./features/about/FullLicensesScreen.tsx')).loadFullLicensesScreen(),
  },

  map: {
    isWide: true,
    load: async () => (await import('./features/map/MapScreen.tsx')).MapScreen,
  },
  houseFullMap: {
    isWide: true,
    load: async () => (await import('./features/map/house/HouseFullMap.tsx')).HouseFullMap,
  },
  mapPicker: {
    isWide: true,
    handsOver: true,
    load: async () => (await import('./features/map/picker/MapPicker.tsx')).MapPicker,
  },
  regionMaps: {
    load: async () => (await import('./features/offline_maps/RegionMapsScreen.tsx')).RegionMapsScreen,
  },

  clientHouses: {
    isWide: true,
    load: async () => (await import('./features/catalogue/ClientHousesScreen.tsx')).ClientHousesScreen,
  },
  houseDetail: {
    load: async () => (await import('./features/house_detail/HouseDetailScreen.tsx')).HouseDetailScreen,
  },
  photoGallery: {
    isWide: true,
    load: async () => (await import('./features/house_detail/viewer/PhotoGalleryViewer.tsx')).PhotoGalleryViewer,
  },
  reviews: {
    load: async () => (await import('./features/house_detail/reviews/ReviewsScreen.tsx')).ReviewsScreen,
  },
  renterHouses: {
    isWide: true,
    load: async () => (await import('./features/catalogue/RenterHousesScreen.tsx')).RenterHousesScreen,
  },

  bookingFlow: {
    load: async () => (await import('./features/bookings/BookingFlowScreen.tsx')).BookingFlowScreen,
  },
  clientBookings: {
    isWide: true,
    load: async () => (await import('./features/bookings/ClientBookings.tsx')).ClientBookings,
  },
  renterBookings: {
    isWide: true,
    load: async () => (await import('./features/bookings/RenterBookings.tsx')).RenterBookings,
  },
  renterCalendar: {
    load: async () => (await import('./features/bookings/RenterCalendar.tsx')).RenterCalendar,
  },
  bookingQr: {
    load: async () => (await import('./features/qr/BookingQrScreen.tsx')).BookingQrScreen,
  },
  qrScanner: {
    isWide: true,
    load: async () => (await import('./features/qr/QrScannerScreen.tsx')).QrScannerScreen,
  },

  ownerHome: {
    load: async () => (await import('./features/owner_dashboard/home/OwnerHomeScreen.tsx')).OwnerHomeScreen,
  },
  ownerStats: {
    load: async () => (await import('./features/owner_dashboard/stats/OwnerStatsScreen.tsx')).OwnerStatsScreen,
  },
  myListings: {
    isWide: true,
    load: async () => (await import('./features/owner_dashboard/my_listings/MyListingsScreen.tsx')).MyListingsScreen,
  },
  addHouse: {
    load: async () => (await import('./features/listing_editor/AddHouseScreen.tsx')).AddHouseScreen,
  },
  editHouse: {
    load: async () => (await import('./features/listing_editor/EditHouseScreen.tsx')).EditHouseScreen,
  },

  chatsList: {
    load: async () => (await import('./features/messaging/chats_list/ChatsListScreen.tsx')).ChatsListScreen,
  },
  chat: { load: async () => (await import('./features/messaging/chat/ChatScreen.tsx')).ChatScreen },
  userSupportChat: {
    load: async () => (await import('./features/messaging/support/UserSupportChatScreen.tsx')).UserSupportChatScreen,
  },
  imageViewer: {
    isWide: true,
    load: async () => (await import('./features/messaging/ImageViewerScreen.tsx')).ImageViewerScreen,
  },
  notifications: {
    load: async () => (await import('./features/messaging/notifications/NotificationsScreen.tsx')).NotificationsScreen,
  },

  choosePlan: {
    isSheet: true,
    load: async () => (await import('./features/plans/ChoosePlanSheet.tsx')).ChoosePlanSheet,
  },
  renterPayment: {
    load: async () => (await import('./features/plans/payment/RenterPaymentScreen.tsx')).RenterPaymentScreen,
  },
  subscriptionStatus: {
    load: async () => (await import('./features/plans/status/SubscriptionStatusScreen.tsx')).SubscriptionStatusScreen,
  },

  adminDashboard: {
    load: async () => (await import('./features/admin/figures/AdminDashboard.tsx')).AdminDashboard,
  },
  adminUsers: {
    load: async () => (await import('./features/admin/users/AdminUsersScreen.tsx')).AdminUsersScreen,
  },
  adminHub: {
    load: async () => (await import('./features/admin/hub/AdminHubScreen.tsx')).AdminHubScreen,
  },
  adminSubs: {
    load: async () => (await import('./features/plans/review/AdminSubsScreen.tsx')).AdminSubsScreen,
  },
  adminSupportInbox: {
    load: async () =>
      (await import('./features/messaging/support_inbox/AdminSupportInboxScreen.tsx')).AdminSupportInboxScreen,
  },
  adminSettings: {
    load: async () => (await import('./features/plans/settings/AdminSettingsScreen.tsx')).AdminSettingsScreen,
  },
  reports: {
    load: async () => (await import('./features/admin/reports/ReportsScreen.tsx')).ReportsScreen,
  },
  planPriceManager: {
    load: async () => (await import('./features/plans/prices/PlanPriceManagerScreen.tsx')).PlanPriceManagerScreen,
  },
  mapFileManager: {
    load: async () => (await import('./features/offline_maps/manager/MapFileManagerScreen.tsx')).MapFileManagerScreen,
  },
  advancedAnalytics: {
    load: async () => (await import('./features/admin/figures/AdvancedAnalyticsScreen.tsx')).AdvancedAnalyticsScreen,
  },
  broadcast: {
    load: async () => (await import('./features/messaging/broadcast/BroadcastScreen.tsx')).BroadcastScreen,
  },
}
