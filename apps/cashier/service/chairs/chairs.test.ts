/*
 * Tests what chairsOf makes of tickets, calls, visits and other tills, how doneAt adds up the
 * services, and what takeChair and servedByTeam do to the ticket. The first group passes plain
 * data and a fixed moment, so it needs no store. The tests of takeChair work on the real cart and
 * the parked orders of one outlet, which all of them share, so each has to leave both empty for
 * the next.
 */
import type { QueueEntry } from '@meradin/domain/service/queue';
import fc from 'fast-check';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { emptyCart } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import type { CartLine } from '../../order/cartLine';
import { aCartLine } from '../../order/cartLine.fixture';
import { clearParkedOrders, loadParkedOrders } from '../../submit/parkedOrders';
import { restoreParked } from '../../submit/swapTo';
import type { ServicePerson, ServiceTeam } from '../people/useServiceStaff';
import { type ChairsNow, chairsOf, doneAt } from './chairs';
import { asLinePerson, servedByTeam, takeChair } from './takeChair';

/**
 * The id is the name, so that the expectations can tell people apart by name.
 */
const person = (name: string) => ({ id: name, shortName: name, color: '1' }) as ServicePerson;
const team = ['Andi', 'Budi', 'Candra', 'Dedi', 'Eko', 'Fajar', 'Gita'].map(person);
const [andi, budi, candra] = team as [ServicePerson, ServicePerson, ServicePerson];
/**
 * Twelve minutes after the cut below was ordered: with the 30 minutes that minutesOf gives, 18 are
 * left.
 */
const nowMs = Date.parse('2026-03-20T10:12:00.000Z');
const cut = (who: ServicePerson) =>
  aCartLine({
    name: 'Potong',
    cls: 'service',
    price: 50_000,
    people: [asLinePerson(who)],
    orderedAt: '2026-03-20T10:00:00.000Z',
  });

test('each chair shows its newest ticket, what other tills do there, and who was paid for before', () => {
  // The higher parkedAt is the newer ticket: Andi has two, and Fikri's is to be shown rather than
  // Joko's.
  const ticket = (who: ServicePerson, name: string, parkedAt: number) => ({
    ...emptyCart,
    id: name,
    parkedAt,
    servedBy: asLinePerson(who),
    customerName: name,
    order: [cut(who)],
  });
  // The device tells whether the call came from this till, "own", or from another one.
  const called = (name: string, device: string) =>
    ({
      status: 'called',
      called_staff_id: name,
      customer_name: 'Aldi',
      called_device_id: device,
      called_device_name: 'Rani',
    }) as QueueEntry;
  // Ends 18 minutes from now, the same as a cut ordered at ten.
  const visit = { bookingId: 'visit', customer: 'Bagas', untilMs: nowMs + 18 * 60_000, amount: 50_000 };
  const now: ChairsNow = {
    people: team,
    cart: { ...emptyCart, servedBy: asLinePerson(budi), order: [cut(budi)] },
    parked: [ticket(andi, 'Fikri', 2), ticket(andi, 'Joko', 1)],
    serving: new Map([
      ['Dedi', { busy: true, withNo: 3, minutesLeft: 7, freeSinceMs: null, busyUntilMs: 0 }],
    ]),
    called: [called('Eko', 'own'), called('Fajar', 'other')],
    visits: [
      { ...visit, staffId: 'Gita' },
      { ...visit, staffId: 'Andi' },
    ],
    busy: [
      {
        staff_id: 'Candra',
        since: '',
        est_until: '2026-03-20T10:20:00.000Z',
        device_id: 'other',
        device_name: 'Rani',
      },
    ],
    deviceId: 'own',
    minutesOf: () => 30,
    sumOf: () => 50_000,
    nowMs,
  };
  // In the order of the team. Andi's parked ticket goes before his visit; Candra is busy at
  // another till until 10:20, so 8 minutes are left; Dedi has 7 minutes to go on work that is paid
  // for. Eko was called from this till and Fajar from the other, which is why only Eko's chair
  // brings the entry to open.
  expect(chairsOf(now)).toMatchObject([
    { state: 'parked', parkedId: 'Fikri', customer: 'Fikri', minutesLeft: 18, amount: 50_000 },
    { state: 'here', minutesLeft: 18 },
    { state: 'elsewhere', till: 'Rani', minutesLeft: 8 },
    { state: 'paid', minutesLeft: 7 },
    { state: 'called', customer: 'Aldi', entry: { called_staff_id: 'Eko' } },
    { state: 'elsewhere', till: 'Rani' },
    { state: 'booked', bookingId: 'visit', customer: 'Bagas', minutesLeft: 18 },
  ]);
});

