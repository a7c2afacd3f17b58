export const texts = {
  'reports.term.a11yTpl': 'Apa itu {name}?',
  'reports.term.hpp.name': 'HPP',
  'reports.term.hpp.body':
    'Harga pokok penjualan: modal barang yang terjual. Untuk menu, itu harga bahannya; untuk barang, harga belinya.',
  'reports.term.bon.name': 'Bon',
  'reports.term.bon.body': 'Pesanan yang masih terbuka dan belum dibayar. Bon bukan utang.',
  'reports.term.pb1.name': 'PB1',
  'reports.term.pb1.body':
    'Pajak restoran, biasanya 10%. Dipungut dari tamu dan disetor ke pemerintah daerah setiap bulan.',
  'reports.term.ppn.name': 'PPN',
  'reports.term.ppn.body':
    'Pajak pertambahan nilai atas barang dan jasa. Dipungut dari pembeli dan disetor ke negara. Makanan yang sudah kena PB1 tidak kena PPN.',
  'reports.term.dpp.name': 'Dasar pajak (DPP)',
  'reports.term.dpp.body': 'Nilai yang dikalikan tarif pajak: harga setelah diskon, tanpa pajaknya sendiri.',
  'reports.term.grossProfit.name': 'Laba kotor',
  'reports.term.grossProfit.body':
    'Penjualan bersih dikurangi modal barang yang terjual. Gaji, sewa, dan biaya lain belum dihitung.',
  'reports.term.netIncome.name': 'Laba bersih',
  'reports.term.netIncome.body':
    'Yang tersisa setelah modal barang dan semua biaya dikurangi. Biaya yang belum dicatat tidak ikut dikurangi.',
  'reports.term.balanceSheet.name': 'Neraca',
  'reports.term.balanceSheet.body':
    'Apa yang dimiliki usaha pada satu hari, dan dari mana asalnya: utang atau modal. Kedua sisi selalu sama.',
  'reports.term.trialBalance.name': 'Neraca saldo',
  'reports.term.trialBalance.body':
    'Semua akun dengan debit dan kreditnya. Kalau jumlah keduanya sama, pencatatannya seimbang.',
  'reports.term.receivable.name': 'Piutang',
  'reports.term.receivable.body': 'Uang yang masih harus dibayar pelanggan kepada Anda.',
  'reports.term.payable.name': 'Utang usaha',
  'reports.term.payable.body': 'Uang yang masih harus Anda bayar, misalnya ke pemasok.',
  'reports.term.z.name': 'Laporan Z',
  'reports.term.z.body': 'Laporan tutup shift. Setelah dicetak, angkanya tidak berubah lagi.',
  'reports.term.x.name': 'Laporan X',
  'reports.term.x.body': 'Keadaan shift yang masih berjalan. Angkanya terus berubah sampai shift ditutup.',
  'reports.term.variance.name': 'Selisih kas',
  'reports.term.variance.body': 'Uang yang dihitung di laci dikurangi uang yang seharusnya ada.',
  'reports.term.netSales.name': 'Penjualan bersih',
  'reports.term.netSales.body': 'Nilai barang setelah diskon dan refund, tanpa pajak dan layanan.',
  'reports.term.totalReceived.name': 'Uang diterima',
  'reports.term.totalReceived.body':
    'Semua uang yang masuk, juga untuk saldo, DP, dan utang lama, dikurangi yang dikembalikan.',
  'reports.term.refund.name': 'Refund',
  'reports.term.refund.body': 'Uang yang dikembalikan ke pembeli setelah dibayar.',
  'reports.term.shrink.name': 'Susut',
  'reports.term.shrink.body': 'Barang yang hilang tanpa terjual: terbuang, rusak, atau kurang saat dihitung.',
  'reports.term.margin.name': 'Margin',
  'reports.term.margin.body':
    'Bagian dari harga jual yang tersisa setelah modal. Margin 60% berarti dari Rp 10.000 tersisa Rp 6.000.',
  'reports.term.cashFlow.name': 'Arus kas',
  'reports.term.cashFlow.body':
    'Uang yang benar-benar masuk dan keluar. Usaha bisa untung, tetapi uangnya belum ada karena masih diutang pelanggan.',
  'reports.term.ledger.name': 'Buku besar',
  'reports.term.ledger.body': 'Setiap perubahan pada satu akun, urut tanggal, dengan saldonya.',
  'reports.term.equity.name': 'Ekuitas',
  'reports.term.equity.body': 'Bagian pemilik: yang dimiliki usaha dikurangi semua utangnya.',
  'reports.term.rfm.name': 'Kelompok pelanggan',
  'reports.term.rfm.body':
    'Pelanggan dikelompokkan menurut kapan terakhir datang, seberapa sering, dan berapa banyak belanjanya.',
  'reports.term.cohort.name': 'Angkatan',
  'reports.term.cohort.body':
    'Semua pelanggan yang pertama kali belanja pada bulan yang sama. Terlihat berapa yang datang lagi di bulan berikutnya.',
  'reports.term.discount.name': 'Diskon',
  'reports.term.discount.body': 'Potongan dari promo, dari kasir, dan dari harga member.',
  'reports.term.utilisation.name': 'Keterpakaian',
  'reports.term.utilisation.body': 'Berapa lama unit dipakai, dibanding lamanya outlet buka.',
  'reports.term.owed.name': 'Saldo pelanggan',
  'reports.term.owed.body':
    'Uang yang sudah dibayar pelanggan tetapi belum dipakai. Itu masih milik mereka, jadi dicatat sebagai kewajiban.',
};
