export const texts = {
  'closeVoids.approvePartTpl': '{n} bon terbuka ikut dibatalkan.',
};
