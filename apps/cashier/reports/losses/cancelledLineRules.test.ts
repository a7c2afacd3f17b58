/*
 * Checks the wording and the waste rule for cancelled lines, from the kitchen's state and from who
 * approved. A line can count as wasted by either of two facts, so the table pairs them.
 */
import type { CancelledLine } from '@meradin/wire/reports/lossReports';
import { expect, test } from 'vitest';
import { type Translate, translate } from '../../i18n/translate';
import { approvalOf, isWastedLine, stageOf, wasteIsKnown } from './cancelledLineRules';

const t: Translate = (key, params) => translate(key, 'ID', params);

test.each<[from_state: string, kitchen_started: boolean | undefined, stage: string, isWasted: boolean]>([
  ['', true, 'Sempat dibuat', true],
  ['', false, 'Belum sampai dapur', false],
  ['', undefined, 'Tidak tercatat', false],
  ['pending', true, 'Sempat dibuat', true],
  ['pending', false, 'Menunggu', false],
  ['served', false, 'Sudah diantar', true],
])('from "%s", begun %s: %s', (from_state, kitchen_started, stage, isWasted) => {
  // The key is left out altogether for undefined, as in earlier lines that have no such record.
  const line = { from_state, ...(kitchen_started !== undefined && { kitchen_started }) };
  expect([stageOf(t, line), isWastedLine(line)]).toEqual([stage, isWasted]);
});

test.each<[CancelledLine['approval'], string | undefined, string]>([
  ['approved', 'Maya', 'Disetujui Maya'],
  ['self_pin', 'Maya', 'Dengan PIN sendiri'],
  ['none', undefined, 'Tanpa persetujuan'],
  ['', undefined, '—'],
])('approval "%s" of %s reads %s', (approval, approved_by, text) => {
  expect(approvalOf(t, { approval, ...(approved_by && { approved_by }) })).toBe(text);
});

// One line with a known stage is enough: 4 unknown of 5 passes, 5 of 5 doesn't.
test('what nobody noted is no sum', () => {
  expect(wasteIsKnown({ total_count: 5, unknown_state_count: 5 })).toBe(false);
  expect(wasteIsKnown({ total_count: 5, unknown_state_count: 4 })).toBe(true);
});
