/**
 * Indonesian texts for sharing a summary, where a cash difference reads as matching, short or
 * over.
 */
export const texts = {
  'share.button': 'Bagikan',
  'share.done': 'Sudah dibagikan.',
  'share.failed': 'Belum bisa dibagikan dari perangkat ini.',
  'share.zHeadline': '{outlet}, {date}: {total}',
  'share.zVariance': 'kas {variance}',
  'share.variance.even': 'cocok',
  'share.variance.short': 'kurang {amount}',
  'share.variance.over': 'lebih {amount}',
};
