/**
 * Indonesian wording for moving or removing a single player and for picking the right start.
 * “Pemain baru” in voidSub is a quoted label from outside this table, so a renamed button has to
 * be renamed here too.
 */
export const texts = {
  'rental.player.move': 'Pindahkan',
  'rental.player.void': 'Batalkan',
  'rental.player.voidTpl': 'Batalkan {name}',
  'rental.player.voidSub':
    'Kalau tamunya pulang saat tiketnya habis, jual lagi tiketnya lewat “Pemain baru”.',
  'rental.player.moveTpl': 'Pindahkan {name}',
  'rental.player.moveSub':
    'Bon dan tiketnya ikut pindah. Dengan bon sendiri, waktunya berhenti. Yang lain tetap main.',
  'rental.player.ownBill': 'Bon sendiri, tanpa meja',
  'rental.player.toPlay': 'Main di',
  'rental.player.toSit': 'Duduk di',
  'rental.player.nowhere': 'Belum ada meja lain yang main per pemain.',
  'rental.player.movedTpl': '{name} pindah ke {to}',
  'rental.double.keepTpl': 'Pakai mulai {time}',
  'rental.double.keepNone': 'Pilih mulai yang benar',
} as const;
