import type { ComponentType } from 'react'
import type { Plan } from '../../core/plans/Plan.ts'

type Nothing = Record<string, never>

/**
 * The parameters of each page. They outlive a reload, so they are plain values: ids, and a whole record only where the
 * page must keep the version with which it was opened.
 */
export interface PageParameters {
  splash: Nothing
  linkReturn: Nothing
  taveloShell: { adminMode: boolean; askForName: boolean }

  auth: Nothing
  /** The first step: `pin` when an admin's Google account has just been signed in. */
  adminLogin: { step: 'email' | 'google' | 'pin' }
  secureAccount: Nothing
  passwordResetRequest: Nothing
  /** The address of the account whose link was opened; none when the link has expired. */
  resetPassword: { account?: string }

  accountMenu: Nothing
  about: Nothing
  licenses: Nothing
  fullLicenses: Nothing

  map: Nothing
  houseFullMap: { houseId: string }
  mapPicker: {
    initialLatitude?: number
    initialLongitude?: number
    listingType: string
    transactionType?: string
    /** Without a first place the map opens here. */
    wilaya: string
  }
  regionMaps: Nothing

  clientHouses: Nothing
  houseDetail: { houseId: string }
  photoGallery: { images: string[]; initialIndex: number }
  reviews: { houseId: string }
  renterHouses: { ownerId: string; ownerName?: string }

  /** `sentId` is the request that was sent from this page, which shows it after a reload. */
  bookingFlow: { houseId: string; sentId?: string }
  clientBookings: Nothing
  renterBookings: Nothing
  renterCalendar: Nothing
  /** Without a booking the user picks one. */
  bookingQr: { bookingId?: string }
  qrScanner: Nothing

  ownerHome: Nothing
  ownerStats: Nothing
  myListings: Nothing
  addHouse: Nothing
  /** `openedAt` tells one edit from the next, in milliseconds: only a reload goes on with what was typed. */
  editHouse: { houseId: string; openedAt: number }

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
  /** The price stays the one that the owner has paid. */
  renterPayment: { plan: Plan }
  subscriptionStatus: Nothing

  adminDashboard: Nothing
  adminUsers: Nothing
  adminHub: Nothing
  adminSubs: Nothing
  adminSupportInbox: { chat?: { id: string; userId: string; userName: string } }
  adminSettings: Nothing
  reports: Nothing
  planPriceManager: Nothing
  mapFileManager: Nothing
  advancedAnalytics: Nothing
  broadcast: Nothing
}

/**
 * The results that pages return to their openers. Such a page is not opened again after a reload, since nobody waits
 * for its result.
 */
export interface PageResults {
  mapPicker: { latitude: number; longitude: number }
}

export type PageName = keyof PageParameters

interface PageEntry<Name extends PageName> {
  readonly load: () => Promise<ComponentType<PageParameters[Name]>>
  /** The page is laid over the one below as a sheet. A reload closes it. */
  readonly isSheet?: true
  /**
   * The page uses the whole window of a computer, as a map, a photo or a list of cards does, and limits the width of
   * its contents itself. All other pages are a column in the middle.
   */
  readonly isWide?: true
  readonly handsOver?: Name extends keyof PageResults ? true : never
}

export type PageTable = { readonly [Name in PageName]: PageEntry<Name> }
