/** Holds answers back until the test lets them go. */
export function gate(): [closed: Promise<void>, open: () => void] {
  let open = () => {}
  const closed = new Promise<void>((resolve) => {
    open = resolve
  })
  return [closed, open]
}
