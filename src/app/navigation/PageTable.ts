import type { ComponentType } from 'react'
import type { Plan } from '../../core/plans/Plan.ts'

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

  /** After a reload it shows the request that was sent from it. */
  bookingFlow: { houseId: string; sentId?: string }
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
