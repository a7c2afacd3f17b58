/*
 * Pins which field decides the class of a line, for catalog items and for typed lines.
 */
import { expect, test } from 'vitest';
import { lineClassOf, typedLineClass } from './lineClass.ts';

// The kinds paket and member win over everything, then a staff_mode of "none", then the item's own
// revenue class, the resolved one, and last the kind.
test.each([
  [{ kind: 'service' }, 'service'],
  [{ kind: 'service', staff_mode: 'none' }, 'biaya_lain'],
  [{ kind: 'good' }, 'goods'],
  [{ kind: 'bundle', revenue_class_resolved: 'service' }, 'service'],
  [{ kind: 'weight', revenue_class: 'service', revenue_class_resolved: 'goods' }, 'service'],
  [{ kind: 'paket', revenue_class: 'service' }, 'paket'],
  [{ kind: 'member', staff_mode: 'none' }, 'member'],
])('%o is of the class %s', (item, expected) => {
  expect(lineClassOf(item)).toBe(expected);
});

test('what was typed says itself what it is, but a late fee is nobody’s work', () => {
  const typed = [{}, { open_revenue_class: 'goods' as const }, { kursus: { line: 'late_fee' } }];
  expect(typed.map(typedLineClass)).toEqual(['service', 'goods', 'biaya_lain']);
});
