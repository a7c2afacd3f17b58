/**
 * Describes in Indonesian what was changed in the settings, and gives the English and Chinese
 * tables their type. The event lines say what kind of thing changed but carry no slots, so old and
 * new values can't appear in them. The leftTpl and backTpl lines take a {name}.
 */
export const texts = {
  'txdetail.audit.event.taxes_changed': 'Pajak atau biaya diubah',
  'txdetail.audit.event.payment_methods_changed': 'Cara bayar diubah',
  'txdetail.audit.event.module_switched': 'Fitur dinyalakan atau dimatikan',
  'txdetail.audit.event.business_renamed': 'Nama usaha atau outlet diubah',
  'txdetail.audit.event.business_type_changed': 'Jenis usaha diubah',
  'txdetail.audit.event.limits_changed': 'Batas yang perlu PIN manajer diubah',
  'txdetail.audit.event.float_corrected': 'Modal awal diperbaiki',
  'txdetail.audit.event.hours_changed': 'Jam berganti hari atau zona waktu diubah',
  'txdetail.audit.event.rights_changed': 'Hak atau peran seseorang diubah',
  'reports.audit.leftTpl': '{name} tidak bekerja di sini lagi',
  'reports.audit.backTpl': '{name} bekerja di sini lagi',
};
