import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './staff.id';

export const texts: SameKeys<typeof id> = {
  'staff.new': 'New staff member',
  'staff.add': 'Add staff member',
  'staff.editTpl': 'Edit {name}',
  'staff.name': 'Name',
  'staff.nickname': 'Nickname',
  'staff.role': 'Job',
  'staff.daysOff': 'Days off every week',
  'staff.account': 'Till account',
  'staff.accountHint': 'If they also sign in at the till.',
  'staff.serves': 'Serves customers',
  'staff.servesHint': 'Shown at the till and in the schedule',
  'staff.offToday': 'Off today',
  'staff.hereToday': 'Here today',
  'staff.leave': 'Has left',
  'staff.leaveTitleTpl': 'Has {name} left?',
  'staff.leaveHint':
    'They no longer appear at the till or in the schedule. What they did and earned stays. If they come back, open their name on this page.',
  'staff.comeBack': 'Works here again',
  'staff.changedSinceTpl': '{name} was changed again at another till. That is what counts.',
  'txStaff.title': 'Who did it',
  'txStaff.needsOnline': 'Changing who did it needs a connection.',
  'txStaff.unassigned': 'Without a person',
  'txStaff.change': 'Change who did it',
  'txStaff.reason': 'Reason (may be empty)',
  'txStaff.tipStaysTpl': 'The tip stays with {name}',
  'staff.keep': 'Remember who served last',
  'staff.keepHint': 'Whoever is tapped at the top of this till stays chosen for the next customer',
};
