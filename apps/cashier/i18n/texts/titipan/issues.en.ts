/*
 * Gives the English wording for reporting damaged, faded, lost or shrunk goods and for taking
 * money off because of it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './issues.id';

/**
 * In savedCut and takenBack {amount} is the resulting total, not the reduction: 10,000 off 50,000
 * shows 40,000.
 */
export const texts: SameKeys<typeof id> = {
  'titipanIssue.title': 'Report a problem',
  'titipanIssue.kind.rusak': 'Damaged',
  'titipanIssue.kind.luntur': 'Faded',
  'titipanIssue.kind.hilang': 'Lost',
  'titipanIssue.kind.susut': 'Shrunk',
  'titipanIssue.kind.lainnya': 'Other',
  'titipanIssue.refundHint':
    'It is paid. Give money back under History, with Refund. To be done again? Take it in anew.',
  'titipanIssue.what': 'What happened?',
  'titipanIssue.pickKind': 'Choose the problem',
  'titipanIssue.note': 'In a few words',
  'titipanIssue.cut': 'Money off',
  'titipanIssue.saved': 'Problem of {nota} noted',
  'titipanIssue.savedCut': 'Problem of {nota} noted. The total is now {amount}.',
  'titipanIssue.takeBack': 'Remove',
  'titipanIssue.takenBack': 'The money off {nota} is removed. The total is {amount} now.',
};
