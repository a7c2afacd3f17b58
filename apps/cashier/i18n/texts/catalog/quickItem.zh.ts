/*
 * Chinese wording for adding an item on the spot and for sorting out a barcode that is already
 * known.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './quickItem.id';

/**
 * A deleted item has two texts: restoreTpl offers to bring it back, while managerRestoresTpl only
 * says that a manager can.
 */
export const texts: SameKeys<typeof id> = {
  'quickItem.title': '新商品',
  'quickItem.dayPass': '新日票',
  'quickItem.open': '新增此项',
  'quickItem.barcodeTpl': '条码 {code}',
  'quickItem.price': '售价',
  'quickItem.add': '添加',
  'quickItem.addAnyway': '仍然添加',
  'quickItem.giveCode': '列表里已有？把此条码用于',
  'quickItem.codeGivenTpl': '此条码现用于{item}',
  'quickItem.codeTakenBackTpl': '已从{item}移除此条码。它可能还在已添加的商品中，请先检查再继续。',
  'quickItem.deleted': '此条码曾被使用',
  'quickItem.restoreTpl': '恢复{item}',
  'quickItem.managerRestoresTpl': '{item}已删除，经理可以恢复。',
  'quickItem.again': '重新发送',
  'quickItem.addedTpl': '{name}已上架，继续添加下一个？',
  'quickItem.sameNameTpl': '已有同名商品：{item}',
  'quickItem.errors.failed': '未能添加，请重试。',
};