test('services take as long in a set as one by one', () => {
  // Undefined stands for a service whose length isn't known, which has to count alike in both
  // forms.
  const minutes = fc.option(fc.integer({ min: 1, max: 120 }), { nil: undefined });
  fc.assert(
    fc.property(fc.array(fc.array(minutes, { minLength: 1 }), { minLength: 1 }), (sets) => {
      // Keyed by the line itself, so the lengths are found only if doneAt passes on the very lines
      // it was given.
      const taken = new Map<CartLine, number | undefined>();
      const service = (each: number | undefined, more: Partial<CartLine>) => {
        const line = { ...cut(andi), ...more };
        taken.set(line, each);
        return line;
      };
      const until = (order: CartLine[]) => doneAt({ order, queue: null }, 'Andi', (line) => taken.get(line));
      const singly = sets.flat().map((each) => service(each, {}));
      const asSets = sets.flatMap((parts, at) => {
        const localId = `set-${at}`;
        // The parts name neither a person nor a class, so both can come only from the line that
        // heads the set.
        const inSet = { parentLocalId: localId, people: undefined, cls: undefined };
        // The head has no length of its own; only its parts have one.
        return [service(undefined, { id: localId, localId }), ...parts.map((each) => service(each, inSet))];
      });
      expect(until(asSets)).toEqual(until(singly));
    }),
  );
});

test('a chair keeps what was put aside there, and counts from the call', () => {
  // Called at 9:50, so 30 minutes end at 10:20 and 8 are left. Counted from the order at ten it
  // would be 18.
  const calledAt = '2026-03-20T09:50:00.000Z';
  const ticket = (id: string, takenElsewhere?: string) => ({
    ...emptyCart,
    id,
    parkedAt: 1,
    servedBy: asLinePerson(andi),
    order: [cut(andi)],
    queue: { entryId: id, no: 1, name: id, calledAt, ...(takenElsewhere && { takenElsewhere }) },
  });
  // The open ticket is Andi's in each case; only the parked ones and what has been ordered differ.
  const andisChair = (parked: ReturnType<typeof ticket>[], order = [] as ReturnType<typeof cut>[]) =>
    chairsOf({
      people: [andi],
      parked,
      cart: { ...emptyCart, servedBy: asLinePerson(andi), order },
      serving: new Map(),
      called: [],
      visits: [],
      busy: [],
      deviceId: 'own',
      minutesOf: () => 30,
      sumOf: () => 50_000,
      nowMs,
    })[0];
  // The empty ticket after a payment is Andi's as well.
  expect(andisChair([ticket('Aldi')])).toMatchObject({
    state: 'parked',
    isChosen: true,
    customer: 'Aldi',
    minutesLeft: 8,
  });
  // Once something is ordered on the open ticket, it goes before the one put aside.
  expect(andisChair([ticket('Aldi')], [cut(andi)])).toMatchObject({ state: 'here' });
  // A ticket that another till has taken over no longer holds the chair.
  expect(andisChair([ticket('Aldi', 'Rani')])).toMatchObject({ state: 'free', isChosen: true });
});

test('whoever works on the ticket of another chair has a customer who still pays', () => {
  // One line with two people: the ticket is Budi's, and Candra appears only as the assistant on
  // it.
  const creambath = {
    ...cut(budi),
    people: [asLinePerson(budi), { ...asLinePerson(candra), kind: 'asisten' as const }],
  };
  const chairs = chairsOf({
    people: [budi, candra],
    parked: [],
    serving: new Map(),
    called: [],
    visits: [],
    busy: [],
    cart: { ...emptyCart, servedBy: asLinePerson(budi), order: [creambath] },
    deviceId: 'own',
    minutesOf: () => 30,
    sumOf: () => 50_000,
    nowMs,
  });
  expect(chairs).toMatchObject([{ state: 'here' }, { state: 'helps', at: 'Budi', minutesLeft: 18 }]);
});

