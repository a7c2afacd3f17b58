/*
 * English wording for monthly course bills: listing what is open, late or settled, reminding
 * families, taking payment, pausing or stopping, and enrolling somebody new. The payer and the
 * person taking part are kept apart, and an empty participant field means that the payer takes
 * part.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './bills.id';

/**
 * A full course warns rather than forbids: with {live} 12 and {capacity} 12, fullTpl reads “12
 * take it already, and there are 12 places.”, and enrolAnyway still lets the enrolment go on. A
 * month paid twice is put right by a refund in the transactions, so twiceTpl and seeTwice lead
 * there. The refusals at the end use the error.code prefix, not tagihan.
 */
export const texts: SameKeys<typeof id> = {
  'tagihan.unpaid': 'Unpaid',
  'tagihan.remindAllTpl': 'Remind {n} families',
  'tagihan.remindedTpl': '{n} families were reminded by WhatsApp.',
  'tagihan.noPhone': 'There is no number to remind.',
  'tagihan.filter.all': 'All',
  'tagihan.filter.late': 'Late',
  'tagihan.filter.week': 'This week',
  'tagihan.none': 'Nobody takes a course yet.',
  'tagihan.lateTpl': '{n} days late',
  'tagihan.settled': 'Settled',

  'tagihan.remindedAtTpl': 'reminded {time}',
  'tagihan.seeTwice': 'Open the bill to refund it',
  'tagihan.twiceTpl': '{name}: {month} was paid twice. Refund one of them in the transactions.',
  'tagihan.withFeeTpl': '{price}, late fee {fee}',
  'tagihan.dueTpl': 'Due {date}',
  'tagihan.paid': 'Paid',
  'tagihan.remind': 'Remind',
  'tagihan.pay': 'Pay',
  'tagihan.feeTpl': 'Late fee, {month}',

  'tagihan.change': 'Pause or stop',
  'tagihan.skip': 'Months off',
  'tagihan.skipHint': 'These months are not billed.',
  'tagihan.stopTpl': 'Stop from {month}',
  'tagihan.goOn': 'Go on after all',

  'tagihan.enrol': 'New participant',
  'tagihan.whoPays': 'Who pays?',
  'tagihan.noCourses': 'Make the course in Services first: a membership that is paid monthly.',
  'tagihan.child': 'Who takes part',
  'tagihan.childHint': 'Leave it empty if the payer takes part.',
  'tagihan.course': 'Course',
  'tagihan.from': 'From month',
  'tagihan.group': 'Timetable',
  'tagihan.group.all': 'All lessons',
  'tagihan.registration': 'Registration fee',
  'tagihan.enrolAndPay': 'Enrol and pay',
  'tagihan.enrolOnly': 'Enrol, pay later',
  'tagihan.fullTpl': '{live} take it already, and there are {capacity} places.',
  'tagihan.enrolAnyway': 'Enrol all the same',

  'tagihan.for.title': 'Whose fee is it?',
  'tagihan.for.later': 'Later',
  'tagihan.for.rowTpl': '{name}, {month}',
  'tagihan.for.none': 'Nobody takes this course yet. Enrol them in the bills first.',

  'error.code.notACourse': 'This is no course that is paid monthly.',
  'error.code.sppMonthPaid': 'That month is paid already.',
};
