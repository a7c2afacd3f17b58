import type { SameKeys } from '../dictionaries';
import type { texts as id } from './shift.id';

export const texts: SameKeys<typeof id> = {
  'shiftGate.loading': 'Checking the shift…',
  'shiftGate.offline': 'No internet',
  'shiftGate.lock': 'Lock',
  'openShift.title': 'Open shift',
  'openShift.lead': 'Count the cash in the drawer, then start selling.',
  'openShift.leadCashless': 'This outlet takes no cash. You can start selling right away.',
  'openShift.quick': 'Quick amounts',
  'openShift.lastFloat': 'Last opening float',
  'openShift.lastCount': 'Last drawer count',
  'openShift.float': 'Cash in the drawer',
  'openShift.submit': 'Open shift',
  'openShift.openFailed': 'The shift could not be opened. Try again in a moment.',
  'openShift.floatNegative': 'The opening float can’t be below zero.',
  'openShift.unknownCashier': 'We don’t know who you are. Lock the till and sign in with your PIN.',
  'shift.priorClosed.recapAutoTpl': 'Closed automatically, {time}',
  'shift.priorClosed.recapByTpl': 'Closed by {name}, {time}',
  'shift.priorClosed.recapAtTpl': 'Closed {time}',
  'shift.priorClosed.recapCashierTpl': 'Cashier {name}',
  'shift.priorClosed.netTpl': 'Sales {amt}',
  'shift.priorClosed.notCounted': 'Not counted',
  'shift.priorClosed.cocok': 'Matches',
  'shift.priorClosed.overTpl': 'Over by {amt}',
  'shift.priorClosed.shortTpl': 'Short by {amt}',
  'shift.priorClosed.queuedCloseAutoTpl':
    'This shift was already closed when your count arrived, so the count of {amount} was not used.',
  'shift.priorClosed.queuedCloseNeedsPin':
    'A manager has to approve the cash difference before this shift can close.',
  'shift.takeover.unknownCashier': 'Another cashier',
  'shiftJoin.chipTpl': '{name}’s shift · {n} devices',
  'phone.auth.shift.lastCountTpl': 'Last count {amount}',
  'phone.auth.shift.lastFloatTpl': 'Last float {amount}',
};
