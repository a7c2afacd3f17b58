export const texts = {
  'weigh.byWeight': 'Timbang',
  'weigh.byAmount': 'Sesuai uang',
  'weigh.getsTpl': 'Dapat {qty} · {rate}',
  'weigh.chooseTpl': 'Pilih {group} dulu',
  'minOrder.shortTpl': 'Kurang {n} lagi',
  'minOrder.refusedTpl': '{name} minimal {min}. Kurang {n} lagi',
  'minOrder.addTpl': 'Tambah {n}',
  'lineEditor.goneOptions': 'Sudah tidak dijual',
};
