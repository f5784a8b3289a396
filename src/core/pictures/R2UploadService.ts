import { FunctionsHttpError } from '@supabase/supabase-js'
import { atom } from 'jotai/vanilla'
import type { BackendClient } from '../backend/BackendClient.ts'
import { fetchWithPatience } from '../backend/fetchWithPatience.ts'
import { clientCell } from '../backend/session.ts'
import { errorText } from '../tools/attempt.ts'
import { log } from '../tools/log.ts'

const contentType = 'image/webp'

/**
 * In seconds: a year. A picture never changes under its address, and without a network the phone only shows what it may
 * keep.
 */
export const pictureLife = 31536000

/** Uploads pictures to the object store. The backend signs an address for each of them. */
export class R2UploadService {
  constructor(private readonly client: BackendClient) {}

  /** Returns the public address of the picture. */
  async uploadToR2(path: string, picture: Blob, publicAddress: string): Promise<string> {
    try {
      const { presignedUrl, filePath } = await this.askForAddress(path, picture.size)
      log(`[R2] Got presigned URL for ${filePath}`)
      const headers = { 'content-type': contentType, 'cache-control': `max-age=${pictureLife}` }
      const answer = await fetchWithPatience(presignedUrl, { method: 'PUT', headers, body: picture })
      if (!answer.ok) throw new Error(`R2 upload failed: ${answer.status}`)
      const address = `${publicAddress.replace(/\/$/, '')}/${filePath.replace(/^\//, '')}`
      log(`[R2] Upload success: ${address} (size: ${Math.trunc(picture.size / 1024)}KB)`)
      return address
    } catch (error) {
      log(`[R2] Upload failed: ${errorText(error)}`)
      throw error
    }
  }

  private async askForAddress(path: string, size: number): Promise<{ presignedUrl: string; filePath: string }> {
    const { data, error } = await this.client.functions.invoke('get-r2-upload-url', {
      body: { filePath: path, contentType, size },
    })
    if (error instanceof FunctionsHttpError) {
      const answer: Response = error.context
      throw new Error(`Failed to get presigned URL: ${answer.status} ${await answer.text()}`)
    }
    if (error) throw error
    const { presignedUrl, filePath } = data ?? {}
    if (typeof presignedUrl !== 'string' || !presignedUrl) {
      throw new Error(`No presigned URL in response: ${JSON.stringify(data)}`)
    }
    return { presignedUrl, filePath: typeof filePath === 'string' ? filePath : path }
  }
}

export const r2UploadServiceCell = atom((get) => new R2UploadService(get(clientCell)))
