import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './closeChecks.id';

export const texts: SameKeys<typeof id> = {
  'closeShift.confirm.changed':
    "The drawer's sum has just changed, perhaps another till made a sale. Look again before you close.",
  'closeShift.approveBillsTpl': 'Cancelled: {bills}.',
  'closeShift.approveBillsKicker': 'Cancelled bills',
  'closeShift.subtitle.managerPin.bills': 'Some bills are being cancelled.',
  'closeShift.approveRightKicker': 'Cash in the drawer',
  'closeShift.subtitle.managerPin.right': 'Closing the shift takes a manager’s word.',
};
