import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './ownerCode.id';

export const texts: SameKeys<typeof indonesian> = {
  'ownerCode.tab.pin': 'Manager’s PIN',
  'ownerCode.tab.code': 'Owner’s code',
  'ownerCode.lead': 'The owner gets a message with a 6-digit code and tells it to you.',
  'ownerCode.nobody': 'No owner can be sent a message yet. Use a manager’s PIN.',
  'ownerCode.offline': 'An owner’s code needs a connection. A manager’s PIN still works.',
  'ownerCode.send': 'Send the code',
  'ownerCode.resend': 'Send again',
  'ownerCode.sentWaTpl': 'The code went to {name} by WhatsApp. Type it here.',
  'ownerCode.sentEmailTpl': 'The code went to {name} by email. Type it here.',
  'ownerCode.wrongTpl': 'That code is wrong. {n} more {n:try|tries}',
  'ownerCode.triesOutTpl': 'Too many wrong codes. Ask {name} for a new one',
  'ownerCode.failed': 'That didn’t work. Try again, or use a manager’s PIN',
  'ownerCode.setting': 'Codes from the owner',
  'ownerCode.settingDesc': 'Cashiers can ask by message when no manager is around',
  'error.code.discountCodeOff': 'Owner’s codes are switched off. Use a manager’s PIN.',
  'error.code.discountCodeResendLimit': 'The code was sent 3 times. Look at the latest message.',
};
