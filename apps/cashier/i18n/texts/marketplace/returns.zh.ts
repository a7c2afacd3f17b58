/*
 * Takes staff in Chinese through recording returned goods, from sorting the pieces and checking
 * the summary to the server's answer or refusal.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './returns.id';

/**
 * 'sumLost' names {platform} before {money}, the reverse of English, which works because values
 * are matched by name. 'sumDamagedNoCost' leaves out the loss where no cost is known.
 */
export const texts: SameKeys<typeof indonesian> = {
  'mkord.ret.title': '退回的商品',
  'mkord.ret.good': '完好',
  'mkord.ret.damaged': '损坏',
  'mkord.ret.not_returned': '未退回',
  'mkord.ret.recorded.good': '已登记完好 {n}',
  'mkord.ret.recorded.damaged': '已登记损坏 {n}',
  'mkord.ret.recorded.not_returned': '已登记未退回 {n}',
  'mkord.ret.allGood': '全部退回且完好',
  'mkord.ret.left': '还有 {n} 件未选',
  'mkord.ret.allRecorded': '已登记',
  'mkord.ret.caseNo': '{platform} 的理赔编号（如有）',
  'mkord.ret.nothingChosen': '请先填写包裹里有什么。',
  'mkord.ret.ifSaved': '将登记：',
  'mkord.ret.sumGood': '{n} 件 {name} 退回库存',
  'mkord.ret.sumDamaged': '{n} 件 {name} 损坏，损失 {money}',
  'mkord.ret.sumDamagedNoCost': '{n} 件 {name} 损坏',
  'mkord.ret.sumLost': '{n} 件 {name} 未退回，向 {platform} 索赔 {money}',
  'mkord.ret.sumLeft': '{n} 件 {name} 稍后登记',
  'mkord.ret.save': '保存',
  'mkord.ret.again': '重新发送',
  'mkord.ret.unsure': '服务器还没有回应。请重新发送：不会重复登记。',
  'mkord.ret.saved': '已登记退回的商品',

  'error.code.marketplaceReturnOutcomeChanged': '刚有其他人登记了这笔退货，请再核对数字。',
  'error.code.marketplaceReturnNotFound': '这笔退货已不存在。',
  'error.code.marketplaceReturnOutcomeInvalid': '数量与订单不符。',
  'error.code.marketplaceOrderNotFound': '这个订单已不存在。',
  'error.code.marketplaceConnectionNotFound': '这家网店已断开连接。',
};
