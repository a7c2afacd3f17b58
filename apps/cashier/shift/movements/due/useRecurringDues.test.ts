import { expect, test } from 'vitest';
import type { OutboxEntry } from '../../../api/outbox/queue/entry';
import { duesOn } from './useRecurringDues';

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