test('whoever helps on the ticket of an appointment isn’t free, though nobody booked them', () => {
  const untilMs = nowMs + 18 * 60_000;
  // Without a time of ordering, the 18 minutes can come only from the end of the visit.
  const line = { ...cut(budi), orderedAt: undefined, bookingLineId: 'cut' };
  const helped = { ...line, people: [asLinePerson(budi), asLinePerson(candra)] };
  const chairs = chairsOf({
    people: [budi, candra, andi],
    parked: [],
    serving: new Map(),
    called: [],
    busy: [],
    cart: { ...emptyCart, bookingId: 'visit', order: [helped] },
    visits: [{ bookingId: 'visit', staffId: 'Budi', customer: 'Bagas', untilMs, amount: 50_000 }],
    deviceId: 'own',
    minutesOf: () => 30,
    sumOf: () => 50_000,
    nowMs,
  });
  // The visit names Budi alone, so Candra's state comes from the line on the open ticket. Andi is
  // on neither and stays free.
  expect(chairs).toMatchObject([
    { state: 'booked', bookingId: 'visit' },
    { state: 'helps', at: 'Budi', minutesLeft: 18 },
    { state: 'free' },
  ]);
});

afterEach(() => {
  // The cart is shared by the whole module and would otherwise carry over into the next test.
  swapCart({});
  vi.restoreAllMocks();
});

test('a tap on a free chair gives it the ticket that nobody serves yet, and else puts the open one aside', () => {
  const free = (who: ServicePerson) =>
    ({ person: who, state: 'free', isChosen: false, customer: '', amount: 0, minutesLeft: null }) as const;
  // Nobody serves this ticket yet, so the first tap gives Andi both the ticket and its line.
  swapCart({ order: [aCartLine({ cls: 'service' })] });
  takeChair('outlet', free(andi));
  expect(getCart()).toMatchObject({
    servedBy: { staffId: 'Andi' },
    order: [{ people: [{ staffId: 'Andi' }] }],
  });
  // Andi's ticket has an order by now, so it is put aside and Budi begins with an empty one.
  takeChair('outlet', free(budi));
  expect(getCart()).toMatchObject({ servedBy: { staffId: 'Budi' }, order: [] });
  // Nothing was begun there.
  takeChair('outlet', free(candra));
  // Budi's empty ticket left no trace when Candra's chair was tapped; only Andi's waits.
  expect(loadParkedOrders('outlet')).toMatchObject([{ servedBy: { staffId: 'Andi' } }]);

  // A customer without an order isn't put aside either: the ticket moves on to Budi with Sari
  // still on it.
  changeCart((cart) => ({ ...cart, customer: { id: 'sari', name: 'Sari' } }));
  takeChair('outlet', free(budi));
  expect(getCart()).toMatchObject({ servedBy: { staffId: 'Budi' }, customer: { name: 'Sari' } });
  expect(loadParkedOrders('outlet')).toHaveLength(1);

  // A parked chair gives its own ticket back, which takes it off the parked list.
  takeChair('outlet', { ...free(andi), state: 'parked', parkedId: loadParkedOrders('outlet')[0]!.id });
  expect(getCart().order).toHaveLength(1);
  expect(loadParkedOrders('outlet')).toEqual([]);
});

