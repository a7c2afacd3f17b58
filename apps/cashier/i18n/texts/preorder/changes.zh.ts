/*
 * Chinese texts for changing a preorder's date, size, quantity or price, each result saying what
 * is still due or overpaid.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './changes.id';

/**
 * The overpaid texts tie the return to pickup, so no money changes hands at the moment of the
 * change.
 */
export const texts: SameKeys<typeof id> = {
  'preorderDate.title': '更改取货日期',
  'preorderDate.save': '{day} 可取',
  'preorderDate.done': '{nota} 将于 {day} 可取',
  'preorderSwap.title': '更改尺码或数量',
  'preorderSwap.pick': '请选择尺码',
  'preorderSwap.go': '换成 {size}',
  'preorderSwap.now': '已订',
  'preorderSwap.there': '现有 {n} 件',
  'preorderSwap.none': '需要订货',
  'preorderSwap.done': '{nota} 已换成 {size}，还需付 {amount}',
  'preorderSwap.back': '{nota} 已换成 {size}。多付 {amount}，取货时退还。',
  'preorderSwap.countTitle': '更改数量',
  'preorderSwap.howMany': '数量',
  'preorderSwap.count': '请更改数量',
  'preorderPiece.title': '重新测量或改价',
  'preorderPiece.done': '{nota} 已修改，还需付 {amount}',
  'preorderPiece.back': '{nota} 已修改。多付 {amount}，取货时退还。',
};
