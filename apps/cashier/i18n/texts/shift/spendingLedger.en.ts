/**
 * English label for marking a spending entry as something that never happened.
 */
export const texts = {
  'pgFix.notHappened': 'Never happened',
};
