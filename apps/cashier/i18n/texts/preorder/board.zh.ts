/*
 * Chinese texts for the preorder board, covering its lists, payment warnings and the notices after
 * a mark is set or withdrawn.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './board.id';

/**
 * The waiting list and its empty notice share the word 备货中, so a change to one should be made in
 * the other as well.
 */
export const texts: SameKeys<typeof id> = {
  'preorderBoard.search': '单号、姓名或手机号',
  'preorderBoard.openTpl': '{n} 单未取',
  'preorderBoard.coming': '未备好',
  'preorderBoard.list.late': '已逾期',
  'preorderBoard.list.come': '货已齐',
  'preorderBoard.list.waiting': '备货中',
  'preorderBoard.list.action': '待退款',
  'preorderBoard.noneComing': '没有备货中的订单。',
  'preorderBoard.elsewhere': '此处没有。',
  'preorderBoard.ready': '到齐',
  'preorderBoard.putOff': '延期',
  'preorderBoard.some': '已有 {n}/{all}',
  'preorderBoard.goneTpl': '{goods} 缺货',
  'preorderBoard.short': '少付',
  'preorderBoard.noDeposit': '订金未付',
  'preorderBoard.marked': '{nota} {name} 可取货',
  'preorderBoard.markIgnored': '{nota} 已在其他收银机更改。',
  'preorderBoard.hasCome': '货已齐',
  'preorderBoard.notHere': '其实还没齐',
  'preorderBoard.notHereSub': '商品可重新出售',
  'preorderBoard.unmarked': '{nota} 仍在备货',
};
