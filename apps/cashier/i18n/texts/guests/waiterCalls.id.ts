/**
 * Indonesian alerts for guests' calls, with and without a table.
 */
export const texts = {
  'meja.waiterCall.call': 'Meja {table} memanggil pelayan',
  'meja.waiterCall.bill': 'Meja {table} minta bon',
  'meja.waiterCall.callNoTable': 'Tamu memanggil pelayan',
  'meja.waiterCall.billNoTable': 'Tamu minta bon',
};
