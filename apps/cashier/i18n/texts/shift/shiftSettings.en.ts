import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './shiftSettings.id';

export const texts: SameKeys<typeof id> = {
  'shiftSettings.panel': 'Shifts & drawer',
  'shiftSettings.count': 'Counting the drawer',
  'shiftSettings.countDesc': 'When a shift is closed or handed over',
  'shiftSettings.blind': 'Cashiers count without seeing the target',
  'shiftSettings.blindDesc': 'What should be there shows once the cash is counted. Managers always see it.',
  'shiftSettings.manager': 'Large differences need a manager’s PIN',
  'shiftSettings.managerDesc': 'Without it, a shift can be closed with any difference.',
  'shiftSettings.limit': 'From a difference of',
  'shiftSettings.limitZero': 'Every difference needs a manager’s PIN.',
  'shiftSettings.forgotten': 'Shifts nobody closed',
  'shiftSettings.closesAtTpl': 'Closed automatically at {time}',
  'shiftSettings.closesOnTpl': 'Closed automatically on {day} at {time}',
  'shiftSettings.closesAtDesc': 'The drawer stays uncounted, and open bills go on in the next shift.',
  'shiftSettings.staysOpen': 'Stay open until a cashier closes them',
  'shiftSettings.staysOpenDesc': 'Enter the outlet’s closing time to have them closed automatically.',
  'shiftSettings.cashOutDesc': 'Cash that cashiers take for purchases or to the bank',
  'shiftSettings.purpose': 'Always say what for',
  'shiftSettings.purposeDesc': 'Without it, what isn’t clear is asked about later.',
  'shiftSettings.petty': 'Small purchases without a manager’s PIN',
  'shiftSettings.pettyDesc': 'Cashiers choose the kind of cost themselves. Larger ones still need the PIN.',
  'shiftSettings.pettyLimit': 'Below',
};
