type Flags = Readonly<Record<string, boolean>>

/** Every key, with whether it is chosen. */
export const flagsOf = (keys: readonly string[], chosen: ReadonlySet<string>): Flags =>
  Object.fromEntries(keys.map((key) => [key, chosen.has(key)]))

/** Only what there is: a plot has no fixed list of what it may have. */
export const chosenFlags = (chosen: ReadonlySet<string>): Flags => flagsOf([...chosen], chosen)
