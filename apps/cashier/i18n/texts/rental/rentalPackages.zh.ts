/*
 * Chinese wording for building packages, pricing them and picking their items from the menu, with
 * amounts filled in as placeholders.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPackages.id';

/**
 * guestPaysTax words the tax as included in {total}, not added on top, so the total filled in must
 * already contain it. guestPays is the variant that leaves tax out of the sentence.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.pkg.add': '套餐',
  'rental.pkg.new': '新套餐',
  'rental.pkg.take': '采用',
  'rental.pkg.suggested': '建议：{price}（原价 {normal}）',
  'rental.pkg.name': '套餐名称',
  'rental.pkg.nameTaken': '已有同名套餐。',
  'rental.pkg.normal': '单独计时原价 {normal}',
  'rental.pkg.kind.table': '整台',
  'rental.pkg.kind.ticket': '单人票',
  'rental.pkg.duration': '时长',
  'rental.pkg.price': '套餐价格',
  'rental.pkg.price.fixed': '固定价格',
  'rental.pkg.price.paid': '部分时长免费',
  'rental.pkg.paid': '付费时长',
  'rental.pkg.addItem': '餐饮',
  'rental.pkg.limited': '仅在特定时段出售',
  'rental.pkg.remove': '删除套餐',
  'rental.pkg.unpriced': '套餐中有已停售的商品，请先移除。',
  'rental.pkg.guestPays': '客人支付 {total}。',
  'rental.pkg.guestPaysTax': '客人支付 {total}，含娱乐税 {tax}。',
  'rental.pkg.noVariants': '菜单还是空的。',
  'rental.cfg.pkg.removeItem': '从套餐中移除 {name}',
  'rental.cfg.pkgItems.title': '从菜单选择',
  'rental.cfg.pkgItems.search': '搜索菜单',
};