describe('whose work was named only before the payment', () => {
  const free = { state: 'free', isChosen: false, customer: '', amount: 0, minutesLeft: null } as const;
  // The line names Andi, but the ticket itself has nobody who serves it.
  beforeEach(() => swapCart({ order: [cut(andi)], askedOnce: true }));
  // Emptying the cart doesn't touch the parked orders, so they are cleared on their own.
  afterEach(() => clearParkedOrders('outlet'));

  test('goes on with the same ticket after a tap on that chair', () => {
    takeChair('outlet', { person: andi, ...free });
    expect(getCart()).toMatchObject({ servedBy: { staffId: 'Andi' }, order: [{ name: 'Potong' }] });
    expect(loadParkedOrders('outlet')).toEqual([]);
  });

  test('waits at that chair while somebody else is served, and what comes later may be anybody’s', () => {
    takeChair('outlet', { person: budi, ...free });
    expect(getCart()).toMatchObject({ servedBy: { staffId: 'Budi' }, order: [] });
    const parked = loadParkedOrders('outlet');
    const now = {
      people: [andi],
      cart: getCart(),
      parked,
      serving: new Map(),
      called: [],
      visits: [],
      busy: [],
    };
    // The ticket still has no servedBy, so the chair finds it through the person on its line.
    const [chair] = chairsOf({ ...now, deviceId: 'own', minutesOf: () => 30, sumOf: () => 50_000, nowMs });
    expect(chair).toMatchObject({ state: 'parked', parkedId: parked[0]!.id });
    restoreParked('outlet', parked[0]!.id);
    // Restored by its id alone, the ticket is still nobody's; only the tap on the chair further
    // down makes it Andi's.
    expect(getCart()).toMatchObject({ servedBy: null, order: [{ people: [{ staffId: 'Andi' }] }] });
    takeChair('outlet', { person: budi, ...free });
    // The id is looked up again, since the ticket was put aside a second time.
    takeChair('outlet', { ...chair!, parkedId: loadParkedOrders('outlet')[0]!.id });
    expect(getCart()).toMatchObject({ servedBy: { staffId: 'Andi' }, order: [{ name: 'Potong' }] });
  });
});

// In the first row every line has its person, so Budi gets a ticket of his own. In the second a
// line without anybody goes to Budi, while Andi keeps his on the same ticket.
test.each([
  ['a new ticket', 'all was booked with somebody', [cut(andi)], []],
  [
    'what is nobody’s yet',
    'something else is wanted',
    [cut(andi), { ...cut(andi), people: [] }],
    ['Andi', 'Budi'],
  ],
])('a tap on another chair brings %s where an appointment is open and %s', (_what, _when, order, people) => {
  swapCart({ order, bookingId: 'visit' });
  takeChair('outlet', {
    person: budi,
    state: 'free',
    isChosen: false,
    customer: '',
    amount: 0,
    minutesLeft: null,
  });
  expect(getCart().servedBy).toMatchObject({ staffId: 'Budi' });
  expect(getCart().order.map((line) => line.people?.[0]?.staffId)).toEqual(people);
  clearParkedOrders('outlet');
});

/**
 * The staff and those at work today are separate lists, so a test can let somebody be off or give
 * them another name. There is an only one just when a single person works.
 */
const teamWith = (working: readonly ServicePerson[], staff = team): ServiceTeam => ({
  staff,
  working,
  off: [],
  isTeam: true,
  only: working.length === 1 ? working[0]! : null,
  today: '2026-03-20',
  isKnown: true,
});
/**
 * The day of the choice is compared with the team's today, the 20th.
 */
const chosenOn = (pickedOn: string | null, who = budi) => ({ servedBy: asLinePerson(who), pickedOn });
const today = chosenOn('2026-03-20');
const order = [cut(budi)];

// Somebody who is off is dropped even in the middle of an order. A choice from an earlier day
// lapses on an empty ticket but holds while something is ordered, and whoever works alone takes
// over from anybody chosen before.
test.each([
  ['chosen today', today, team, 'Budi'],
  ['off since', today, [andi, candra], undefined],
  ['off since, in the middle of their work', { ...today, order }, [andi, candra], undefined],
  ['chosen on another day', chosenOn('2026-03-19'), team, undefined],
  ['the day turned while they worked', { ...chosenOn('2026-03-19'), order }, team, 'Budi'],
  ['alone at work', {}, [budi], 'Budi'],
  ['no longer alone', chosenOn(null), team, undefined],
  ['alone today, after somebody else', today, [andi], 'Andi'],
])('what is sold next: %s', (_, ticket, working, whose) => {
  const cart = servedByTeam({ ...emptyCart, ...ticket }, teamWith(working));
  expect(cart.servedBy?.staffId).toBe(whose);
});

test('whoever has a namesake by now is called by more than their first name', () => {
  // Only the staff list has the longer name while those at work still carry the short one, so the
  // new name has to be looked up there by id.
  const staff = [{ ...budi, shortName: 'Budi H.' }];
  const cart = { ...emptyCart, ...today, order, tipStaff: asLinePerson(budi) };
  const name = 'Budi H.';
  // The name is kept in three places on a ticket, and all of them have to follow.
  expect(servedByTeam(cart, teamWith(team, staff))).toMatchObject({
    servedBy: { name },
    tipStaff: { name },
    order: [{ people: [{ name }] }],
  });
});
