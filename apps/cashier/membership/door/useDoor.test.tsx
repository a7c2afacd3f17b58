/*
 * Runs the door's hook against a real till server: cards are scanned or people met by search, then
 * the tests look at who is shown, who stands aside and which check-ins the server has. Check-ins
 * travel through the outbox, so they are waited for, while the cases on the screen can mostly be
 * read at once. `openDoor` prepares a shop with its members before the hook is rendered.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { changeMemberSettings } from '../../../server/src/membership/memberSettings';
import { addMembership, memberCheckins } from '../../../server/src/membership/rows';
import { openTill } from '../../../server/src/testing/bills';
import { refreshMemberSettings } from '../../api/membership/memberSettings';
import { refreshMemberships } from '../../api/membership/memberships';
import { rememberCustomerId } from '../../api/outbox/ids/customerIds';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { translate } from '../../i18n/translate';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { TillRoot } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { beginDoorDay, doorCases, holdShown } from './doorCases';
import { doorClasses } from './doorClasses';
import { membershipText } from './doorTexts';
import { useDoor } from './useDoor';

const server = await startTillServer();
// Both stores live outside the hook and outlast its unmounting, so cases or classes of one test
// would otherwise reach the next.
beforeEach(() => {
  doorCases.set({ shown: null, aside: [] });
  doorClasses.set(null);
});

/**
 * A day relative to now, in UTC: `day(-3)` is three days ago.
 */
const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);

/** Rina and Dewi may come in; Budi’s month is over. */
async function openDoor() {
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['member_bulanan'] });
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  const { id: plan_item_id } = aPlan(shop.db);
  const now = new Date().toISOString();
  // Adds a member on the server alone. The till knows them only after `refreshMemberships`, which
  // one test below leaves out on purpose. Without `visits_per_cycle` the plan has no limit.
  const join = (name: string, member_no: string, ends_on: string, visits_per_cycle = 0) => {
    const customer_id = aCustomer(shop.db, name);
    const plan = { duration_unit: 'months', duration_value: 1, visits_per_cycle } as const;
    addMembership(
      shop.db,
      {
        customer_id,
        plan_item_id,
        plan_name: 'Bulanan',
        plan,
        member_no,
        kind: 'opening',
        periods: 1,
        outlet_id: shop.outlet.id,
        starts_on: day(-30),
        ends_on,
        sold_at: now,
      },
      now,
    );
    return customer_id;
  };
  const rina = join('Rina', 'M-1', day(20));
  const dewi = join('Dewi', 'M-2', day(20));
  const budi = join('Budi', 'M-3', day(-3));
  await refreshMemberships(shop.outlet.id);
  const { result: door, unmount: leave } = renderHook(() => useDoor(shop.outlet), { wrapper: TillRoot });
  // Reads the server's rows, not the till's, so a name appears here only once the write has
  // arrived.
  const came = () => shop.db.list(memberCheckins).map(({ customer_id }) => customer_id);
  return { door, leave, came, join, rina, dewi, budi, db: shop.db, outletId: shop.outlet.id as string };
}

test('a card that is held before the scanner twice counts as one visit', async () => {
  const { door, came, rina } = await openDoor();
  await act(() => door.current.scan('M-1'));
  await act(() => door.current.scan('M-1'));
  // Dewi's card is what brings Rina in without waiting for the countdown. Dewi herself isn't
  // written down yet, as nobody has come after her.
  await act(() => door.current.scan('M-2'));
  await waitFor(() => expect(came()).toEqual([rina]));
  expect(door.current.shown?.name).toBe('Dewi');
});

