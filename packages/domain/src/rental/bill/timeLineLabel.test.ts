/*
 * Builds the Indonesian label and translates it back out of its text. Brackets in a package's own
 * name must survive, as only a last pair that ends in "prabayar" is read as prepaid time.
 */
import { expect, test } from 'vitest';
import { rentalLabelNames, rentalTimeLabel } from './timeLineLabel.ts';

test.each([
  [{}, 'Rental Meja 1 · VIP', '租用 Meja 1 · VIP'],
  [
    { prepaidMinutes: 90 },
    'Rental Meja 1 · VIP (1 h 30 min prepaid)',
    '租用 Meja 1 · VIP (1 小时 30 分钟 预付)',
  ],
  [{ packageName: 'Paket malam (hemat)' }, 'Paket malam (hemat)', 'Paket malam (hemat)'],
])('guests read in their language what they have played: %j', (paid, english, chinese) => {
  const names = rentalLabelNames(rentalTimeLabel({ code: 'Meja 1', kelas: 'VIP' }, paid));
  expect([names['en-US'], names['zh-CN']]).toEqual([english, chinese]);
});
