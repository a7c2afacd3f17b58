/*
 * Describes the same audit events in Chinese, together with the lines for staff who leave or
 * return.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './settingsChanges.id';

/**
 * The event lines leave out who made the change. In leftTpl and backTpl, {name} is the person who
 * left or returned.
 */
export const texts: SameKeys<typeof indonesian> = {
  'txdetail.audit.event.taxes_changed': '更改了税费',
  'txdetail.audit.event.payment_methods_changed': '更改了付款方式',
  'txdetail.audit.event.module_switched': '开启或关闭了功能',
  'txdetail.audit.event.business_renamed': '更改了商家或门店名称',
  'txdetail.audit.event.business_type_changed': '更改了行业类型',
  'txdetail.audit.event.limits_changed': '更改了需要经理 PIN 的限额',
  'txdetail.audit.event.float_corrected': '更正了备用金',
  'txdetail.audit.event.hours_changed': '更改了营业日结束时间或时区',
  'txdetail.audit.event.rights_changed': '更改了某人的权限或角色',
  'reports.audit.leftTpl': '{name} 已离职',
  'reports.audit.backTpl': '{name} 重新入职',
};
