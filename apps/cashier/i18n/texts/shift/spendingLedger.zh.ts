/**
 * Chinese label for a spending entry that did not take place.
 */
export const texts = {
  'pgFix.notHappened': '未发生',
};
