/**
 * Indonesian subtitle labels and examples, SKU texts and two removal reasons. The other languages
 * take their type from this object, so a key moved elsewhere has to move in them as well.
 */
export const texts = {
  'catalogItemEditor.field.subtitle': 'Subjudul',
  'catalogItemEditor.field.subtitlePlaceholder': 'Dingin dan creamy',
  'catalogItemEditor.field.subtitlePlaceholderRetail': 'Ukuran baru',
  'catalogItemEditor.field.subtitlePlaceholderJasa': 'Wangi dan rapi',
  'catalogItemEditor.field.subtitleEn': 'Subjudul dalam bahasa Inggris',
  'catalogItemEditor.field.subtitleZh': 'Subjudul dalam bahasa Mandarin',
  'phone.itemEditor.menu.copySku': 'Salin SKU',
  'phone.itemEditor.skuCopied': 'SKU disalin',
  'itemRemoval.reason.promos': 'promo',
  'itemRemoval.reason.rentals': 'paket sewa',
};
