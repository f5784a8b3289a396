export interface BundledPackage {
  readonly name: string
  /** Its licence as an SPDX identifier. */
  readonly license: string
  readonly holder: string
  /** The licence, word for word. */
  readonly text: string
}
