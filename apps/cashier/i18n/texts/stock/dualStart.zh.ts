/*
 * Chinese wording for starting to count an item by pieces as well as weight.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './dualStart.id';

/**
 * {label} directly follows 几, so it must work as a measure word.
 */
export const texts: SameKeys<typeof id> = {
  'dual.start.titleTpl': '按个数清点 {name}',
  'dual.start.hint': '之后库存会同时显示个数和重量。',
  'dual.start.piecesTpl': '现在有几{label}？',
  'dual.start.weight': '总重量',
  'dual.start.weightHint': '若记录的重量仍然正确，可留空。',
  'dual.start.weightNeeded': '请先全部称一次。',
  'dual.start.cta': '开始清点',
};
