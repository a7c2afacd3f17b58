/*
 * Chinese texts for moving bills between tables, merging them and parting them again.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './moves.id';

/**
 * The count needs no plural: 3 gives “合并 3 张账单”. In the merged message {src} is the bill that goes
 * and {dst} the one that stays, in that order.
 */
export const texts: SameKeys<typeof indonesian> = {
  'moveTable.title': '换桌',
  'moveTable.movedTpl': '已换到 {code} 号桌',
  'moveTable.moveFailed': '换桌未成功，请重试',
  'moveTable.whichBill': '选择要换桌的账单',
  'moveTable.takenTpl': '{code} 号桌已有客人',
  'moveTable.joinOrApart': '选择要并入的账单，或继续分开结账。',
  'moveTable.apart': '保持单独账单',
  'moveTable.reserved.question': '{code} 号桌已预订',
  'moveTable.reserved.moveAnyway': '仍然换到这里',
  'tables.bookedAreHere': '预订的客人已到',
  'tables.seatOthers': '给其他客人',
  'tables.sitHereAnyway': '仍用这张桌',
  'merge.title': '合并账单',
  'merge.intoTpl': '并入 {bill} 的账单',
  'merge.countTpl': '合并 {n} 张账单',
  'merge.emptiesTable': '原来的桌子会空出来',
  'merge.empty': '没有其他可合并的账单',
  'merge.partFailed': '账单暂时无法分开，请重试',
  'merge.failedToast': '账单未能合并，请重试',
  'merge.pendingToast': '账单已合并，联网后其他收银台可见',
  'moveMerge.mergedTpl': '{src} 已并入 {dst} 的账单',
  'toast.billJoinedTpl': '其他收银台已把此账单并入 {bill}',
  'tables.detail.billsMerge': '合成一张账单',
};
