/**
 * Supplies the Indonesian wording for a membership card and for the sheet that freezes the
 * membership, moves its end date, removes an old record or prints the card. The Chinese table
 * takes its key type from this one, so a renamed key has to be renamed there too. Placeholders
 * such as {end}, {from} and {until} are part of the contract and must keep their spelling.
 */
export const texts = {
  'mbr.card.daysLeft': 'hari lagi',
  'mbr.card.days': 'hari',
  'mbr.card.until': 'Sampai {end}, sudah {n} kali masuk',
  'mbr.card.more': 'Cuti atau ubah tanggal',

  'mbr.sheet.tab.freeze': 'Cuti',
  'mbr.sheet.tab.change': 'Ubah tanggal',
  'mbr.sheet.freeze': 'Mulai cuti hari ini',
  'mbr.sheet.freezeFrom': 'Mulai cuti {date}',
  'mbr.sheet.freezeStart': 'Mulai cuti',
  'mbr.sheet.freezeTpl': 'Cuti {from} sampai {until}. Member berlaku sampai {end}.',
  'mbr.sheet.backDays': '{n} hari yang belum dipakai dikembalikan dari tanggal akhirnya.',
  'mbr.sheet.days': 'Lama cuti (hari)',
  'mbr.sheet.moreDays': 'Geser tanggal akhir (hari)',
  'mbr.sheet.newEnd': 'Berlaku sampai {end}',
  'mbr.sheet.tab.remove': 'Hapus',
  'mbr.sheet.remove': 'Hapus catatan ini',
  'mbr.sheet.removeHint':
    'Ini dicatat dari sebelum pakai kasir ini. Kalau salah orang atau salah tanggal, hapus lalu catat lagi.',
  'mbr.sheet.printCard': 'Cetak kartu member',
  'mbr.sheet.reason': 'Alasannya',
  'mbr.online': 'Ini hanya bisa saat terhubung ke server.',
};
