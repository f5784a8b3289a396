/** Where a list could not be read and none is known. */
export const notReadText = 'خطأ: تعذّر التحميل — تحقق من اتصالك بالإنترنت'
