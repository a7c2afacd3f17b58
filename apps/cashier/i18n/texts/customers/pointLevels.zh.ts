/*
 * Chinese wording for setting up point levels and for showing a member's level with its
 * multiplier.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './pointLevels.id';

/**
 * The × sign of the other languages becomes a word after {times}, so {times} must be the bare
 * number: 2 gives "2 倍积分".
 */
export const texts: SameKeys<typeof indonesian> = {
  'pointLevels.title': '积分等级',
  'pointLevels.desc': '消费越多，积分越快',
  'pointLevels.rowTpl': '累计消费 {amount} · {times} 倍积分',
  'pointLevels.fromStartTpl': '首次消费起 · {times} 倍积分',
  'pointLevels.add': '添加等级',
  'pointLevels.name': '等级名称',
  'pointLevels.nameHint': '例如：金卡',
  'pointLevels.threshold': '累计消费',
  'pointLevels.times': '积分倍数',
  'pointLevels.remove': '删除',
  'pointLevels.removeTpl': '删除“{name}”？',
  'pointLevels.removeBody': '已得积分保留。从下次消费起，会员按下一级别积分。',
  'pointLevels.nameMissing': '请先填写等级名称',
  'member.loyaltyTier.line': '{tier}：{times} 倍积分',
  'error.code.loyaltyTierTaken': '该消费金额已有等级',
};
