/*
 * Checks how audit events are put into words, and the query that asks for them. The texts are
 * compared in Indonesian, through the real translations, so a reworded translation can fail these
 * tests too.
 */
import { expect, test } from 'vitest';
import { auditQuery } from '../../api/reports/lossReports';
import { type Translate, translate } from '../../i18n/translate';
import { auditDetailPairs, syncGapMinutes } from './auditTexts';
import { changeTexts } from './settingTexts';

const t: Translate = (key, params) => translate(key, 'ID', params);

// The edges of the tolerance: 5 minutes 29 seconds round to 5 and are ignored, 5 minutes 30
// seconds round to 6 and count. An arrival before the event gives a negative gap, which is 0 too.
test.each([
  ['2026-12-23T10:05:29Z', 0],
  ['2026-12-23T10:05:30Z', 6],
  ['2026-12-23T09:00:00Z', 0],
])('what happened at 10 and came at %s was on its way for %i minutes', (server_received_at, minutes) => {
  expect(syncGapMinutes({ client_created_at: '2026-12-23T10:00:00Z', server_received_at })).toBe(minutes);
});

test('tells what people can read, each once, and no sums of nothing', () => {
  // Only the part after the last dot picks the label, so both declared values share one and the
  // first, 28000, stays. The sum of 0 and the unknown order_item_id drop out.
  const payload = {
    'bill.declared': 28_000,
    declared: 30_000,
    worked_out: 0,
    order_item_id: 'x',
    to_method: 'qris',
  };
  const told = (event: Parameters<typeof auditDetailPairs>[0]) =>
    auditDetailPairs(event, t, (method) => method.toUpperCase(), 'id-ID');
  expect(told({ payload })).toEqual([
    ['Menurut kasir', 'Rp 28.000'],
    ['Menjadi', 'QRIS'],
  ]);
  const days = { member: 'Adi', ends_before: '2026-12-30', ends_after: '2027-02-28', membership_id: 'x' };
  expect(told({ payload: days })).toEqual([
    ['Member', 'Adi'],
    ['Semula', expect.stringMatching(/^Rab, 30 Des/)],
    ['Menjadi', expect.stringMatching(/^Min, 28 Feb/)],
  ]);
});

test('tells from what to what a setting was changed', () => {
  // The last change has a field without a label, so six changes give five texts.
  const changes = [
    { field: 'pb1_rate', from: '10.00', to: '0.00' },
    { field: 'method', name: 'gopay', from: true, to: false },
    { field: 'module', name: 'booking', from: false, to: true },
    { field: 'module', name: 'absensi', from: true, to: false },
    { field: 'variance_threshold_minor', from: null, to: 50_000 },
    { field: 'hiburan_config', from: null, to: null },
  ];
  expect(changeTexts(changes, t, (method) => method.toUpperCase())).toEqual([
    ...[
      'PB1 10% → 0%',
      'GOPAY mati',
      'Booking menyala',
      'Absensi mati',
      'Selisih besar perlu PIN manajer – → Rp 50.000',
    ],
  ]);
});

test('asks for a chosen kind whether that is important or not', () => {
  const days = { from: '2026-12-01', to: '2026-12-07' };
  // sensitiveOnly stays true throughout: a chosen event type has to win over it, and only without
  // one does scope=sensitive appear.
  const query = (eventType: string, cursor?: string) =>
    auditQuery({ ...days, eventType, sensitiveOnly: true }, cursor);
  expect(query('void')).toBe('from=2026-12-01&to=2026-12-07&together=true&event_type=void&limit=50');
  expect(query('', 'c')).toBe(
    'from=2026-12-01&to=2026-12-07&together=true&scope=sensitive&cursor=c&limit=50',
  );
});
