export const texts = {
  // These are stored with failed jobs, and what to advise is read off them.
  'printer.connectFirst': 'Belum ada printer kasir',
  'printer.connectNow': 'Sambungkan',
  'printer.error.noPrinter': 'Belum ada printer aktif.',
  'printer.error.noPaper': 'Kertas printer habis.',
  'printer.error.oldTicket': 'Tiket ini sudah lama. Tanyakan dulu ke dapur.',
  'printer.error.interrupted': 'Aplikasi tertutup sebelum ini tercetak.',
  'printer.error.failed': 'Cetak gagal.',
  'printer.error.unsupported': 'Printer ini tidak bisa dipakai di perangkat ini.',
  'printer.error.noAddress': 'Alamat IP printer kosong.',
  'printer.error.badPort': 'Port printer tidak valid.',
  'printer.error.connectFailed': 'Printer tidak dapat dihubungi.',
  'printer.error.noAnswerTpl': 'Printer tidak menjawab dalam {n} detik.',
  'printer.error.sendFailed': 'Gagal mengirim data ke printer.',
  'printer.btPermission.denied': 'Izinkan Bluetooth untuk Meradin di pengaturan perangkat, lalu coba lagi.',
  'printer.btPermission.requestFailedTpl': 'Izin Bluetooth belum bisa diminta: {reason}',
  'printer.web.unreachable': '{name} tidak menjawab. Periksa apakah printer menyala.',
  'printer.web.unreachableNoName': 'Printer tidak menjawab. Periksa apakah printer menyala.',
  'printer.web.stuck': '{name} berhenti di tengah jalan. Periksa kertas dan tutupnya.',
  'printer.web.stuckNoName': 'Printer berhenti di tengah jalan. Periksa kertas dan tutupnya.',
  'printer.web.needsGrant': 'Browser lupa izin untuk {name}. Pilih lagi di Pengaturan › Printer.',
  'printer.web.needsGrantNoName': 'Browser lupa izin printer. Pilih lagi di Pengaturan › Printer.',
  'printer.web.usbBlocked':
    '{name} sedang dipakai program lain. Di Windows, sambungkan lewat Bluetooth atau port serial.',
  'printer.web.usbBlockedNoName':
    'Printer sedang dipakai program lain. Di Windows, sambungkan lewat Bluetooth atau port serial.',
  'printer.web.notOpen':
    'Server tidak dibuka untuk {name}. Periksa alamatnya, atau minta yang memasang server membukanya.',
  'printer.web.notOpenNoName':
    'Server tidak dibuka untuk printer ini. Periksa alamatnya, atau minta yang memasang server membukanya.',
  'printer.web.serverAway':
    'Kasir ini sedang tidak terhubung ke server, jadi {name} belum bisa mencetak. Cetak lagi setelah tersambung.',
  'printer.web.serverAwayNoName':
    'Kasir ini sedang tidak terhubung ke server, jadi printernya belum bisa mencetak. Cetak lagi setelah tersambung.',
  'printer.job.drawer': 'Buka laci',
  'printerCard.cause.partial_print.title': 'Tercetak sebagian',
  'printerCard.cause.partial_print.advice': 'Periksa kertasnya, lalu cetak lagi kalau perlu.',
  'printerCard.cause.usb_permission.title': 'USB belum diizinkan',
  'printerCard.cause.usb_permission.advice': 'Cabut dan pasang lagi kabelnya, lalu pilih Izinkan.',
  'printerCard.cause.usb_detached.title': 'Kabel USB terlepas',
  'printerCard.cause.usb_detached.advice': 'Pasang lagi kabelnya dan pastikan printer menyala.',
  'printerCard.cause.link_dropped.title': 'Sambungan terputus',
  'printerCard.cause.link_dropped.advice': 'Dekatkan perangkat ke printer, lalu cetak lagi.',
  'printerCard.cause.no_answer.title': 'Printer tidak menjawab',
  'printerCard.cause.no_answer.advice': 'Pastikan printer menyala dan kertasnya ada, lalu cetak lagi.',
  'printerCard.cause.bluetooth_off.title': 'Bluetooth mati',
  'printerCard.cause.bluetooth_off.advice': 'Nyalakan Bluetooth di perangkat ini, lalu cetak lagi.',
  'printerCard.cause.other.title': 'Gagal mencetak',
  'printerCard.cause.other.advice': 'Coba cetak lagi.',

  'onb.printer.unsupportedDetail':
    'Versi aplikasi ini belum bisa memakai printer. Perbarui aplikasinya dulu.',
  'print.unsupported.body':
    'Browser ini tidak bisa memakai printer struk. Pakai aplikasi Android, atau Chrome atau Edge di komputer.',
};
