import { showErrorSnackBar, showSuccessSnackBar } from './messages/snackBars.ts'

/** Puts a text into the clipboard, and tells the user. Call it on a tap, since browsers want one for that. */
export async function copyText(text: string, message: string, color?: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
    showSuccessSnackBar(message, color)
  } catch {
    showErrorSnackBar('تعذّر النسخ — انسخ النص يدوياً')
  }
}
