/*
 * Chinese wording for received goods: correcting them, returning them and settling the money that
 * goes with a return. It is typed from the Indonesian table through a type-only import.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './deliveries.id';

/**
 * Slot order differs from English where the grammar asks for it: backTpl puts {name} before
 * {quantity}. That works because slots are told apart by name. The texts that send the user to 支出
 * or 序列号 quote screen names, so they must change along with those names.
 */
export const texts: SameKeys<typeof id> = {
  'stock.place.deliveries': '收货记录',
  'deliveries.hint': '价格或数量输错了？选择商品即可更正。损坏或送错的商品可以退给供应商。',
  'deliveries.none': '还没有收到过货。',
  'deliveries.fromTpl': '来自{outlet}',
  'deliveries.owedTpl': '未付 {amount}',
  'deliveries.returnedTpl': '已退 {quantity}',
  'deliveries.about': '库存、应付款和已售商品的利润会重新计算。',
  'deliveries.save': '保存',
  'deliveries.savedTpl': '{name} 已更正',
  'deliveries.waitAgainTpl': '预订 {who} 的货不够，需继续等货',
  'deliveries.return': '退给供应商',
  'deliveries.returnTpl': '退回 {quantity}',
  'deliveries.back': '退回',
  'deliveries.stays': '留在这里',
  'deliveries.choose': '钱怎么处理？',
  'deliveries.settles.bill': '从应付款中扣除',
  'deliveries.settles.drawer': '现金退回钱箱',
  'deliveries.settles.nothing': '不经过收银台',
  'deliveries.transferredBack': '对方已转账退款？请在“支出”中更正该笔转账。',
  'deliveries.backTpl': '已退回 {name} {quantity}',
  'deliveries.overTpl': '欠该供应商的只剩 {owed}。其余 {rest} 怎么处理？',
  'deliveries.cash.askTpl': '钱箱支出记为 {amount}。实际取出了多少？',
  'deliveries.cash.ask': '从钱箱付的货款也记错了吗？',
  'deliveries.cash.wrong': '是，一并更正',
  'deliveries.cash.right': '没有，金额正确',
  'deliveries.paidTpl': '账单已付 {paid}，多付了 {more}。记错了还是退回了？请先在“支出”中更正。',
  'deliveries.batch': '日期或批号填错了？把数量改为 0，再重新收货。',
  'deliveries.numbered':
    '每件商品都有自己的序列号，数量不能直接修改。号码填错了？请在“库存”的“序列号”中更正。',
};
