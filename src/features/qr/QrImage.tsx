import makeCode from 'qrcode-generator'
import ProblemIcon from '~icons/ic/round-error-outline'
import styles from './QrImage.module.css'

/** A code that a camera can read: dark on white in every theme. */
export function QrImage({ text }: { text: string }) {
  const drawing = drawCode(text)
  if (!drawing) {
    return (
      <p className={styles.problem} role="alert">
        <ProblemIcon width={40} height={40} />
        خطأ في إنشاء رمز QR
      </p>
    )
  }
  return (
    <svg className={styles.code} viewBox={`0 0 ${drawing.side} ${drawing.side}`} role="img" aria-label="qr code">
      <path d={drawing.path} />
    </svg>
  )
}

/** Each dark module is a square of the path. None when the text is too long for a code. */
function drawCode(text: string): { side: number; path: string } | undefined {
  try {
    const code = makeCode(0, 'L')
    code.addData(text)
    code.make()
    const side = code.getModuleCount()
    const places = Array.from({ length: side * side }, (_, place) => [Math.floor(place / side), place % side] as const)
    const dark = places.filter(([row, column]) => code.isDark(row, column))
    return { side, path: dark.map(([row, column]) => `M${column} ${row}h1v1h-1z`).join('') }
  } catch {
    return undefined
  }
}
