import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './issues.id';

export const texts: SameKeys<typeof id> = {
  'titipanIssue.title': '报告问题',
  'titipanIssue.kind.rusak': '损坏',
  'titipanIssue.kind.luntur': '褪色',
  'titipanIssue.kind.hilang': '丢失',
  'titipanIssue.kind.susut': '缩水',
  'titipanIssue.kind.lainnya': '其他',
};
