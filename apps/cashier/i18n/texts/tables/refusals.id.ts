export const texts = {
  'error.code.codeConflict': 'Kode ini sudah dipakai meja lain.',
  'error.code.tableOccupied': 'Meja ini masih punya bon yang belum dibayar.',
  'error.code.tableUnknown': 'Meja itu tidak ada di outlet ini.',
};
