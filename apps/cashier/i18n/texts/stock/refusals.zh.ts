/*
 * Chinese messages for refused stock entries, keyed by error code and typed from the Indonesian
 * table through an import that leaves no code behind.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * {serial} stands between spaces, so a number such as A12 stays apart from the Chinese characters.
 * The weight-unit message keeps “ons” in brackets beside 百克, because that unit differs from the
 * kilogram and gram.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.supplierExists': '这个名称已经有了，请把这一个从列表移除。',
  'error.code.stockQuantityInvalid': '这个数量不对，请再检查一下。',
  'error.code.batchCodeRequired': '这件商品需要批号和到期日。',
  'error.code.serialNotFound': '找不到该序列号。',
  'error.code.serialInStock': '序列号 {serial} 已在库存中。',
  'error.code.serialNotInStock': '序列号 {serial} 不在库存中，请另选一件。',
  'error.code.serialTaken': '序列号 {serial} 已属于另一件商品。',
  'error.code.serialSettled': '序列号为 {serial} 的商品刚刚售出或已移出库存，号码不能再更改。',
  'error.code.serialsCountMismatch': '序列号数量与商品数量不符。',
  'error.code.dualUnitWeightRequired': '请同时填写重量。',
  'error.code.dualUnitNeedsWeight': '只有按克、百克（ons）或公斤计库存的商品才能这样设置。',
  'error.code.valuationBeforeLedger': '该日期还没有库存价值记录。',
  'error.code.stockNotCounted': '请先盘点库存，才能设置提醒。',
  'error.code.supplierMissing': '请先选择供应商。',
  'error.code.stockFromRecipe': '数量由配方决定，请盘点原料。',
  'error.code.returnAboveDelivery': '退回的数量不能超过收到的数量。',
  'error.code.deliveryInOtherUnit': '该商品现在按另一种单位计数，这次收货无法再修改。请直接盘点库存。',
};
