import { UnknownName } from './RestError.ts'
import type { Column, Table } from './Schema.ts'

export function columnOf(table: Table, name: string): Column {
  const column = table.columns.find((other) => other.name === name)
  if (column) return column
  const nearest = nearestName(name, table)
  const hint = nearest ? `Perhaps you meant to reference the column "${table.name}.${nearest}".` : null
  throw new UnknownName(400, '42703', `column ${table.name}.${name} does not exist`, null, hint)
}

/** The column that is meant, if at most half of its letters differ. */
function nearestName(name: string, table: Table): string | undefined {
  const [best] = table.columns
    .map((column) => ({ name: column.name, distance: distance(name, column.name) }))
    .filter((column) => column.distance <= column.name.length / 2)
    .sort((a, b) => a.distance - b.distance)
  return best?.name
}

/** How many letters must be changed, added or left out to get from one word to the other. */
function distance(from: string, to: string): number {
  let row = Array.from({ length: to.length + 1 }, (_, index) => index)
  for (const [line, letter] of [...from].entries()) {
    const next = [line + 1]
    for (let index = 0; index < to.length; index++) {
      const [here = 0, above = 0, left = 0] = [row[index], row[index + 1], next[index]]
      next.push(Math.min(here + (to[index] === letter ? 0 : 1), above + 1, left + 1))
    }
    row = next
  }
  return row.at(-1) ?? 0
}
