/**
 * Indonesian wording for resuming a stopped unit, either from now with the break uncounted or as
 * if it had never stopped.
 */
export const texts = {
  'rental.playOn.titleTpl': '{code} main lagi?',
  'rental.playOn.stoppedTpl': 'Berhenti {time}.',
  'rental.playOn.fromNow': 'Mulai lagi sekarang',
  'rental.playOn.fromNowTpl': 'Jeda {span} tidak dihitung',
  'rental.playOn.sinceTpl': 'Main terus sejak {time}',
  'rental.playOn.since': 'Ternyata mereka tidak berhenti',
  'rental.playOn.doneTpl': '{code} main lagi',
} as const;
