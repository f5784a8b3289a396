import { showErrorSnackBar, showSuccessSnackBar } from './messages/snackBars.ts'

/** Puts a text into the clipboard and says so. To be called by a tap. */
export async function copyText(text: string, message: string, color?: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
    showSuccessSnackBar(message, color)
  } catch {
    showErrorSnackBar('تعذّر النسخ — انسخ النص يدوياً')
  }
}
