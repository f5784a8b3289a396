/** Writes a line to the console, for developers: never a secret, never a text for the user. */
export function log(line: string): void {
  console.info(line)
}
