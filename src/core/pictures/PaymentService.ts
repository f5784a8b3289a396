import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { sending } from '../backend/sending.ts'
import { clientCell } from '../backend/session.ts'
import type { AdminSettings } from '../settings/AdminSettings.ts'
import { type AdminSettingsRepository, adminSettingsRepositoryCell } from '../settings/AdminSettingsRepository.ts'
import { attempt, errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'
import { compressForUpload } from './compressForUpload.ts'
import { pictureLife, type R2UploadService, r2UploadServiceCell } from './R2UploadService.ts'

interface Picture {
  readonly kind: string
  readonly path: string
  readonly metadata: Record<string, string>
}

/**
 * Uploads pictures, and returns their addresses. Users may only write to paths that contain their id, so the backend's
 * rules depend on these names.
 */
export class PaymentService {
  private settings: Promise<AdminSettings> | undefined
  constructor(
    private readonly client: BackendClient,
    private readonly repository: AdminSettingsRepository,
    private readonly objectStore: R2UploadService,
  ) {}

  /** `listingKey` identifies the listing, which may not be stored yet. */
  uploadHousePhoto(listingKey: string, file: Blob, ownerName: string, ownerId: string): Promise<string> {
    const owner = ownerName.replace(/[^\w-]/g, '_').toLowerCase()
    const name = [listingKey, owner, this.stamp()].filter(Boolean).join('_')
    return this.upload(file, {
      kind: 'House photo',
      path: `houses/${ownerId}/${name}.webp`,
      metadata: { house_id: listingKey, owner_name: ownerName || 'unknown' },
    })
  }

  uploadReportScreenshot(file: Blob, userId: string): Promise<string> {
    const path = `reports/report_${userId}_${this.stamp()}.webp`
    return this.upload(file, { kind: 'Report screenshot', path, metadata: { user_id: userId } })
  }

  uploadPaymentScreenshot(file: Blob, userId: string): Promise<string> {
    const path = `payments/payment_${userId}_${this.stamp()}.webp`
    return this.upload(file, { kind: 'Payment screenshot', path, metadata: { user_id: userId } })
  }

  uploadSupportImage(chatId: string, file: Blob, userId: string): Promise<string> {
    const path = `support/${userId}/support_${chatId}_${this.stamp()}.webp`
    return this.upload(file, { kind: 'Support chat image', path, metadata: { chat_id: chatId } })
  }

  uploadProfilePhoto(file: Blob, userId: string): Promise<string> {
    const path = `profiles/profile_${userId}_${this.stamp()}.webp`
    return this.upload(file, { kind: 'Profile photo', path, metadata: { user_id: userId } })
  }

  /**
   * The time and nine random digits. An address must be hard to guess, since everybody who knows it can open the
   * picture, also a payment slip. The random digits also keep two pictures apart that are sent at the same moment.
   */
  private stamp(): string {
    const [random = 0] = crypto.getRandomValues(new Uint32Array(1))
    return `${Date.now()}${String(random % 1e9).padStart(9, '0')}`
  }

  /** Uploads to the object store, if there is one. Otherwise, or when that fails, to the backend's own bucket. */
  private upload(file: Blob, picture: Picture): Promise<string> {
    return sending.during(() => this.prepareAndUpload(file, picture))
  }

  private async prepareAndUpload(file: Blob, picture: Picture): Promise<string> {
    const { r2PublicUrl, supabaseBucket } = await this.loadSettings()
    const smaller = await compressForUpload(file)
    const address =
      r2PublicUrl &&
      (await attempt('[Storage] R2 upload failed, falling back to Supabase Storage: ', () =>
        this.objectStore.uploadToR2(picture.path, smaller, r2PublicUrl),
      ))
    return address || this.uploadToBucket(supabaseBucket, smaller, picture)
  }

  private async loadSettings(): Promise<AdminSettings> {
    this.settings ??= this.repository.loadPublicSettings()
    try {
      return await this.settings
    } catch (error) {
      this.settings = undefined
      log(`Failed to load settings: ${errorText(error)}`)
      throw error
    }
  }

  private async uploadToBucket(name: string, file: Blob, { kind, path, metadata }: Picture): Promise<string> {
    const bucket = this.client.storage.from(name)
    // Every file gets this type, even a small photo that was not converted.
    const picture = new Blob([file], { type: 'image/webp' })
    const { error } = await bucket.upload(path, picture, {
      cacheControl: String(pictureLife),
      contentType: 'image/webp',
      upsert: true,
      metadata: { ...metadata, uploaded_at: new Date().toISOString() },
    })
    if (error) {
      log(`StorageException: ${error.message} (statusCode: ${'statusCode' in error ? error.statusCode : 'none'})`)
      throw new Error(`Upload failed: ${error.message}`)
    }
    const { publicUrl } = bucket.getPublicUrl(path).data
    log(`[Supabase Storage] ${kind} uploaded: ${publicUrl} (size: ${Math.trunc(file.size / 1024)}KB)`)
    return publicUrl
  }
}

export const paymentServiceCell = atom(
  (get) => new PaymentService(get(clientCell), get(adminSettingsRepositoryCell), get(r2UploadServiceCell)),
)
