export const texts = {
  'activeTabs.filter.all': 'Semua',
  'activeTabs.filter.open': 'Masih pesan',
  'activeTabs.filter.printed': 'Bon dicetak',
  'activeTabs.filter.long': 'Di atas 1 jam',
};
