import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.staffNotWorking': 'This person isn’t working at that time.',
  'error.code.queueNumberStartInvalid': 'The first queue number has to be from 1 to 9000.',
  'error.code.staffIsOwner': 'The owner always stays on the list. Switch off “Serves customers” instead.',
  'error.code.staffAccountTaken': '{name} already uses that account.',
  'error.code.staffUnknown': 'That person isn’t on this outlet’s list.',
  'error.code.itemUnknown': 'That service or product is gone.',
  'error.code.outletNotService': 'Commissions are for service businesses only.',
  'error.code.payoutBalanceChanged': 'What this person is owed has just changed. Please check the amount.',
  'error.code.commissionSettingsChanged': 'Somebody else has just changed the deal. Please check it again.',
  'error.code.commissionKindInvalid': 'That kind of commission isn’t known.',
  'error.code.commissionValueInvalid': 'A commission is 0 to 100%, or at most Rp 10,000,000.',
  'error.code.commissionEffectiveFromInvalid': 'A deal can reach back one year at most.',
  'error.code.commissionBackdateUnconfirmed':
    'This changes commissions of past days. Please confirm it first.',
  'error.code.commissionScopeInvalid': 'Choose a person or a service first.',
  'error.code.commissionScopeDuplicate': 'The same rate was sent twice.',
};
