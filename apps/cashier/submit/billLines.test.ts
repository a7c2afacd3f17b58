/*
 * Checks that cart lines come back from an open bill with the same content. A till opens a bill on
 * a test server, and projectActiveTabLines turns what the till then holds into lines again. The
 * samples serve twice: their values are compared after the trip, and their keys help to account
 * for the fields of CartLine. Together with givenByBill and staysBecause they must name every
 * field, or the empty object in undecided no longer compiles.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { orderItems } from '../../server/src/bills/rows';
import { addItem } from '../../server/src/catalog/itemRows';
import { addSerial } from '../../server/src/stock/serials';
import type { CartLine } from '../order/cartLine';
import { aCartLine } from '../order/cartLine.fixture';
import { projectActiveTabLines } from '../order/projectTabLines';
import { startTillServer } from '../testing/startTillServer';
import { openCounter } from './counter.fixture';

/**
 * Shared by all the tests here; each of them opens its own counter on it.
 */
const server = await startTillServer();
// Times are sent in whole seconds.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Math.floor(Date.now() / 1000) * 1000 }));
// Only Date is faked, so real timers still run while a test waits. The clock stands still during a
// test, which lets a time be compared exactly. It is released here so that the next test starts
// from the current time.
afterEach(() => vi.useRealTimers());

/**
 * `satisfies` keeps the type down to the fields written out here. Annotated as Partial<CartLine>,
 * the sample would have every field among its keys, and undecided could never find one missing.
 */
const item = {
  itemId: 'a29ad9fa-7d0b-4f0e-9c6f-7f0f3d8f6f3a',
  itemVariantId: '5b2bb1c4-98b9-4f8b-8f5e-6f3a4f1c2d3e',
  name: 'Latte',
  qty: 2,
  price: 28_000,
  lineDiscount: 5_000,
  lineDiscountPresetId: 'friends',
  lineDiscountReason: 'Teman',
  modifiers: ['Susu kedelai'],
  modifierIds: ['soy'],
  modifierQuantities: { soy: 2 },
  note: 'Tanpa gula',
  allergy: true,
  serialNos: ['SN-1', 'SN-2'],
} satisfies Partial<CartLine>;

/**
 * The figures agree with each other: the bags of 2,400 and 1,200 make the 3,600 grams measured,
 * and the 4,000 grams charged at 9,000 a kilogram make the price of 36,000.
 */
const wash = {
  name: 'Cuci Setrika',
  price: 36_000,
  people: [{ staffId: '0d6c3c1e-7a5f-4b1e-9f7e-3c1f6b2a4d5e', name: 'Sri', kind: 'utama' }],
  weighed: {
    measuredGrams: 3_600,
    chargedGrams: 4_000,
    minChargeGrams: 0,
    minScope: 'nota',
    pricePerKg: 9_000,
    bags: [2_400, 1_200],
  },
  bookingLineId: '1d6c3c1e-7a5f-4b1e-9f7e-3c1f6b2a4d5e',
} satisfies Partial<CartLine>;

/**
 * The quantity is a fraction and differs from the count of pieces, so a mix-up of the two would
 * show.
 */
const weighed = {
  name: 'Gurame',
  qty: 1.25,
  qtyUnitLabel: 'ons',
  price: 60_000,
  lineAddOn: 5_000,
  pieces: 2,
} satisfies Partial<CartLine>;

/**
 * The two taxes are set to opposite values, so that one taken for the other fails the test.
 */
const openItem = {
  name: 'Kue pesanan',
  isOpenItem: true,
  openApplyPpn: false,
  openApplyPb1: true,
  openTaxInclusive: true,
  openCategoryId: 'cakes',
} satisfies Partial<CartLine>;

/** The server puts these onto a bill, from the session of a unit. */
const playedTime = {
  lineKind: 'time',
  rentalSessionId: 'c0a8012e-3f5b-4d6c-8e7f-9a0b1c2d3e4f',
  rentalDetail: { minutes: 60 },
  rentalStopReverted: true,
  rentalDiscountApprovedBy: 'maya',
  rentalDiscountPresetId: 'friends',
  rentalDiscountPromoId: 'happy hour',
  taxCodeFixed: 'PAJAK_HIBURAN',
  taxRateFixed: '10',
  taxAmountFixed: 3_000,
  timeServiceMinor: 1_500,
} satisfies Partial<CartLine>;

