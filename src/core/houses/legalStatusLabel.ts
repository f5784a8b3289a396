const labels: Readonly<Record<string, string>> = {
  titre_foncier: 'عقد ملكية',
  acte_notarie: 'عقد موثق',
  acte_enregistre: 'عقد مسجل',
  acte_coutumier: 'عقد عرفي',
  possession_certificate: 'شهادة حيازة',
  reputation_deed: 'سمعة',
  regularization: 'تحويل',
  unregistered: 'غير مسجل',
}

/** The kind of deed in Arabic; a kind without a name of its own is shown as it is stored. */
export const legalStatusLabel = (status: string): string => (Object.hasOwn(labels, status) && labels[status]) || status
