/*
 * Checks that a trial prices a class that has no units, and that expected failures come back as
 * codes instead of exceptions.
 */
import { expect, test } from 'vitest';
import { aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import { wib } from '../session.fixture.ts';
import { rentalTryPrice } from './tryPrice.ts';

const trial = {
  outletId: 'jakarta',
  kelasId: 'vip',
  startSec: wib('2026-03-07 19:00'),
  minutes: 120,
  member: false,
};

test('a class without units can be tried', () => {
  const config = aConfig({ kelas: [aKelas({ id: 'vip' })] });
  // Two hours at 30,000.
  expect(rentalTryPrice(config, trial)).toMatchObject({ ok: true, result: { timeTotal: 60_000 } });
  // The trial's made-up unit must not stay behind in the caller's configuration.
  expect(config.units).toHaveLength(1);
});

// Each row spoils one thing: the tax rate, the class or the length.
test.each([
  ['pajak_hiburan_missing', { outlets: [anOutlet({ settings: { pajak_hiburan_collect: true } })] }, trial],
  ['unknown_reference', {}, { ...trial, kelasId: 'gone' }],
  ['rental_events_invalid', {}, { ...trial, minutes: -1 }],
])('says why not: %s', (code, config, wanted) => {
  expect(rentalTryPrice(aConfig({ kelas: [aKelas({ id: 'vip' })], ...config }), wanted)).toEqual({
    ok: false,
    code,
  });
});
