import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.codeConflict': '该编号已被其他桌使用。',
  'error.code.tableOccupied': '该桌还有未结账单。',
  'error.code.tableUnknown': '该桌不在此门店。',
};
