import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { reservations, waitlistEntries } from '../../../server/src/booking/rows';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { shifts } from '../../../server/src/shift/shiftRows';
import { floorTables } from '../../../server/src/tables/tables';
import { mayBeDone } from '../../api/write/refusal';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { startTillServer } from '../../testing/startTillServer';
import { writeDown, writeDownWaiting } from './writeDown';

const server = await startTillServer();
const hour = (ahead: number) => new Date(Date.now() + ahead * 3_600_000).toISOString();

test.each([
  ['nothing', undefined, []],
  ['20.000', { method: 'cash', amount: 20_000 }, [20_000]],
])(
  'guests who pay %s ahead are kept the hour that was typed last, whichever answer got lost',
  async (_, payment, paid) => {
    const { person, shop } = await openShop(server);
    await signInWith(person, '1234');
    const { db, outlet } = shop;
    const table_id = db.insert(floorTables, {
      outlet_id: outlet.id,
      code: 'M1',
      cleaning_status: 'clean',
    }).id;
    rentOut(db, outlet.id, [table_id]);
    db.insert(shifts, {
      outlet_id: outlet.id,
      device_id: randomUUID(),
      cashier_user_id: person.id,
      opening_float: 0,
      opened_at: new Date().toISOString(),
      cash_count_skipped: false,
      is_end_of_day: false,
    });
    const clientEventId = randomUUID();
    const typed = (reserved_for: string) => ({
      client_event_id: clientEventId,
      outlet_id: outlet.id,
      contact_name: 'Ratna',
      party_size: 2,
      reserved_for,
      table_id,
      hold_minutes: 60,
      payment,
    });
    const [first, second] = [hour(2), hour(6)];
    server.fail('/v1/reservations', { dropAnswer: true }, { times: 1 });
    const failure = await writeDown({ clientEventId }, typed(first)).catch((error) => error);
    expect(mayBeDone(failure)).toBe(true);

    const saved = await writeDown({ clientEventId, wasSent: true }, typed(second));
    expect(saved.reserved_for).toBe(second);
    expect(db.list(reservations, {}).map(({ reserved_for }) => reserved_for)).toEqual([second]);
    expect(db.list(payments, {}).map(({ amount }) => amount)).toEqual(paid);
  },
);

test('who waits stands in the list once, with as many as were typed last', async () => {
  const { person, shop } = await openShop(server);
  await signInWith(person, '1234');
  const guests = {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    contact_name: 'Ratna',
    contact_phone: '',
    note: '',
    customer_id: null,
  };
  server.fail('/v1/waitlist', { dropAnswer: true }, { times: 1 });
  await writeDownWaiting({}, { ...guests, party_size: 2 }).catch(() => undefined);
  await writeDownWaiting({ wasSent: true }, { ...guests, party_size: 5 });
  const waiting = shop.db.list(waitlistEntries, { status: 'waiting' });
  expect(waiting.map(({ party_size }) => party_size)).toEqual([5]);
});
