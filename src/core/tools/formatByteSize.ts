const steps = [
  ['GB', 1024 ** 3],
  ['MB', 1024 ** 2],
  ['KB', 1024],
] as const

/** The size of a file as people read it: 1536 bytes are "1.5 KB". */
export function formatByteSize(bytes: number): string {
  const step = steps.find(([, size]) => bytes >= size)
  return step ? `${(bytes / step[1]).toFixed(1)} ${step[0]}` : `${bytes} B`
}
