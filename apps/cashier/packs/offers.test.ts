/*
 * Checks the order in which sessions can pay for a service, and what a line costs once one has
 * paid for it. Each test builds lots or a cart line for the pack, asks paketOffers for the offers
 * and feeds one into paidBySession or withSession. The lines that come out go into the next call,
 * because the sessions in use are counted from the lines themselves.
 */
import type { PaketLot } from '@meradin/wire/packs/packages';
import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import { aMenuItem } from '../till/menuItem.fixture';
import { lineToPay, paidBySession, paketOffers, withoutLostSessions, withSession } from './offers';

const rules = { use_scope: 'any_outlet', transfer: 'none', refund: 'none' } as const;
/**
 * One content makes the share easy to follow: 500,000 × 125,000 / (5 × 125,000) gives 100,000 for
 * a session.
 */
const contents = [{ item_id: 'pt', sessions: 5, normal_price_minor: 125_000 }];
const pack = aMenuItem('5 PT', 500_000, { id: 'pack', kind: 'paket', paket: { contents, rules } });
const items = new Map([[pack.id, pack]]);
const aLot = (lot_id: string, sessions_left: number, expires_at: string | null = null) =>
  ({
    lot_id,
    expires_at,
    status: 'active',
    package_name: '5 PT',
    rules,
    addons_charged: true,
    contents: [
      { content_item_id: 'pt', sessions: 5, sessions_left, value_left_minor: 0, session_value: 100_000 },
    ],
  }) as unknown as PaketLot;
const at = { items, outletId: '', today: '2027-02-01' };
const by = { clientEventId: 'use', usedAt: '' };

// Lots without an end sort behind dated ones, and the rank comes before the date: usable, then
// expired, then empty. So a lot with 0 left goes last although it ends first.
test.each([
  ['what ends first', [aLot('never', 2), aLot('march', 2, '2027-03-01')], ['march 2', 'never 2']],
  ['not what is used up', [aLot('march', 0, '2027-03-01'), aLot('never', 2)], ['never 2', 'march 0']],
  ['what has ended last', [aLot('old', 2, '2027-01-01'), aLot('never', 2)], ['never 2', 'old 2']],
])('a service is paid with %s', (_, lots, offered) => {
  const found = paketOffers('pt', { ...at, lines: [], lots });
  expect(found.map(({ lotId, left }) => `${lotId} ${left}`)).toEqual(offered);
});

test('two packages on the bill pay for ten sessions, and for none once they are off it', () => {
  const packs = aCartLine({ id: 'line', itemId: 'pack', qty: 2, price: 500_000 });
  const service = aCartLine({ id: 'service', itemId: 'pt', price: 125_000, basePrice: 125_000 });
  // Two packages of five make 10 sessions, and no line has taken one yet.
  const [offer] = paketOffers('pt', { ...at, lines: [packs], lots: [] });
  expect(offer).toMatchObject({ left: 10, of: 10, value: 100_000 });
  const used = paidBySession(service, offer!, by);
  expect(used).toMatchObject({ price: 0, paketUse: { shown: { n: 1, of: 10 } } });
  // The paid line refers to the package line, so it counts as one taken: 10 - 1 = 9.
  const [next] = paketOffers('pt', { ...at, lines: [packs, used], lots: [] });
  expect(next?.left).toBe(9);
  expect(withoutLostSessions([packs, used], items)).toBeNull();
  // Without the package line there are 0 sessions to draw on, so the service gets its old price
  // back.
  expect(withoutLostSessions([used], items)).toMatchObject([{ price: 125_000 }]);
});

test.each([
  [true, 15_000],
  [false, 0],
])('options that are charged (%s) cost %i with a session', (addons_charged, price) => {
  const [offer] = paketOffers('pt', { ...at, lines: [], lots: [{ ...aLot('a', 3), addons_charged }] });
  // The price is 125,000 for the service and 15,000 for options; a session takes away the first
  // part only.
  const line = aCartLine({ itemId: 'pt', price: 140_000, basePrice: 125_000, optionsPerUnit: 15_000 });
  expect(paidBySession(line, offer!, by).price).toBe(price);
});

test('a session pays for the class on the order, and is no second one beside it', () => {
  const [place, paid] = [aCartLine({ id: 'class', itemId: 'pt' }), aCartLine({ id: 'paid', itemId: 'pt' })];
  const [offer] = paketOffers('pt', { ...at, lines: [], lots: [aLot('a', 3)] });
  // The paid line stands first and is still passed over, since it has a session already.
  expect(lineToPay([paidBySession(paid, offer!, by), place], 'pt')?.id).toBe('class');
  expect(lineToPay([paidBySession(paid, offer!, by)], 'pt')).toBeUndefined();
});

test('of three pairs that were brought a session pays one, the next one another, and none gets lost', () => {
  const shoes = aCartLine({ id: 'shoes', itemId: 'pt', qty: 3, price: 45_000, basePrice: 45_000 });
  const [offer] = paketOffers('pt', { ...at, lines: [], lots: [aLot('a', 3)] });
  // Splits 3 into a paid 1 and a 2 with the id 'others', which is the line that lineToPay finds
  // next.
  const once = withSession([shoes], 'shoes', 'others', offer!, by);
  const twice = withSession(once, lineToPay(once, 'pt')!.id, 'last', offer!, by);
  expect(twice.map(({ qty, price }) => [qty, price])).toEqual([
    [1, 0],
    [1, 0],
    [1, 45_000],
  ]);
});
