/** A photo that an owner has picked for a listing. */
export interface ListingPhoto {
  /** Read from the device again it is another `Blob`, but the same photo. */
  readonly id: string
  readonly file: Blob
}
