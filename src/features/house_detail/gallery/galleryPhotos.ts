import type { House } from '../../../core/houses/House.ts'

/** The cover first, and only once. */
export function galleryPhotos({ coverImageUrl, imageUrls }: House): string[] {
  if (!coverImageUrl) return [...imageUrls]
  return [coverImageUrl, ...imageUrls.filter((image) => image !== coverImageUrl)]
}
