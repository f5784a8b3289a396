/*
 * Maps page names to loaders and to flags about how a page is shown. Both entry points hand the
 * table to the navigation, which can read the flags without fetching a screen. Calling load runs a
 * dynamic import, and the module system keeps the result, so a later call does not evaluate the
 * file again. The splash screen is the exception: it is imported statically and is there from the
 * start. A flag that does not apply is left out.
 */
import type { PageTable } from './app/navigation/PageTable.ts'
import { SplashScreen } from './app/start/SplashScreen.tsx'

/** Each page's screen comes with a file of its own, fetched when the page is first opened. */
export const pages: PageTable = {
  splash: { isWide: true, load: async () => SplashScreen },
  linkReturn: {
    isWide: true,
    // The import yields the module object, and the screen is picked from it by its exported name.
    // Renaming the export therefore means changing this line too. The entry point opens this page
    // by its key when a return visit is under way, so the key has to match there as well.
    load: async () => (await import('./features/auth/LinkReturnPage.tsx')).LinkReturnPage,
  },
  taveloShell: {
    isWide: true,
    // If the file cannot be fetched, the import rejects and load rejects with it. Nothing here
    // catches that, so it falls to whoever calls load.
    load: async () => (await import('./app/shell/TaveloShell.tsx')).TaveloShell,
  },

  auth: {
    isWide: true,
    // The path is written out in full in each entry because a bundler finds the files to split off
    // from literal import paths. A helper that built the path from the page name would take that
    // away.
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
    // Calls a function of the module instead of picking a component from it. An async function
    // unwraps a returned promise, so if the function does further loading, the page waits for that
    // as well as for the file.
    load: async () => (await import('./features/about/LicensesScreen.tsx')).loadLicensesScreen(),
  },
  fullLicenses: {
    // Works in the same two steps as the licenses entry. The module is evaluated once, but its
    // function runs again on each call of load.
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
    // The only entry with handsOver. The flag stands in the table and not in the screen's file, so
    // it is known before that file has arrived.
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
    // Has no isWide, unlike the catalogue and the photo viewer. An absent flag reads as undefined,
    // which a condition treats as false, so a new page is not wide unless its entry says so.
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
    // The widget gallery shows this same screen through a static import, inside a box of fixed
    // height. A change to its props has to suit both uses.
    load: async () => (await import('./features/messaging/ImageViewerScreen.tsx')).ImageViewerScreen,
  },
  notifications: {
    load: async () => (await import('./features/messaging/notifications/NotificationsScreen.tsx')).NotificationsScreen,
  },

  choosePlan: {
    isSheet: true,
    // The only entry with isSheet, and it does not set isWide; no entry combines the two.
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
    // The file lies in the plans folder although the key groups it with the admin pages. Keys and
    // folders are independent, so moving a file changes only its path here and leaves the callers
    // alone.
    load: async () => (await import('./features/plans/review/AdminSubsScreen.tsx')).AdminSubsScreen,
  },
  adminSupportInbox: {
    load: async () =>
      (await import('./features/messaging/support_inbox/AdminSupportInboxScreen.tsx')).AdminSupportInboxScreen,
  },
  adminSettings: {
    load: async () => (await import('./features/admin/settings/AdminSettingsScreen.tsx')).AdminSettingsScreen,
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
