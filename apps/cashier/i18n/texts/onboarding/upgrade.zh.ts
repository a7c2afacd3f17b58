/*
 * Words in Chinese the turn of a business into a service business, from the announced changes to
 * the steps afterwards.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './upgrade.id';

/**
 * One form serves every {count}, so no singular and plural choices are needed. The quoted “服务”
 * must match the name of the screen it points to.
 */
export const texts: SameKeys<typeof id> = {
  'upg.title': '改为服务行业',
  'upg.lead': '以前的销售记录保持不变。',
  'upg.servicesTpl': '{count} 个菜品变为服务，价格不变。',
  'upg.archivedTpl': '{count} 个套餐将归档。',
  'upg.same': '在您重新回答税费问题之前，顾客支付的金额不变。',
  'upg.addTpl': '添加 {count} 项示例服务',
  'upg.addHint': '价格以后可以修改。',
  'upg.owedTpl': '还有 {count} 个账单、预订或预付时长未处理，请先完成。',
  'upg.unsentTpl': '本设备还有 {count} 条数据未发送。请联网后再检查。',
  'upg.again': '再检查一次',
  'upg.submit': '改为服务行业',
  'upg.slow': '比平时久一些，请稍候。',
  'upg.done': '现在是服务行业了',
  'upg.addFailed': '示例服务未能添加，请从“服务”中添加。',
  'upg.done.step1': '检查服务项目',
  'upg.done.step1Sub': '在“服务”中补充时长和价格。',
  'upg.done.step2': '添加服务人员',
  'upg.done.step2Sub': '在设置中添加，账单上即可选择。',
  'upg.done.step3': '回答税费问题',
  'upg.done.step3Sub': '服务的税与餐饮不同。',
};
