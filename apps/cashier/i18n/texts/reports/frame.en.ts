export const texts = {
  'reports.total': 'Total',
  'reports.open': 'Open',
  'reports.exportTpl': 'Export {period}',
  'reports.seeSales': 'See the sales',
  'reports.period.months': 'Which month?',
  'reports.member': 'Customer',
};
