/*
 * Guides a new user in Chinese through the first sale, and tells phone users that a tablet can
 * show goods and order together.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './firstSale.id';

/**
 * Button names such as “收款” and “稍后付款” are written out inside the steps, so they have to follow
 * the labels on the buttons. The {show} and {url} placeholders stay in Latin letters because they
 * are filled by name.
 */
export const texts: SameKeys<typeof id> = {
  'firstSale.title': '您的第一笔销售',
  'firstSale.step.addMenu': '添加要卖的商品和价格。',
  'firstSale.step.noSellable': '让至少一个商品在这里可售。',
  'firstSale.step.tap': '点顾客要买的。',
  'firstSale.step.tapPhoneTpl': '点顾客要买的，再点“{show}”。',
  'firstSale.step.table': '堂食？请选桌台。',
  'firstSale.step.tableOnly': '选择客人的桌台。',
  'firstSale.step.payFirst': '点“收款”，收下钱。',
  'firstSale.step.orderFirst': '点“收款”；客人还在用餐就点“稍后付款”。',
  'firstSale.step.sendFirst': '点“送厨房”；客人马上付款就点“送单并收款”。',
  'firstSale.step.startUnit': '打开“桌台”，选一张并开始计时。',
  'firstSale.step.endUnit': '结束后点“结束并收款”。',
  'firstSale.step.takeIn': '填写顾客姓名，然后保存单据。',
  'firstSale.noPrinter': '打印机可以以后再接。',
  'firstSale.hide': '隐藏',
  'phone.tabletTip.title': '平板也能用',
  'phone.tabletTip.bodyFnb': '平板可同时显示商品和订单，适合放在收银台。',
  'phone.tabletTip.bodyRetail': '平板可同时显示商品和购物清单，适合放在收银台。',
  'phone.tabletTip.how': '在平板上安装 Meradin，用同一账号登录，商品和销售记录都在。',
  'phone.tabletTip.size': '8 英寸以上的屏幕最合适。',
  'phone.tabletTip.note': '这部手机仍可继续收银。',
  'phone.tabletTip.ok': '知道了',
  'phone.tabletTip.share': '发送链接',
  'phone.tabletTip.shareMessage': '在平板上安装 Meradin：{url}',
};
