export const texts = {
  'pg.due.cardTitle': '到期费用',
  'pg.due.other': '或用于其他',
  'pg.due.lateTpl': '逾期 {n} 天',
  'pg.due.today': '今天',
  'pg.due.allTpl': '查看全部（{n}）',
  'pg.due.meant': '支付到期费用',
  'pg.due.justPaidTpl': '{name} 刚刚已由其他收银台支付',
  'pg.due.paidElsewhere': '{amount} 已记录，但 {name} 已在另一台收银机支付',
  'pg.bill.leftTpl': '剩余 {amount}',
  'pg.block.bill': '请先选择账单。',
};
