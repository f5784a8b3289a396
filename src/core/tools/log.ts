/** A line for whoever looks at the console; never a secret, never a text for the user. */
export function log(line: string): void {
  console.info(line)
}
