/**
 * Labels the two PIN pad keys in Indonesian and types both translations.
 */
export const texts = {
  'pin.clear': 'Hapus',
  'pin.backspace': 'Hapus satu angka',
};
