/*
 * Words in Chinese how an outlet is added and taken into use.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './newOutlet.id';

/**
 * The otherType text keeps its condition for a reason: the type is to be changed before the first
 * sale.
 */
export const texts: SameKeys<typeof id> = {
  'newOutlet.open': '添加门店',
  'newOutlet.hint': '菜单、税费、付款方式和规则都相同，库存从零开始。',
  'newOutlet.servicesApart': '洗衣店、美发店等服务业，请用另一个手机号或邮箱注册为新商家。',
  'newOutlet.othersApart': '餐饮、零售和计时出租，请用另一个手机号或邮箱注册为新商家。',
  'newOutlet.who': '还有谁可以在那里工作？',
  'newOutlet.submit': '开设门店',
  'newOutlet.openedTpl': '{name} 可以使用了',
  'newOutlet.howTpl': '在该门店使用的平板上，打开个人资料，点“切换门店”，选择 {name}。',
  'newOutlet.otherType': '如果行业类型不同，请在第一笔销售之前在那台平板上更改：设置 › 完善店铺 › 行业类型。',
};
