/**
 * Reference wording for elapsed time; the English and Chinese tables take their keys from it.
 */
export const texts = {
  'catalogItemEditor.history.justNow': 'baru saja',
  'catalogItemEditor.history.minutesAgo': '{n} menit lalu',
  'catalogItemEditor.history.hoursAgo': '{n} jam lalu',
  'catalogItemEditor.history.daysAgo': '{n} hari lalu',
};
