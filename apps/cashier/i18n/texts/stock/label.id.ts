/**
 * Indonesian wording for printing price labels; "label" stays the same after any number.
 */
export const texts = {
  'label.jobTpl': 'Label {name}',
  'label.print': 'Cetak label harga',
  'label.copies': 'Berapa label?',
  'label.submit': 'Cetak',
  'label.offer': 'Cetak label',
  'label.offerTitle': 'Label untuk barang yang datang',
  'label.printTpl': 'Cetak {n} label',
};
