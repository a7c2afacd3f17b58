/*
 * English wording for what is paid ahead or monthly: memberships, courses and bundles of sessions,
 * with their validity, visits and refunds.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './soldAhead.id';

/**
 * Zero means something different from field to field: unlimited visits in visitsHint, no make-up
 * lessons in makeupHint, no expiry in monthsHint. The labels for grace and make-up name no unit,
 * so their hints have to say that the number is in days.
 */
export const texts: SameKeys<typeof id> = {
  'service.member': 'Membership',
  'service.paket': 'Sessions',

  'ahead.billing': 'How it is paid',
  'ahead.billing.prepaid': 'Ahead',
  'ahead.billing.monthly_due': 'Course, monthly',
  'ahead.dueDay': 'Due on day',
  'ahead.lateFee': 'Late fee a month',
  'ahead.duration': 'Valid for',
  'ahead.unit.days': 'Days',
  'ahead.unit.months': 'Months',
  'ahead.visits': 'Visits a month',
  'ahead.visitsHint': '0: as often as they like',
  'ahead.grace': 'May renew late by',
  'ahead.makeup': 'Makes up for lessons',
  'ahead.makeupHint': 'Days within which another one can be taken. 0: none.',
  'ahead.graceHint': 'Days. After that it starts on the day they pay.',
  'ahead.freeze': 'May be frozen',
  'ahead.classes': 'Opens all classes',

  'ahead.contents': 'What is in it',
  'ahead.contentsHint': 'Choose a service, then how often.',
  'ahead.months': 'Valid for months',
  'ahead.monthsHint': '0: forever',
  'ahead.transfer': 'May be given to somebody else, with a PIN',
  'ahead.refund': 'Sessions that are left are paid back',
};
