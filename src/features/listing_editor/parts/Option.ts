import type { Icon } from '../../../app/Icon.ts'

/** What an owner chooses, and how it is stored. */
export interface Option {
  readonly value: string
  readonly label: string
  readonly icon?: Icon
  readonly description?: string
}

/** The texts of a table in its order, or those of its texts that a country knows. */
export const optionsOf = (
  table: Readonly<Record<string, string>>,
  labels: readonly string[] = Object.keys(table),
): Option[] => labels.map((label) => ({ label, value: table[label] ?? label }))