/** Given by the bill to each line, or the same said in another way; the last test has them. */
const givenByBill = {
  id: 'line',
  serverLineId: 'line',
  parentServerLineId: 'package',
  kitchenState: 'served',
  batchId: 'round',
  batchSentAt: 'now',
  orderedAt: 'before',
  serverCourseNo: 2,
  bundleSlotId: 'drink',
  rentalFine: true,
} satisfies Partial<CartLine>;

/**
 * Only the keys matter to the check; the texts are reasons for the reader. A key that CartLine
 * doesn't have is refused by the compiler.
 */
const staysBecause = {
  nameLocalized: 'the menu has it',
  variantLabel: 'the menu has it',
  imageThumbUrl: 'the menu has it',
  qtyStep: 'the menu has it',
  pieceLabel: 'the menu has it',
  basePrice: 'what was ordered keeps its price',
  optionsPerUnit: 'what was ordered keeps its price',
  lineDiscountRule: 'what was ordered keeps its discount, whatever part of it is cancelled',
  openTaxable: 'each tax is named by itself',
  openUnit: 'the note says how much it is',
  openAmount: 'the note says how much it is',
  openRate: 'the note says what a kilogram costs',
  localId: 'parts find their package by the id that the bill gives it',
  parentLocalId: 'parts find their package by the id that the bill gives it',
  courseNo: 'the bill says it as serverCourseNo',
  kitchenStarted: 'the kitchen says how far it is',
  cutParts: 'only what stands on a bill is cut',
  timeTaxInclusive: 'played time brings its tax as an amount',
  serviceOnTime: 'played time brings its service charge as an amount',
  kuotaPhBp: 'prepaid hours are paid at once, never on a bill',
  kuotaMemberId: 'prepaid hours are paid at once, never on a bill',
  preorderMark: 'a preorder is no open bill',
  minPrice: 'the menu has it',
  cls: 'the menu has it',
  minPriceApproval: 'services are paid at once, never on a bill',
  paketUse: 'services are paid at once, never on a bill',
  paketCharge: 'services are paid at once, never on a bill',
  paketDeclined: 'services are paid at once, never on a bill',
  member: 'services are paid at once, never on a bill',
  kursus: 'services are paid at once, never on a bill',
  kelas: 'services are paid at once, never on a bill',
  receiptRows: 'written when it is paid',
} satisfies Partial<Record<keyof CartLine, string>>;

/** A field that nobody has decided on is named here by the compiler: give it to a sample, or say why it stays. */
const undecided: Record<
  Exclude<
    keyof CartLine,
    keyof (typeof item &
      typeof weighed &
      typeof wash &
      typeof openItem &
      typeof playedTime &
      typeof givenByBill &
      typeof staysBecause)
  >,
  never
> = {};

test.each([
  ['an item', item],
  ['something weighed', weighed],
  ['a wash in two bags', wash],
  ['something that no catalog has', openItem],
])('%s comes back from an open bill as it left, also while it waits', async (_name, sample) => {
  // Always holds at run time; the check itself is the type of undecided, so it takes a type check
  // to notice a new field.
  expect(undecided).toEqual({});
  const shop = await openCounter(server);
  const shelf = { outlet_id: shop.outletId, item_variant_id: item.itemVariantId };
  // Nothing else is sold in parts.
  const { id: byWeight } = addItem(shop.db, {
    kind: 'weight',
    name_localized: {},
    is_sellable: true,
  } as never);
  for (const serial_no of item.serialNos) addSerial(shop.db, { ...shelf, serial_no });
  // Each sample makes the trip twice, first by way of the server and then on a newly started till
  // that is forced offline.
  for (const waits of [false, true]) {
    const till = await shop.startSelling();
    till.setForcedOffline(waits);
    // False for the other samples, and spreading false adds nothing.
    const isByWeight = sample === weighed && { itemId: byWeight };
    // The sample is spread last, so the open item's own isOpenItem wins over the undefined before
    // it.
    const line = aCartLine({ isOpenItem: undefined, ...isByWeight, ...sample });
    const { order_id } = await till.openBill(shop.paid([line]));
    // Fetched back when online, so that the comparison sees the server's answer and not just what
    // the till kept.
    if (!waits) await till.fetchActiveTabs(shop.outletId);
    // The array must have exactly one line, but that line may carry more fields than the sample
    // names.
    expect(projectActiveTabLines(till.findActiveTab(order_id)!, 'id-ID')).toMatchObject([sample]);
  }
});

