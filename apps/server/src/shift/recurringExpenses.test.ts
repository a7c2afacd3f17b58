import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openTill } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { expenseCategories } from './expenseCategories.ts';

const server = await startTestServer();
afterAll(() => server.close());
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-02-01T03:00:00Z') }));
afterEach(() => void vi.useRealTimers());

test('rent falls due each month, and what fell due before its day was moved stays on offer', async () => {
  const shop = await server.business();
  const outlet_id = shop.outlet.id;
  const schedule = {
    freq: 'monthly',
    day_of_month: 5,
    starts_on: '2026-02-01',
    effective_from: '2026-02-01',
  };
  const rent = {
    client_event_id: randomUUID(),
    outlet_id,
    name: 'Sewa kios',
    category_id: expenseCategories[0]!.id,
    amount_minor: 1_500_000,
    amount_varies: false,
    payment_source: 'drawer',
    schedule,
  };
  const path = '/v1/pengeluaran/recurring';
  const { body } = await shop.owner.post(path, rent);
  const till = await openTill(shop);
  expect((await till.post(path, rent)).body.error).toBe('capability_denied');
  const dueOn = async (day: string) => {
    vi.setSystemTime(`${day}T03:00:00Z`);
    const { due } = (await shop.ownerElsewhere().get(`${path}/due?outlet_id=${outlet_id}`)).body;
    return due.map(({ due_date }: { due_date: string }) => due_date);
  };
  expect(await dueOn('2026-02-04')).toEqual([]);
  expect(await dueOn('2026-02-05')).toEqual(['2026-02-05']);
  const moved = { ...schedule, day_of_month: 10, starts_on: '2026-03-01', effective_from: '2026-03-01' };
  await shop.ownerElsewhere().patch(`${path}/${body.id}`, { client_event_id: randomUUID(), schedule: moved });
  expect(await dueOn('2026-03-05')).toEqual(['2026-02-05']);
  expect(await dueOn('2026-03-10')).toEqual(['2026-03-10']);
  await shop
    .ownerElsewhere()
    .patch(`${path}/${body.id}`, { client_event_id: randomUUID(), ends_on: '2026-03-31' });
  expect(await dueOn('2026-04-12')).toEqual([]);
  const odd = { ...rent, client_event_id: randomUUID(), schedule: { ...schedule, day_of_month: 32 } };
  expect((await shop.ownerElsewhere().post(path, odd)).body.error).toBe('recurring_schedule_invalid');
});

test('what fell due before the rent was raised is offered as it was then', async () => {
  const shop = await server.business();
  const outlet_id = shop.outlet.id;
  const path = '/v1/pengeluaran/recurring';
  const weekly = { freq: 'weekly', weekday: 6, starts_on: '2026-02-01', effective_from: '2026-02-01' };
  const { body } = await shop.owner.post(path, {
    client_event_id: randomUUID(),
    outlet_id,
    name: 'Sewa kios',
    category_id: expenseCategories[0]!.id,
    amount_minor: 100,
    amount_varies: false,
    payment_source: 'bank',
    schedule: weekly,
  });
  const change = (more: object) =>
    shop.ownerElsewhere().patch(`${path}/${body.id}`, { client_event_id: randomUUID(), ...more });
  const amounts = async () => {
    const { due } = (await shop.ownerElsewhere().get(`${path}/due?outlet_id=${outlet_id}`)).body;
    return due.map(({ amount_minor }: { amount_minor: number }) => amount_minor);
  };
  vi.setSystemTime('2026-02-10T03:00:00Z');
  await change({ amount_minor: 1_200 });
  await change({ amount_minor: 120 });
  expect(await amounts()).toEqual([100, 100]);
  // Told today, from the first of March on.
  const later = { ...weekly, starts_on: '2026-03-01', effective_from: '2026-03-01' };
  await change({ amount_minor: 150, schedule: later });
  vi.setSystemTime('2026-03-01T03:00:00Z');
  expect(await amounts()).toEqual([100, 100, 120, 120, 150]);
});

test('a pay-out that turned out to be for something else leaves the rent due', async () => {
  const shop = await server.business();
  const outlet_id = shop.outlet.id;
  const path = '/v1/pengeluaran/recurring';
  const [rent, other] = expenseCategories;
  const { body } = await shop.owner.post(path, {
    client_event_id: randomUUID(),
    outlet_id,
    name: 'Sewa kios',
    category_id: rent!.id,
    amount_minor: 500_000,
    amount_varies: false,
    payment_source: 'drawer',
    schedule: { freq: 'monthly', day_of_month: 1, starts_on: '2026-02-01', effective_from: '2026-02-01' },
  });
  const due = async () => (await shop.owner.get(`${path}/due?outlet_id=${outlet_id}`)).body.due.length;
  const till = await openTill(shop, 'owner');
  const paid = await shop.owner.post(`/v1/shifts/${till.shiftId}/till-movements`, {
    client_event_id: randomUUID(),
    type: 'pay_out',
    amount: 500_000,
    reason: 'Sewa kios',
    actor_user_id: '',
    purpose: { kind: 'expense', category_id: rent!.id },
    recurring: { template_id: body.id, due_date: '2026-02-01' },
  });
  expect(await due()).toBe(0);
  const answer = await shop.owner.post('/v1/pengeluaran/classify', {
    client_event_id: randomUUID(),
    purpose: { kind: 'expense', category_id: other!.id },
    items: [{ till_movement_id: paid.body.id, expected_seq: 0 }],
  });
  expect(answer.body.results).toMatchObject([{ status: 'ok' }]);
  expect(await due()).toBe(1);
});
