/*
 * Chinese texts for the receipt settings, covering the owner's own words, the optional facts and
 * the names of the sample items.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './receiptSettings.id';

/**
 * The hints carry the print order, with the extra lines below the closing words, so they need
 * changing if the layout of the receipt does. The same holds for item names in other languages,
 * described as below the main name.
 */
export const texts: SameKeys<typeof id> = {
  'receiptSettings.panel': '小票',
  'receiptSettings.texts': '小票上的文字',
  'receiptSettings.title': '店名下方的一行字',
  'receiptSettings.titleHint': '例如：始于 2015 年',
  'receiptSettings.footer': '结束语',
  'receiptSettings.footerHint': '打印在小票底部',
  'receiptSettings.extra': '附加内容',
  'receiptSettings.extraHint': '每行一条，印在结束语下方',
  'receiptSettings.extraPlaceholder': '例如：IG @our.shop',
  'receiptSettings.address': '地址和电话',
  'receiptSettings.taxes': '税费明细',
  'receiptSettings.taxesDesc': '关闭后，小票只显示总额',
  'receiptSettings.facts': '同时打印',
  'receiptSettings.logo': '徽标',
  'receiptSettings.cashier': '收银员姓名',
  'receiptSettings.table': '桌号',
  'receiptSettings.langs': '其他语言的商品名',
  'receiptSettings.langsDesc': '打印在主名称下方，方便外国客人',
  'receiptSettings.sample': '小票样本',
  'receiptSettings.sampleCoffee': '冰奶咖啡',
  'receiptSettings.sampleBread': '牛角面包',
  'receiptSettings.sampleItem': '样例商品',
};
