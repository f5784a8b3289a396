import { StorageError } from './StorageError.ts'

export interface Upload {
  bytes: Buffer
  type: string
  cacheControl: string
  /** What the uploader notes beside the file, as JSON. */
  metadata: string | null
}

/** The client sends a file from a browser as a form, and everything else as it is. */
export async function readUpload(request: Request): Promise<Upload> {
  const { headers } = request
  const type = headers.get('content-type') ?? 'application/octet-stream'
  if (!type.startsWith('multipart/form-data')) {
    const metadata = headers.get('x-metadata')
    return {
      bytes: Buffer.from(await request.arrayBuffer()),
      type,
      cacheControl: headers.get('cache-control') ?? 'no-cache',
      metadata: metadata && readMetadata(Buffer.from(metadata, 'base64').toString()),
    }
  }

  const form = await request.formData().catch(() => {
    throw new StorageError(400, 'invalid_request', 'The form cannot be read')
  })
  const file = [...form.values()].find((value) => typeof value !== 'string')
  if (!file) throw new StorageError(400, 'invalid_request', 'The form holds no file')
  const seconds = form.get('cacheControl')
  const metadata = form.get('metadata')
  return {
    bytes: Buffer.from(await file.arrayBuffer()),
    type: file.type || 'application/octet-stream',
    cacheControl: seconds ? `max-age=${Number(seconds) || 0}` : 'no-cache',
    metadata: typeof metadata === 'string' ? readMetadata(metadata) : null,
  }
}

function readMetadata(text: string): string {
  try {
    return JSON.stringify(JSON.parse(text))
  } catch {
    throw new StorageError(400, 'invalid_request', 'The metadata is not valid JSON')
  }
}
