import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './sessionBlocks.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.packs.title': 'Session packages',
  'closeShift.packs.soldTpl': 'Sold ({n})',
  'closeShift.packs.refunded': 'Refunded',
  'closeShift.packs.used': 'Sessions used',
  'closeShift.packs.kept': 'Expired and fees',
  'closeShift.packs.revenue': 'Shift revenue',
  'closeShift.members.title': 'Members',
  'closeShift.members.newTpl': 'New ({n})',
  'closeShift.members.renewalTpl': 'Renewals ({n})',
  'closeShift.members.day_passTpl': 'Day passes ({n})',
  'closeShift.members.sppTpl': 'Fees, {n} {n:month|months}',
  'closeShift.members.lateFee': 'Late fees',
  'closeShift.members.checkins': 'Check-ins',
  'closeShift.members.visitors': 'People who came',
  'closeShift.classes.title': 'Classes',
  'closeShift.classes.sessions': 'Classes held',
  'closeShift.classes.attended': 'Attended',
  'closeShift.classes.noShow': 'Didn’t come',
  'closeShift.classes.onceTpl': 'Single visits ({n})',
  'closeShift.classes.fromPacks': 'From packages',
  'closeShift.classes.fixAttended': 'Earlier: attended',
  'closeShift.classes.fixNoShow': 'Earlier: absent',
  'closeShift.classes.fixPacks': 'Earlier: sessions used',
};
