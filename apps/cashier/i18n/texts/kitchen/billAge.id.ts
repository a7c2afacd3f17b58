/**
 * Reference wording for long-open bills, in two degrees plus a count over 3 hours.
 */
export const texts = {
  'billAge.staleTpl': 'Terbuka {age}',
  'billAge.abandonedTpl': 'Terbuka {age}, lupa ditutup?',
  'billAge.attentionTpl': '{n} bon sudah terbuka lebih dari 3 jam',
};
