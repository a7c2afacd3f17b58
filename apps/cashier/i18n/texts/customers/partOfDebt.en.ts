/*
 * English wording for paying part of a debt, including what to say when the debt changes while the
 * payment is open.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './partOfDebt.id';

/**
 * With 100 owed and 60 paid, members.part.doneTpl reads "Of 100, 40 is still owed".
 */
export const texts: SameKeys<typeof indonesian> = {
  'members.part.ofTpl': 'Of {owed}',
  'members.pay.changedTpl': 'This debt has just changed, it is {now} now. Close this and open it again.',
  'members.pay.ended': 'This debt is no longer owed. Take no money for it.',
  'members.part.doneTpl': 'Of {owed}, {rest} is still owed',
};
