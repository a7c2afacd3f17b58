/*
 * Gives the Chinese headings of the settings groups and the short descriptions of the panels below
 * them. They are lists of contents more than sentences, which keeps them brief and without a full
 * stop.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './settingsGroups.id';

/**
 * guest and guestRetail differ here by a single character and stay two keys. The line for
 * settings.sub.tills is kept in the tills table.
 */
export const texts: SameKeys<typeof id> = {
  'settings.group.store': '商家',
  'settings.group.team': '员工与账号',
  'settings.group.device': '设备',
  'settings.sub.outlet': '名称、地址、营业时间',
  'settings.sub.ordering': '堂食、外带、先付或后付',
  'settings.sub.tables': '平面图和桌上的二维码',
  'settings.sub.guest': '顾客可在本设备上打开的内容',
  'settings.sub.siteOrders': '来自网页的订单',
  'settings.sub.rental': '添加出租桌台或包间、价格和时段套餐',
  'settings.sub.payments': '现金、QRIS、银行卡等',
  'settings.sub.memberMoney': '余额、积分和欠款上限',
  'settings.sub.tax': '税率和取整',
  'settings.sub.receipt': '小票顶部和底部的文字',
  'settings.sub.discount': '收银员可给的折扣上限',
  'settings.sub.users': '员工、PIN 和权限',
  'settings.sub.shift': '钱箱清点和自动关班',
  'settings.sub.account': '您的 PIN、邮箱和手机号',
  'settings.sub.printer': '小票、单据和钱箱',
  'settings.sub.kds': '订单显示在屏幕上，无需纸张',
  'settings.sub.stations': '哪道菜在哪里做',
  'settings.sub.tiles': '照片、顺序和排列',
  'settings.sub.display': '客人可看到订单和总额',
  'settings.sub.hiburan': '各分类税率和税号',
  'settings.sub.guestRetail': '顾客可在此设备上打开的内容',
};
