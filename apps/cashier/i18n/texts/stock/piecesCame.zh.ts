/*
 * Chinese wording for receiving goods by pieces and weight, including questions about old stock.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './piecesCame.id';

/**
 * {unit} and {label} touch the Chinese text without spaces, so they should be passed without
 * padding.
 */
export const texts: SameKeys<typeof id> = {
  'pieces.weight': '重量',
  'pieces.priceTotal': '总价',
  'pieces.perTpl': '每{unit}',
  'pieces.oddTpl': '{one}/{label}，平时是 {usual}。请核对数字。',
  'pieces.oldTpl': '账面还有 {weight}，但个数（{label}）为零。还有旧的吗？',
  'pieces.oldHowTpl': '旧的还有几{label}？',
  'pieces.oldLeftTpl': '旧的 {n} {label}',
  'pieces.oldNone': '没有了',
  'pieces.oldSome': '还有',
  'receive.lack.weight': '请先称重，再填写重量',
  'receive.lack.pieces': '按个计价：请填写个数',
};
