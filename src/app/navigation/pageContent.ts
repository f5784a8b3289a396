import { type ComponentType, createElement, type ReactNode } from 'react'
import styles from './column.module.css'
import type { PageName, PageParameters, PageTable } from './PageTable.ts'

/** Where a page is found again: its name and what it was opened with. */
export interface PageAddress<Name extends PageName = PageName> {
  readonly name: Name
  readonly parameters: PageParameters[Name] | Record<string, never>
}

let pages: PageTable

/** The table names all screens, which stand on the navigation: so it is handed over at the start, not imported. */
export function openPagesFrom(table: PageTable): void {
  pages = table
}

/** Whether a page is laid over the one below it, as a sheet. */
export const isSheet = (name: PageName): boolean => pages[name].isSheet === true

/** The screens that have been fetched: asking the browser for their files again would cost two frames. */
const screens = new Map<PageName, ComponentType<object>>()

/** Fetches the page's screen first, so that it is whole in the moment in which it is shown. */
export async function pageContent(address: PageAddress): Promise<ReactNode> {
  if (!screens.has(address.name)) await fetchScreen(address.name)
  return contentAtHand(address)
}

/** The page, if nothing of it has to be fetched any more. */
export function contentAtHand({ name, parameters }: PageAddress): ReactNode {
  const Screen = screens.get(name)
  if (!Screen) return undefined
  const page = createElement(Screen, parameters)
  return pages[name].isWide || isSheet(name) ? page : createElement('div', { className: styles.column }, page)
}

export async function fetchScreen(name: PageName): Promise<ComponentType<object>> {
  // An address holds the parameters of its own page: openPage has seen to that.
  const screen = (await pages[name].load()) as ComponentType<object>
  screens.set(name, screen)
  return screen
}
