import { type ComponentType, createElement, type ReactNode } from 'react'
import { type PageName, type PageParameters, pages } from '../../pages.ts'
import { EmptyPage } from './EmptyPage.tsx'

/** Where a page is found again: its name and what it was opened with. */
export interface PageAddress<Name extends PageName = PageName> {
  readonly name: Name
  readonly parameters: PageParameters[Name] | Record<string, never>
}

/** Fetches the page's screen first, so that it is whole in the moment in which it is shown. */
export async function pageContent({ name, parameters }: PageAddress): Promise<ReactNode> {
  const { title, load } = pages[name]
  if (!load) return createElement(EmptyPage, { title })
  // An address holds the parameters of its own page: openPage has seen to that.
  return createElement((await load()) as ComponentType<object>, parameters)
}
