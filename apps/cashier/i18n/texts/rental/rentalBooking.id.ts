/**
 * Indonesian wording for the basic course of a booking: made, guest arrived, waiting, not come,
 * started.
 */
export const texts = {
  'rental.booking.later': 'Pesan untuk nanti',
  'rental.booking.bookedTpl': 'Memesan untuk jam {time}',
  'rental.booking.waitsTpl': 'Sudah datang, mulai jam {time}',
  'rental.booking.waitTpl': 'Tunggu sampai {time}',
  'rental.booking.noShow': 'Tidak datang',
  'rental.booking.others': 'Tamu lain',
  'rental.booking.startedTpl': '{code} mulai untuk {name}',
} as const;
