/**
 * Indonesian accessibility labels for changing a line's quantity by one.
 */
export const texts = {
  'lineRow.decreaseA11y': 'Kurangi satu',
  'lineRow.increaseA11y': 'Tambah satu',
};
