export const texts = {
  'reports.total': '合计',
  'reports.open': '打开',
  'reports.exportTpl': '导出 {period}',
  'reports.seeSales': '查看销售',
  'reports.period.months': '哪个月？',
  'reports.member': '顾客',
};
