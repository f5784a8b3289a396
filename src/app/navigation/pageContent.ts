import { type ComponentType, createElement, type ReactNode } from 'react'
import styles from './column.module.css'
import type { PageName, PageParameters, PageTable } from './PageTable.ts'

/** A page's name and parameters, by which it can be opened again. */
export interface PageAddress<Name extends PageName = PageName> {
  readonly name: Name
  readonly parameters: PageParameters[Name] | Record<string, never>
}

let pages: PageTable

/** Call at the start. The table is not imported, since it names all screens, and these import the navigation. */
export function openPagesFrom(table: PageTable): void {
  pages = table
}

/** Whether a page is laid over the one below it, as a sheet. */
export const isSheet = (name: PageName): boolean => pages[name].isSheet === true

/** The screens that have been loaded: importing them again would cost two frames. */
const screens = new Map<PageName, ComponentType<object>>()

/** Loads the page's screen first, so that the page is complete when it is shown. */
export async function pageContent(address: PageAddress): Promise<ReactNode> {
  if (!screens.has(address.name)) await fetchScreen(address.name)
  return contentAtHand(address)
}

/** The page, if all its files are loaded; else `undefined`. */
export function contentAtHand({ name, parameters }: PageAddress): ReactNode {
  const Screen = screens.get(name)
  if (!Screen) return undefined
  const page = createElement(Screen, parameters)
  return pages[name].isWide || isSheet(name) ? page : createElement('div', { className: styles.column }, page)
}

export async function fetchScreen(name: PageName): Promise<ComponentType<object>> {
  // `openPage` sees to it that an address has the parameters of its own page.
  const screen = (await pages[name].load()) as ComponentType<object>
  screens.set(name, screen)
  return screen
}
