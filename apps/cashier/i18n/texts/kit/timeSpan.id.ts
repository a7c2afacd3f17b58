/**
 * Reference wording for durations, from which the translations derive their key type.
 */
export const texts = {
  'timeSpan.minutes': '{m} menit',
  'timeSpan.hours': '{h} jam',
  'timeSpan.both': '{h} jam {m} menit',
};
