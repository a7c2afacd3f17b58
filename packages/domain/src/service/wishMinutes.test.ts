import { expect, test } from 'vitest';
import { wishMinutes } from './wishMinutes.ts';

const smoothing = {
  variants: [
    { id: 'short', duration_minutes: 90 },
    { id: 'long', duration_minutes: 150 },
    { id: 'longest', duration_minutes: 240, archived_at: '2026-01-01T00:00:00.000Z' },
  ],
};
const items = new Map<string, object>([
  ['smoothing', smoothing],
  ['wash', { duration_minutes: 15 }],
]);
const slot = (item_id: string, item_variant_id = '') => ({
  min_pick: 1,
  options: [{ item_id, item_variant_id }],
});

test.each([
  ['the longest size', smoothing, 150],
  ['a size that has no time of its own', { duration_minutes: 60, variants: [{ id: 'a' }] }, 60],
  ['all that is in a set', { bundle_slots: [slot('smoothing', 'long'), slot('wash')] }, 165],
  ['what nobody has said', { variants: [{ id: 'a' }], bundle_slots: [] }, null],
])('whoever wants it is thought to take as long as %s', (_, item, minutes) =>
  expect(wishMinutes(item, (id) => items.get(id))).toBe(minutes),
);
