/*
 * Opens a service shop with the sample services, people and deal, and hands a test the helpers to
 * sell, pay out and look at what is owed. Sales go through the till and payouts through the
 * manager's login, over the same HTTP routes, while names are looked up straight in the database.
 * Tests can therefore speak of people and services by name. Each call makes a business and a till
 * of its own.
 */
import { randomUUID } from 'node:crypto';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { LinePerson } from '@meradin/wire/bills/serviceLine';
import { items } from '../catalog/itemRows.ts';
import { addDeal } from '../sample/barber/deal.ts';
import { addPeople } from '../sample/barber/people.ts';
import { addServices } from '../sample/barber/services.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import type { TestServer } from '../testing/startTestServer.ts';
import { serviceStaff } from './serviceStaff.ts';

/** The sample barber, with 500.000 in the drawer and nothing sold yet. */
export async function openBarber(server: TestServer) {
  const shop = await server.business({ name: 'Barber Uji', outlet: { vertical: 'service' } });
  const { db, outlet, owner } = shop;
  const sample = { db, outlet, owner: owner.user, now: new Date() };
  for (const add of [addServices, addPeople, addDeal]) add(sample);
  const till = await openTill(shop, 'cashier', 500_000);
  const manager = await shop.staff('manager');

  // Throws for a name that the sample doesn't have, so a typing error shows at once.
  const idOf = (name: string) => db.first(serviceStaff, { outlet_id: outlet.id, name })!.id;
  /** "Andi", or "Andi+Budi Setiawan" where the second helps; with "&" they share the work. */
  const people = (who: string): LinePerson[] =>
    who
      .split(/[+&]/)
      .filter(Boolean)
      .map((name, at) => ({
        staff_id: idOf(name),
        name,
        kind: at > 0 && who.includes('+') ? 'asisten' : 'utama',
      }));
  // The price is the caller's and isn't taken from the item. The open-item fields are cleared, so
  // that the line stands for the item on the menu.
  const line = (name: string, price: number, who: string, more: Partial<BillLine> = {}) => {
    const item = db.list(items, {}).find(({ name_localized }) => name_localized['id-ID'] === name)!;
    // "Andi+Budi Setiawan" gives a main person and an assistant, "Andi&Budi Setiawan" two main
    // ones. An empty string gives nobody, and the line then has no `staff` at all.
    const staff = people(who);
    return aLine({
      item_id: item.id,
      is_open_item: undefined,
      open_name: undefined,
      unit_price_minor: price,
      ...(staff.length > 0 && { staff }),
      ...more,
    });
  };
  // Hands back the body without looking at the status. A test about a refused sale has to post it
  // through `till` itself.
  const sell = async (lines: BillLine[], more: object = {}) => {
    const sale = aSale(outlet.id, { vertical: 'service', lines, ...more });
    return (await till.post('/v1/sales', sale)).body as { order_id: string };
  };
  // People whose balance is zero are missing from the result, so after a full payout the name is
  // gone and not 0. Negative balances stay.
  const owed = async (): Promise<Record<string, number>> => {
    const { body } = await manager.get(`/v1/staff-payouts/balances?outlet_id=${outlet.id}`);
    const nameOf = new Map(db.list(serviceStaff).map(({ id, name }) => [id, name]));
    return Object.fromEntries(
      body.people
        .filter(({ owed_minor }: { owed_minor: number }) => owed_minor !== 0)
        .map((each: { service_staff_id: string; owed_minor: number }) => [
          nameOf.get(each.service_staff_id),
          each.owed_minor,
        ]),
    );
  };
  const drawer = async (): Promise<number> =>
    (await manager.get(`/v1/staff-payouts/balances?outlet_id=${outlet.id}`)).body.drawer_minor;
  // Gives the whole response, so a test can check a refusal too. Every call has a new event id; to
  // send the same payout twice, pass `client_event_id` in `more`.
  const pay = (name: string, amount: number, more: object = {}, by = manager) =>
    by.post('/v1/staff-payouts', {
      client_event_id: randomUUID(),
      outlet_id: outlet.id,
      service_staff_id: idOf(name),
      commission_minor: amount,
      tips_minor: 0,
      source: 'drawer',
      ...more,
    });
  return { shop, till, manager, idOf, people, line, sell, owed, drawer, pay };
}
