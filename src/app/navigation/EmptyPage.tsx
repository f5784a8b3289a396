import { PageFrame } from '../widgets/PageFrame.tsx'

/** Stands for a page that has no screen yet. */
export function EmptyPage({ title }: { title: string }) {
  return <PageFrame title={title} showBack />
}
