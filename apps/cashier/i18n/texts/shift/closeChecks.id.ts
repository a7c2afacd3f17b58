export const texts = {
  'closeShift.confirm.changed':
    'Angka laci baru berubah, mungkin ada penjualan di kasir lain. Lihat lagi sebelum menutup.',
  'closeShift.approveBillsTpl': 'Dibatalkan: {bills}.',
  'closeShift.approveBillsKicker': 'Bon dibatalkan',
  'closeShift.subtitle.managerPin.bills': 'Ada bon yang dibatalkan.',
  'closeShift.approveRightKicker': 'Uang di laci',
  'closeShift.subtitle.managerPin.right': 'Menutup shift perlu kata manajer.',
};
