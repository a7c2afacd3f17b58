/**
 * Indonesian wording for the barcode scanner. Keep denied and blocked apart: the first can still
 * be allowed from here, the second sends the reader to the device's settings. unsupported falls
 * back to typing.
 */
export const texts = {
  'scan.title': 'Scan barcode',
  'scan.aim': 'Arahkan kamera ke barcode',
  'scan.torchOn': 'Nyalakan senter',
  'scan.torchOff': 'Matikan senter',
  'scan.minusOne': 'Kurangi satu',
  'scan.asking': 'Izinkan kamera untuk scan',
  'scan.denied': 'Kamera belum diizinkan.',
  'scan.allow': 'Izinkan kamera',
  'scan.blocked': 'Kamera diblokir. Izinkan di pengaturan perangkat.',
  'scan.failed': 'Kamera tidak mau menyala. Tutup aplikasi lain yang memakainya, lalu coba lagi.',
  'scan.unsupported': 'Kamera tidak bisa dipakai di sini. Ketik kodenya saja, ya.',
};