test.each([
  ['has come in once the next card is there, also with a few days left', true, false, 1],
  ['waits where somebody holds them', true, true, 0],
  ['waits where nobody goes in by themselves', false, false, 0],
])('who may enter %s', async (_, scan_auto_in, isHeld, visits) => {
  const { door, join, came, db, outletId } = await openDoor();
  changeMemberSettings(db, outletId, { expected_version: 0, scan_auto_in });
  await refreshMemberSettings(outletId);
  // Three days left make Tono expiring, for whom `doorPolicy` puts `in` first and not `in_auto`.
  // The first row shows that the next card brings him in nevertheless.
  const tono = join('Tono', 'M-4', day(3));
  await refreshMemberships(outletId);
  await act(() => door.current.scan('M-4'));
  expect(door.current.shown).toMatchObject({ name: 'Tono', expiring: true });
  if (isHeld) act(holdShown);
  // Budi may not enter and steps aside. His card still counts as the next one, which settles what
  // becomes of Tono.
  await act(() => door.current.scan('M-3'));
  await waitFor(() => expect(came()).toEqual(Array(visits).fill(tono)));
  // Whoever has come in makes room, so nobody is shown; whoever still waits for a decision stays.
  expect(door.current.shown?.name).toBe(visits > 0 ? undefined : 'Tono');
});

test('who is about to enter has entered when somebody who waited beside is let in', async () => {
  const { door, came, rina, budi } = await openDoor();
  await act(() => door.current.scan('M-3'));
  await act(() => door.current.scan('M-1'));
  // Rina is still counting down when Budi is let in from the side. He takes her place on the
  // screen, and her visit has to be kept all the same.
  await act(async () => door.current.letIn(door.current.aside[0]!, { decision: 'in' }));
  // Sorted on both sides, because the order of the two check-ins doesn't matter here.
  await waitFor(() => expect(came().sort()).toEqual([rina, budi].sort()));
});

test('whoever is in makes room for who may not enter, and whoever still has to be let in stays', async () => {
  const { door, dewi } = await openDoor();
  await act(() => door.current.scan('M-1'));
  await act(() => door.current.scan('M-3'));
  expect([door.current.shown, door.current.aside[0]?.name]).toEqual([null, 'Budi']);
  // Dewi is found by search, so she doesn't go in by herself. When Budi's card follows, she stays
  // on the screen as passed until somebody decides.
  await act(() => door.current.meet({ customerId: dewi, name: 'Dewi' }));
  await act(() => door.current.scan('M-3'));
  expect(door.current.shown).toMatchObject({ name: 'Dewi', isPassed: true });
  act(() => door.current.letIn(door.current.shown!));
  // Dewi is inside by now, so even a card that nobody knows clears the screen instead of marking
  // her as passed.
  await act(() => door.current.scan('unknown'));
  expect(door.current.shown).toBeNull();
});

test('an unknown card turns away nobody who has come since it was held before the scanner', async () => {
  const { door, rina, dewi } = await openDoor();
  await act(() => door.current.meet({ customerId: rina, name: 'Rina' }));
  // Not awaited: the scan is still under way when Dewi arrives. Its late answer concerns whoever
  // stood there before, and must not mark her as passed.
  const unknown = door.current.scan('unknown');
  await act(() => door.current.meet({ customerId: dewi, name: 'Dewi' }));
  await act(() => unknown);
  expect(door.current.shown?.isPassed).toBe(false);
  // This scan begins after Dewi came, so now she is the one who is passed.
  await act(() => door.current.scan('unknown'));
  expect(door.current.shown).toMatchObject({ name: 'Dewi', isPassed: true });
  act(() => door.current.letIn(door.current.shown!));
  await act(() => door.current.meet({ customerId: dewi, name: 'Dewi' }));
  await act(() => door.current.scan('unknown'));
  // Her check-in makes her a `duplicate`, and `judgeCase` never calls a duplicate passed: she is
  // in already.
  const isInAlready = { name: 'Dewi', judged: 'duplicate', isPassed: false };
  await waitFor(() => expect(door.current.shown).toMatchObject(isInAlready));
});

test('whose answer comes late waits beside whoever stands there by then', async () => {
  const { door, join, dewi } = await openDoor();
  // Sari joins after the till last refreshed, so it has no rows of hers. Her answer is left
  // running while Dewi takes her place.
  const sari = door.current.meet({ customerId: join('Sari', 'M-4', day(20)), name: 'Sari' });
  await act(() => door.current.meet({ customerId: dewi, name: 'Dewi' }));
  await act(() => sari);
  expect([door.current.shown?.name, door.current.aside[0]?.name]).toEqual(['Dewi', 'Sari']);
  // Sari is put aside without touching who is shown. An ordinary `setAside` would have marked Dewi
  // as passed.
  expect(door.current.shown?.isPassed).toBe(false);
});

