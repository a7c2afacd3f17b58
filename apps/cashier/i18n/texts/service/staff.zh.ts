import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './staff.id';

export const texts: SameKeys<typeof id> = {
  'staff.new': '新员工',
  'staff.add': '添加员工',
  'staff.editTpl': '编辑 {name}',
  'staff.name': '姓名',
  'staff.nickname': '称呼',
  'staff.role': '职位',
  'staff.daysOff': '每周休息日',
  'staff.account': '收银账号',
  'staff.accountHint': '如果此人也登录收银台。',
  'staff.serves': '接待顾客',
  'staff.servesHint': '显示在收银台和日程中',
  'staff.offToday': '今天休息',
  'staff.hereToday': '今天上班',
  'staff.leave': '已离职',
  'staff.leaveTitleTpl': '{name} 已离职？',
  'staff.leaveHint':
    '收银台和日程上不再显示此人。做过的服务和提成都会保留。如果回来上班，在本页打开其名字即可。',
  'staff.comeBack': '重新上班',
  'staff.changedSinceTpl': '{name} 的资料之后在其他收银台又改过，以那边为准。',
  'txStaff.title': '由谁完成',
  'txStaff.needsOnline': '更改员工需要联网。',
  'txStaff.unassigned': '没有员工',
  'txStaff.change': '更改员工',
  'txStaff.reason': '原因（可不填）',
  'txStaff.tipStaysTpl': '小费仍归{name}',
  'staff.keep': '记住上一位服务的员工',
  'staff.keepHint': '在本收银台顶部点选的员工，下一位顾客仍默认由其接待',
};
