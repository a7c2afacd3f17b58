/**
 * Reference wording for printing kitchen tickets at the till or on the kitchen tablet. The
 * 'kitchenPrint' texts serve the till: hints, the sheet for an overdue ticket and the result of
 * dealing with it. The 'kitchenMode.print' texts serve the tablet: the first question, the
 * stations and the problems. For no printer or a failed one, the problem texts say that the till
 * takes over, so they must change if that fallback does. {m} counts minutes since sending and {n}
 * waiting tickets; {number} names a single ticket. The English table builds its key type from this
 * one.
 */
export const texts = {
  'kitchenPrint.salinanDapur': 'SALINAN DAPUR',
  'kitchenPrint.bannerTpl': '{n} tiket dapur belum tercetak',
  'kitchenPrint.lateTpl': '{number} ({m} mnt)',
  'kitchenPrint.tableTpl': 'Meja {code}',
  'kitchenPrint.hint.noPrinter': 'Kasir ini belum punya printer dapur.',
  'kitchenPrint.hint.bothFailed': 'Printer di sini juga gagal.',
  'kitchenPrint.hint.maybe': 'Lihat dulu di printer dapur: mungkin sudah keluar.',
  'kitchenPrint.hint.stale': 'Tanyakan dulu ke dapur.',
  'kitchenPrint.overdueSheetSubTpl': 'Dikirim {m} menit lalu · {n} tiket menunggu',
  'kitchenPrint.overdueSheetHint': 'Tiket ini belum tercetak. Cetak di sini lalu antarkan ke dapur.',
  'kitchenPrint.overdueSheetHintNoPrinter':
    'Tiket ini belum tercetak, dan kasir ini belum punya printer dapur. Bacakan ke dapur.',
  'kitchenPrint.overdueSheetHintMaybe':
    'Tiket ini mungkin sudah keluar, atau baru keluar setelah kertas diisi. Lihat dulu di printer dapur, supaya tidak dimasak dua kali.',
  'kitchenPrint.overduePrintHere': 'Cetak di sini',
  'kitchenPrint.known': 'Dapur sudah tahu',
  'kitchenPrint.said.printed': 'Tercetak. Antarkan ke dapur',
  'kitchenPrint.said.failed': 'Printer di sini tidak mencetak. Bacakan tiketnya ke dapur',
  'kitchenPrint.said.gone': 'Tiket ini sudah dicetak di tempat lain',
  'kitchenMode.print.question': 'Cetak tiket dapur dari tablet ini?',
  'kitchenMode.print.questionBody':
    'Outlet ini mencetak tiket dari dapur. Kalau printernya tersambung ke tablet ini, pilih Ya.',
  'kitchenMode.print.yes': 'Ya, cetak di sini',
  'kitchenMode.print.no': 'Tidak',
  'kitchenMode.banner.mute': 'Ketuk layar sekali supaya bunyi pesanan baru menyala.',
  'kitchenMode.banner.offline.printer':
    'Tidak tersambung sejak {time}. Pesanan baru tidak muncul dan tidak tercetak: tanya kasir.',
  'kitchenMode.banner.offline.printerNoTime':
    'Tidak tersambung ke server. Pesanan belum bisa dilihat atau dicetak: tanya kasir.',
  'kitchenMode.banner.printer.open': 'Buka printer',
  'kitchenMode.health.roleDisplay': 'Tiket dapur tidak dicetak di tablet ini.',
  'kitchenMode.print.noneYet': 'Belum ada tiket yang tercetak di sini.',
  'kitchenMode.print.again': 'Cetak tiket lagi',
  'kitchenMode.print.menu': 'Cetak tiket dapur',
  'kitchenMode.print.toggle': 'Tablet ini mencetak tiket',
  'kitchenMode.print.toggleDesc': 'Setiap pesanan baru keluar di printer dapur',
  'kitchenMode.print.stations': 'Tiket untuk',
  'kitchenMode.print.elsewhere': 'Tablet lain juga mencetak semua tiket. Pilih bagian yang dicetak di sini.',
  'kitchenMode.print.allStations': 'Semua',
  'kitchenMode.print.lastTpl': 'Terakhir tercetak: {number}, {time}',
  'kitchenMode.print.problem.no_printer':
    'Tiket tidak tercetak di sini: belum ada printer. Kasir yang mencetak.',
  'kitchenMode.print.problem.print_failed':
    'Printer dapur tidak mencetak. Periksa kertas dan sambungannya; kasir menggantikan.',
  'kitchenMode.print.problem.one_failed':
    'Salah satu printer tidak mencetak. Periksa kertas dan sambungannya; kasir menggantikan.',
  'kitchenMode.print.problem.kitchen_device_not_print_capable':
    'Tablet ini perlu disambungkan lagi sebelum bisa mencetak tiket.',
  'kitchenMode.print.problem.station_gone':
    'Bagian yang tiketnya dicetak di sini sudah diganti nama atau dihapus. Pilih lagi.',
  'kitchenMode.print.problem.kds_disabled': 'Outlet ini tidak memakai layar dapur lagi.',
  'kdsSettings.printer': 'Tiket dapur dicetak oleh',
  'kdsSettings.printerDesc': 'Kalau tablet dapur mati, kasir yang mencetak',
  'kdsSettings.printer.cashier': 'Kasir',
  'kdsSettings.printer.kitchen_device': 'Tablet dapur',
};
