/**
 * Indonesian wording for unfolding the notices and folding them to one.
 */
export const texts = {
  'notices.moreTpl': '{n} pemberitahuan lagi',
  'notices.fewer': 'Tampilkan satu saja',
};
