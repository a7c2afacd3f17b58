export const texts = {
  'reports.forecast.day': 'Date',
  'reports.forecast.expected': 'Expected',
  'reports.forecast.week': 'week',
  'reports.forecast.total': 'Likely to come in, 7 days',
  'reports.forecast.how': 'The middle of the same weekdays in the last eight weeks.',
  'reports.forecast.none': 'The forecast appears after three weeks of sales.',
  'reports.stockValue.none': 'No goods with counted stock yet.',
};
