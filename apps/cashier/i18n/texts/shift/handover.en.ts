import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handover.id';

export const texts: SameKeys<typeof id> = {
  'handoverReport.title': 'Hand over',
  'handoverReport.slip': 'Handover slip',
  'handoverReport.stillTpl': 'This drawer stays in {name}’s name until the shift is closed',
  'handoverReport.takenTpl': '{to} takes the drawer from {from}',
  'handoverReport.ofTpl': '{from}’s drawer',
  'handoverReport.inDrawer': 'Cash in the drawer',
  'handoverReport.billsToTpl': '{n} open {n:bill goes|bills go} to {name}',
  'handoverReport.billsTpl': 'Open bills ({n})',
  'handoverReport.print': 'Print and go on',
  'handoverReport.slipTitle': 'DRAWER HANDOVER',
  'handoverReport.from': 'From',
  'handoverReport.to': 'To',
  'handoverReport.began': 'Shift began',
  'handoverReport.handed': 'Handed over',
  'handoverReport.asOf': 'As of',
  'handoverReport.gives': 'Gives',
  'handoverReport.takes': 'Takes',
  'handoverReport.approves': 'Approves',
  'handoverReport.printLabel': 'Drawer handover',
  'handoverReport.printQueued': 'The handover slip is on its way to the printer.',
  'handoverReport.error.loadFailed': 'The handover can’t be opened yet. Try again in a moment.',
  'share.handoverHeadline': 'Drawer handover {outlet}, {date}',
};
