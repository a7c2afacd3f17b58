import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './issues.id';

export const texts: SameKeys<typeof id> = {
  'titipanIssue.title': 'Report a problem',
  'titipanIssue.kind.rusak': 'Damaged',
  'titipanIssue.kind.luntur': 'Faded',
  'titipanIssue.kind.hilang': 'Lost',
  'titipanIssue.kind.susut': 'Shrunk',
  'titipanIssue.kind.lainnya': 'Other',
};
