export const texts = {
  'pg.due.cardTitle': 'Jatuh tempo',
  'pg.due.other': 'Atau untuk yang lain',
  'pg.due.lateTpl': 'Telat {n} hari',
  'pg.due.today': 'Hari ini',
  'pg.due.allTpl': 'Lihat semua ({n})',
  'pg.due.meant': 'Melunasi yang jatuh tempo',
  'pg.due.justPaidTpl': '{name} baru saja dibayar dari kasir lain',
  'pg.due.paidElsewhere': '{amount} dicatat, tapi {name} sudah dibayar dari kasir lain',
  'pg.bill.leftTpl': 'sisa {amount}',
  'pg.block.bill': 'Pilih tagihannya dulu.',
};
