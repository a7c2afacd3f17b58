export const texts = {
  'reports.item.booking': 'Appointments',
  'reports.ask.booking': 'Who came, and who did not?',
  'reports.booking.none': 'No appointments on these days.',
  'reports.booking.came': 'Came',
  'reports.booking.missed': 'Didn’t come',
  'reports.booking.missedShare': 'Share that didn’t come',
  'reports.booking.cancelled': 'Cancelled',
  'reports.booking.expected': 'Still expected',
  'reports.booking.visits': 'Appointments',
  'reports.booking.filled': 'Hours booked',
  'reports.booking.available': 'Hours at work',
  'reports.booking.share': 'Booked',
};
