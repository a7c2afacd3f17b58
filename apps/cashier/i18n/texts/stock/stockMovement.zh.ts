/*
 * Chinese labels for the stock report, its movement kinds and its losses, typed from the
 * Indonesian table.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stockMovement.id';

/**
 * Produced goods read 生产入库 and received goods 入库, which keeps the two inflows apart. The uncosted
 * message needs only {n}, as neither noun nor verb changes with the number.
 */
export const texts: SameKeys<typeof id> = {
  'stock.place.movement': '库存报表',
  'stockMovement.none': '这些天没有库存记录。',
  'stockMovement.lost': '损耗',
  'stockMovement.noneLost': '没有丢失或报废。',
  'stockMovement.ofDish': '订单已取消',
  'stockMovement.nobody': '未记录经手人',
  'stockMovement.still': '没有变动',
  'stockMovement.used': '已用',
  'stockMovement.soldOrUsed': '售出和使用',
  'stockMovement.repriced': '价格变动',
  'stockMovement.uncostedTpl': '{n} 个商品的成本未知，未计入。',
  'stockMovement.kind.opening': '期初',
  'stockMovement.kind.received': '入库',
  'stockMovement.kind.produced_in': '生产入库',
  'stockMovement.kind.transfer_in': '从其他门店调入',
  'stockMovement.kind.sold': '售出',
  'stockMovement.kind.transfer_out': '调往其他门店',
  'stockMovement.kind.returned_to_supplier': '退货',
  'stockMovement.kind.production_out': '用于生产',
  'stockMovement.kind.adjustment': '盘点差异',
  'stockMovement.kind.waste': '报废',
  'stockMovement.kind.closing': '期末',
};
