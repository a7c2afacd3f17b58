/**
 * Indonesian label for an entry whose spending did not go ahead.
 */
export const texts = {
  'pgFix.notHappened': 'Tidak jadi',
};
