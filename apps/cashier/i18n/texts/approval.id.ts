/**
 * Holds the Indonesian wording for approval by a manager or owner with a four-digit PIN. Tables
 * typed by this one must follow when a key is added or removed.
 */
export const texts = {
  'rental.pin.title': 'Persetujuan manajer',
  'rental.pin.errReason': 'Pilih alasannya dulu.',
  'qrTables.pin.errors.pickManager': 'Pilih dulu siapa yang menyetujui.',
  'qrTables.pin.errors.pinLength': 'Masukkan 4 angka PIN.',
  'qrTables.pin.errors.pinRejected': 'Belum bisa disetujui. Coba lagi, ya.',
  'approval.who': 'Siapa yang menyetujui?',
  'approval.pin': 'PIN yang menyetujui',
  'approval.reason': 'Alasan',
  'approval.confirm': 'Setujui',
  'approval.noManagers': 'Belum ada manajer atau pemilik yang bisa menyetujui di sini.',
  'approval.askOwner': 'Minta persetujuan pemilik',
  'approval.askOwnerOffline': 'Minta pemilik: butuh internet',
};
