export const texts = {
  'preorderNota.ordered': 'Dipesan',
  'preorderNota.mates': 'Bersama',
  'preorderNota.print': 'Cetak nota',
  'preorderSlip.time': 'Waktu',
  'preorderSlip.cancelled': 'PRE-ORDER DIBATALKAN',
  'preorderSlip.reason': 'Alasan',
  'preorderSlip.paid': 'Sudah dibayar',
  'preorderSlip.fee': 'Biaya batal',
  'preorderSlip.back': 'KEMBALI',
  'preorderSlip.signed': 'Uang sudah saya terima',
  'preorderSlip.handedOver': 'BARANG DISERAHKAN',
  'preorderSlip.by': 'Diambil oleh',
};