test('whoever may enter has come in when the door’s screen is left, and nobody of yesterday waits there', async () => {
  const { door, leave, came, rina } = await openDoor();
  await act(() => door.current.scan('M-3'));
  await act(() => door.current.scan('M-1'));
  // Unmounting in the middle of Rina's countdown must still write her down.
  leave();
  await waitFor(() => expect(came()).toEqual([rina]));
  // Budi still waits, since the cases outlive the screen; only a new business day removes him.
  expect(doorCases.get().aside).toHaveLength(1);
  // By the outlet's clock, tomorrow in Greenwich may be today.
  beginDoorDay(day(2));
  expect(doorCases.get()).toMatchObject({ shown: null, aside: [] });
});

test('whoever was added without a connection is known by their membership once the server has them', async () => {
  const { door, rina } = await openDoor();
  // An id that only the till has given out: no membership hangs on it yet, so they step aside.
  await act(() => door.current.meet({ customerId: 'cust-local-1', name: 'Rina' }));
  expect([door.current.shown, ...door.current.aside]).toMatchObject([null, { judged: 'no_membership' }]);
  // Ties the till's id to Rina's on the server. The same local id then finds her membership.
  rememberCustomerId('', 'cust-local-1', rina);
  await act(() => door.current.meet({ customerId: 'cust-local-1', name: 'Rina' }));
  expect(door.current.shown).toMatchObject({ judged: 'ok', memberNo: 'M-1' });
});

test.each([
  ['comes in for a class that is paid otherwise', { isPaid: true, isAttended: false }, 'in'],
  ['is asked to renew it for a class that nothing has paid', { isPaid: false, isAttended: false }, 'renew'],
  ['is judged by it once the teacher has ticked them', { isPaid: true, isAttended: true }, 'renew'],
])('whose membership has ended %s', async (_, place, first) => {
  doorClasses.set(() => () => ({ name: 'Yoga Pagi', startsAt: new Date().toISOString(), ...place }));
  const { door, budi } = await openDoor();
  await act(() => door.current.meet({ customerId: budi, name: 'Budi' }));
  // Depending on the judgement Budi is shown or stands aside, so both places are searched for his
  // one case.
  const [one] = [door.current.shown, ...door.current.aside].filter((each) => each !== null);
  expect(one?.outcome.actions[0]).toBe(first);
});

test('whoever came in for a class isn’t said to have come by the membership that has ended', async () => {
  const place = { name: 'Yoga Pagi', startsAt: new Date().toISOString(), isPaid: true, isAttended: false };
  doorClasses.set(() => () => place);
  const { door, budi, came } = await openDoor();
  await act(() => door.current.meet({ customerId: budi, name: 'Budi' }));
  act(() => door.current.letIn(door.current.shown!));
  await waitFor(() => expect(came()).toEqual([budi]));
  // The class is still there after the check-in, and so is `isForClass`, which keeps the ended
  // membership out of the case.
  expect(door.current.shown).toMatchObject({ isInside: true, row: null, className: 'Yoga Pagi' });
});

test('the door says what is left of somebody’s visits, and one less once they are in', async () => {
  const { door, join, outletId } = await openDoor();
  join('Lia', 'M-4', day(20), 8);
  await refreshMemberships(outletId);
  const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
  // A function, because letting somebody in replaces the shown case; a text read beforehand would
  // stay at 8.
  const said = () => membershipText(door.current.shown!, { t, locale: 'id-ID', today: day(0) });
  await act(() => door.current.scan('M-4'));
  expect(said()).toMatch(/, sisa 8$/);
  act(() => door.current.letIn(door.current.shown!));
  // 8 allowed less the 1 visit now counted leaves 7.
  await waitFor(() => expect(said()).toMatch(/, sisa 7$/));
});
