import { expect, test } from 'vitest';
import type { OutboxEntry } from '../../../api/outbox/queue/entry';
import { dueMeant, duesOn } from './useRecurringDues';

const due = (name: string, due_date: string) => ({
  template_id: name,
  due_date,
  name,
  category_id: 'gas',
  amount_minor: 60_000,
  amount_varies: false,
  payment_source: 'drawer' as const,
});

test('shows what is due by today, the oldest first, and not what waits in the queue already', () => {
  const paid = {
    kind: 'tillMovement',
    recurring: { template_id: 'Gas', due_date: '2026-03-01' },
  } as unknown as OutboxEntry;
  const dues = [
    due('Sampah', '2026-03-02'),
    due('Air', '2026-03-02'),
    due('Gas', '2026-03-01'),
    due('Sewa', '2026-03-04'),
  ];
  const shown = duesOn('2026-03-03', [...dues, due('Iuran', '2026-02-28')], [paid]);
  expect(shown.map(({ name, lateDays }) => [name, lateDays])).toEqual([
    ['Iuran', 3],
    ['Air', 1],
    ['Sampah', 1],
  ]);
});

test.each([
  ['the same kind and sum', { categoryId: 'gas', amountMinor: 60_000 }, ['Air'], 'Air'],
  ['another sum', { categoryId: 'gas', amountMinor: 50_000 }, ['Air'], undefined],
  ['another kind', { categoryId: 'listrik', amountMinor: 60_000 }, ['Air'], undefined],
  ['one of two that are alike', { categoryId: 'gas', amountMinor: 60_000 }, ['Air', 'Gas'], undefined],
  [
    'what somebody else earns, too',
    { categoryId: 'gas', amountMinor: 60_000, isWages: true },
    ['Air'],
    undefined,
  ],
])('a payment of %s settles what is due, or nothing', (_, paid, names, settled) => {
  const dues = duesOn(
    '2026-03-03',
    names.flatMap((name) => [due(name, '2026-03-02'), due(name, '2026-03-01')]),
    [],
  );
  const found = dueMeant(dues, { isWages: false, ...paid });
  expect(found?.name).toBe(settled);
  if (found) expect(found.due_date).toBe('2026-03-01');
});
