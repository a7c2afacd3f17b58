/*
 * Chinese wording for planning, moving or cancelling a recipe change.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './recipePlan.id';

/**
 * In fromTpl the time comes first, with 起 after it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'recipePlan.title': '定时更改配方…',
  'recipePlan.hint': '下一步填写新配方。到时间之前仍用现在的配方。',
  'recipePlan.go': '去填写配方',
  'recipePlan.now': '现在',
  'recipePlan.fromTpl': '{when} 起',
  'recipePlan.move': '修改时间',
  'recipePlan.cancel': '取消更改',
};
