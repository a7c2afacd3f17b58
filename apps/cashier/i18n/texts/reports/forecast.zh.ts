export const texts = {
  'reports.forecast.day': '日期',
  'reports.forecast.expected': '预计',
  'reports.forecast.week': '一周',
  'reports.forecast.total': '预计 7 天收入',
  'reports.forecast.how': '取最近八周同一星期几的中间值。',
  'reports.forecast.none': '营业三周后会显示预测。',
  'reports.stockValue.none': '还没有统计库存的商品。',
};
