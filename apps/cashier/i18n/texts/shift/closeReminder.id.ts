export const texts = {
  'closeReminder.textTpl': 'Sudah lewat jam tutup ({time}). Jangan lupa tutup shift.',
  'closeReminder.later': 'Nanti',
  'closeReminder.setting': 'Ingatkan tutup shift',
  'closeReminder.settingDesc': 'Di kasir ini, begitu jam tutup lewat.',
  'closeShift.summaryOff': 'Ringkasan harian tidak dikirim: belum ada pemilik yang menerimanya.',
  'closeShift.summaryKept': 'Ini usaha contoh: ringkasan hari ini hanya masuk ke kotak pesan server.',
  'closeShift.summaryNow': 'Ringkasan hari ini segera dikirim lewat {channels}.',
  'closeShift.summaryLater': 'Ringkasan hari ini dikirim pukul {time}.',
  'closeShift.summaryChannel.email': 'email',
  'closeShift.summaryChannel.whatsapp': 'WhatsApp',
};