test.each([false, true])(
  'a part finds its package and its round on an open bill (while it waits: %s)',
  async (waits) => {
    const shop = await openCounter(server);
    const till = await shop.startSelling();
    till.setForcedOffline(waits);
    // Ten minutes before the frozen clock, so the time of ordering can't pass for the time of
    // sending.
    const orderedAt = new Date(Date.now() - 600_000).toISOString();
    const set = aCartLine({ name: 'Paket', localId: 'set', orderedAt });
    const drink = aCartLine({
      name: 'Teh',
      price: 0,
      parentLocalId: 'set',
      bundleSlotId: 'drink',
      courseNo: 2,
    });
    const { order_id } = await till.openBill(shop.paid([set, drink]));
    if (!waits) await till.fetchActiveTabs(shop.outletId);

    const [whole, part] = projectActiveTabLines(till.findActiveTab(order_id)!, 'id-ID');
    expect(whole).toMatchObject({ orderedAt, batchSentAt: new Date().toISOString() });
    // What went out as parentLocalId 'set' comes back as the id that the package has on the bill,
    // and courseNo 2 as serverCourseNo 2. Round and kitchen state are compared with the package,
    // since both were ordered together.
    expect(part).toMatchObject({
      parentServerLineId: whole!.id,
      bundleSlotId: 'drink',
      serverCourseNo: 2,
      batchId: whole!.batchId,
      kitchenState: whole!.kitchenState,
    });
  },
);

test('played time brings along what its session has worked out', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { order_id } = await till.openBill(shop.paid());
  const about = { order_id, name: 'Meja 6', quantity: 1, kitchen_state: 'served', batch_id: 'stop' } as const;
  const price = { item_id: '', unit_price_minor: 30_000, line_subtotal: 30_000, line_total: 30_000 };
  // Writes a row straight into the bill's table, past the till. Fields in `more` are spread last
  // and win over the shared ones.
  const insert = (more: object) =>
    shop.db.insert(orderItems, { ...about, ...price, batch_sent_at: new Date().toISOString(), ...more });
  // The values come from the sample that is compared below, except the tax rate: it is stored as
  // the fraction 0.1 and expected back as '10', in percent.
  insert({
    line_kind: playedTime.lineKind,
    rental_session_id: playedTime.rentalSessionId,
    rental_detail: playedTime.rentalDetail,
    rental_stop_reverted: playedTime.rentalStopReverted,
    rental_discount_approved_by_user_id: playedTime.rentalDiscountApprovedBy,
    rental_discount_preset_id: playedTime.rentalDiscountPresetId,
    rental_discount_promo_id: playedTime.rentalDiscountPromoId,
    tax_code_fixed: playedTime.taxCodeFixed,
    tax_rate_fixed: '0.1',
    tax_amount_fixed: playedTime.taxAmountFixed,
    time_service_minor: playedTime.timeServiceMinor,
  });
  // A fine gets a row of its own, because the sample of played time doesn't have that field.
  insert({ is_open_item: true, rental_fine: true });
  const [bill] = await till.fetchActiveTabs(shop.outletId);
  // slice(1) steps over the line that the bill was opened with. The two inserted rows must follow
  // in the order in which they were written.
  expect(projectActiveTabLines(bill!, 'id-ID').slice(1)).toMatchObject([playedTime, { rentalFine: true }]);
});
