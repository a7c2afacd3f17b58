/**
 * Indonesian wording for the settings and their units. Before and after are separate keys, so a
 * number needs no sign.
 */
export const texts = {
  'rules.noWhatsApp': 'Server ini tidak mengirim WhatsApp. Kabari pelanggan dari WhatsApp toko.',
  'rules.loadFailed': 'Pengaturannya belum bisa dibaca.',
  'rules.search': 'Cari',
  'rules.minutes': 'menit',
  'rules.days': 'hari',
  'rules.daysBefore': 'hari sebelumnya',
  'rules.daysAfter': 'hari sesudahnya',
  'rules.never': 'Tidak',
};
