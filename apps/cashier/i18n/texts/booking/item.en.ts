/**
 * English labels for an item's booking settings: duration, clean-up time and deposit. The object
 * carries no type from another language, so its keys are kept in step by hand.
 */
export const texts = {
  'booking.item.durationMin': 'How long it takes',
  'booking.item.durationMin.desc': 'For the schedule and the queue',
  'booking.item.unknown': 'Set minutes',
  'booking.item.isBookable': 'Can be booked',
  'booking.item.bufferMin': 'Time after it',
  'booking.item.bufferMin.desc': 'To clean up before the next customer',
  'booking.item.dpMode': 'Deposit for this service',
  'booking.item.dpMode.outlet': 'As usual',
  'booking.item.dpMode.none': 'None',
  'booking.item.dpMode.percent': 'Percent',
  'booking.item.dpMode.fixed': 'Sum',
  'booking.item.dpValue': 'How much',
};
