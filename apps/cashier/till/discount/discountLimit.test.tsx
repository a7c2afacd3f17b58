/*
 * Checks when a manual discount needs somebody's approval, who can give it, and how long it stays
 * valid. Most tests go through the screen: openDiscount signs a cashier in at a shop with a limit
 * of 20%, puts a soup of 100.000 in the cart and opens the discount sheet, and the test then
 * presses keys and PINs and reads the cart. The last two call the functions directly, to pin down
 * the arithmetic of shares and sums. Server, cart and sheets are shared, so a test sets up its own
 * shop and cart first.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { users } from '../../../server/src/core/identity';
import { aLine, anOrder } from '../../../server/src/testing/bills';
import { codeSentTo } from '../../../server/src/testing/people';
import { fetchActiveTabs, findActiveTab } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshDiscountPresets } from '../../api/promo/discountPresets';
import { refreshPromotions } from '../../api/promo/promotions';
import { fetchMeAccess } from '../../api/session/me';
import { resumeTab } from '../../bills/resumeTab';
import { applyQtyDelta } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { aCartLine } from '../../order/cartLine.fixture';
import { AskedManager } from '../../session/approval/AskedManager';
import { AskedOverLimit } from '../../session/approval/owner/AskedOverLimit';
import { hydrateRolePermissions } from '../../session/permissions/rolePermissions';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { billLines } from '../../submit/billLines';
import { swapTo } from '../../submit/swapTo';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { newDropOff } from '../../titipan/intake/dropOff';
import { TicketPane } from '../order/TicketPane';
import { closeSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { cartManualDiscount } from './cartManualDiscount';
import { DiscountBand } from './DiscountBand';
import {
  approveByOwner,
  discountApprovalTerms,
  holdApproval,
  manualDiscountApproved,
} from './discountApproval';

const server = await startTillServer();
// The cart is not emptied here; the tests put their own order in it.
beforeEach(() => {
  closeSheet();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
});

/** On whatever lies on top. */
const tap = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
/** Slower than a scanner. */
async function type(digits: Iterable<string>) {
  // Presses the keys on the screen one after another. A string gives its characters, while an
  // array can also name a key such as Koma.
  for (const digit of digits) {
    await tap(digit);
    await new Promise((resolve) => setTimeout(resolve, 60));
  }
}

/**
 * At 100.000 a percentage is easy to read: 20% is 20.000, which is also the limit.
 */
const soup = aCartLine({ id: 'soup', name: 'Soto', price: 100_000 });

/**
 * What a test passes in is spread last, so it can add tenant settings or replace the limit.
 */
async function openDiscount(more: object = {}) {
  const { shop, person } = await openShop(server);
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 20, ...more });
  await shop.owner.post('/v1/discount-presets', { name: 'Tetangga', kind: 'percent', value: '15' });
  await saveCachedOutlets([shop.outlet]);
  await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(person, '1234');
  // The till knows rights and presets only once it has fetched them, and the sheet reads both, so
  // this comes before rendering.
  await Promise.all([fetchMeAccess(), refreshDiscountPresets()]);
  swapCart({ order: [soup] });
  openSheet({ kind: 'discount' });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: vi.fn() }}>
      <DiscountBand />
      <TillSheets />
      <AskedManager />
      <AskedOverLimit />
    </SessionContext>,
  );
  // Hands out the shop, so that a test can change settings as its owner after the till has
  // started.
  return shop;
}

test('a cashier gives a discount of the business’s own with one tap, or types one in percent', async () => {
  await openDiscount();
  await tap(/^Tetangga/);
  // 15% of 100.000, given by one press without a manager.
  await waitFor(() => expect(getCart().discount).toMatchObject({ amount: 15_000, reason: 'Tetangga' }));
  openSheet({ kind: 'discount' });
  fireEvent.click(await screen.findByRole('tab', { name: '%' }));
  await type('20');
  // Exactly the limit still passes: no manager is asked, and the discount lands in the cart at
  // once.
  await tap(/^Pakai diskon/);
  await waitFor(() => expect(getCart().discount).toMatchObject({ amount: 20_000, reason: 'Diskon 20%' }));
});

// What is opened, which keys are pressed, and what should come off: 12,5% and 10% of 100.000.
test.each([
  ['an order', { kind: 'discount' }, ['1', '2', 'Koma', '5'], 12_500],
  ['one item', { kind: 'line', lineId: 'soup' }, ['1', '0'], 10_000],
] as const)(
  'a percentage off %s stays one when somebody looks and confirms it',
  async (_, sheet, keys, off) => {
    await openDiscount();
    const isLine = sheet.kind === 'line';
    // A discount of a line lives on the line, one of the order on the cart.
    const taken = () => (isLine ? getCart().order[0]?.lineDiscount : getCart().discount?.amount);
    // The second round types nothing: it opens the sheet again and confirms what is there.
    for (const typed of [keys, []]) {
      act(() => openSheet(sheet));
      if (isLine) await tap(/^Diskon item ini/);
      // Only chosen in the round that types; in the other one the sheet has to come up with the
      // percentage by itself.
      if (typed.length > 0) fireEvent.click(await screen.findByRole('tab', { name: '%' }));
      await type(typed);
      await tap(/^Pakai diskon/);
      if (isLine) await tap(/^Simpan/);
      await waitFor(() => expect(taken()).toBe(off));
    }
    // With two soups the discount has to double, for example from 12.500 to 25.000. Had looking at
    // it turned it into a plain amount, it would stay at 12.500.
    changeCart((cart) => applyQtyDelta(cart, 'soup', 1));
    expect(taken()).toBe(2 * off);
  },
);

test('beyond the limit a manager has to agree', async () => {
  await openDiscount();
  // No tab is chosen, so this is an amount: 30.000 of 100.000, shown to the manager as 30%.
  await type('30000');
  await tap(/^Pakai diskon/);
  await screen.findByText('Diskon 30%');
  // Nothing is in the cart while the question is open.
  expect(getCart().discount).toBeNull();

  fireEvent.click(await screen.findByText('Maya'));
  await type('1234');
  await tap('Setujui');
  // An exact comparison: an amount that was typed brings no rule and no preset along.
  await waitFor(() => expect(getCart().discount).toEqual({ amount: 30_000, reason: 'Diskon Rp 30.000' }));
  // The id shows that the server has kept the approval; one held by the till alone would say
  // offline instead.
  expect(discountApprovalTerms(getCart()).discount_approval).toEqual({
    discount_approval_id: expect.stringMatching(/./),
  });
});

test.each([true, false])(
  'where each discount needs a PIN, one beyond the limit asks for one PIN, not two, with offers (%s) or without',
  async (hasOffers) => {
    const shop = await openDiscount();
    const names = { internal_name: 'Hemat', name_localized: { 'id-ID': 'Hemat' } };
    const offer = { ...names, kind: 'percent_off', value: { percent: 10 } };
    if (hasOffers) await shop.owner.post('/v1/promotions', offer);
    const change = { role: 'cashier', capability: 'sales.discount.manual', mode: 'approval' };
    await shop.owner.patch('/v1/role-permissions', { changes: [change] });
    // Both were changed on the server after the till had loaded them, so they are fetched once
    // more.
    await act(() => Promise.all([refreshPromotions(), hydrateRolePermissions()]));
    // 30.000 is beyond the limit and asks with the percentage; 10.000 is within it and asks only
    // because of the capability.
    for (const [digits, about] of [
      ['30000', 'Diskon 30%'],
      ['10000', 'Diskon manual'],
    ] as const) {
      act(closeSheet);
      await tap(/^Diskon/);
      await type(digits);
      await tap(/^Pakai diskon/);
      await screen.findByText(about);
      fireEvent.click(await screen.findByText('Maya'));
      await type('1234');
      await tap('Setujui');
      // The PIN was typed once. If a second question followed, the discount would not get here and
      // the wait would run out.
      await waitFor(() => expect(getCart().discount?.amount).toBe(Number(digits)));
    }
  },
);

test('where each discount needs a PIN, one of a single item asks for one, within the limit and beyond it', async () => {
  const shop = await openDiscount();
  const change = { role: 'cashier', capability: 'sales.discount.manual', mode: 'approval' };
  await shop.owner.patch('/v1/role-permissions', { changes: [change] });
  await act(hydrateRolePermissions);
  // What is typed, how the question is titled, and what is left of 100.000 for the button that
  // saves the line.
  for (const [digits, about, left] of [
    ['10000', 'Diskon item ini', '90.000'],
    ['50000', 'Diskon 50%', '50.000'],
  ] as const) {
    act(() => openSheet({ kind: 'line', lineId: 'soup' }));
    await tap(/^Diskon item ini/);
    await type(digits);
    await tap(/^Pakai diskon/);
    await screen.findByRole('button', { name: 'Setujui' });
    // May occur more than once, as the sheet below the question can show the same words.
    expect(screen.getAllByText(about).length).toBeGreaterThan(0);
    fireEvent.click(await screen.findByText('Maya'));
    await type('1234');
    await tap('Setujui');
    // The approval alone does not change the line; the discount is taken over when the line is
    // saved.
    await tap(`Simpan Rp ${left}`);
    await waitFor(() => expect(getCart().order[0]).toMatchObject({ lineDiscount: Number(digits) }));
    // Back to the soup without a discount, so that the second round starts from the full price
    // again.
    swapCart({ order: [soup] });
  }
});

test('something left at the shop asks, too, and is taken in with what a manager agreed to', async () => {
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['titipan'] });
  await saveCachedOutlets([shop.outlet]);
  await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(person, '1234');
  await fetchMeAccess();
  const carpet = { id: 'a', name: 'Karpet', isOpenItem: true, qty: 1, price: 100_000, basePrice: 100_000 };
  // 30% of the carpet, in the cart before the till knows of any limit.
  const discount = { amount: 30_000, reason: 'Langganan' };
  swapCart({ order: [carpet], discount, dropOff: { ...newDropOff(), name: 'Pak RT' } });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: vi.fn() }}>
      <TicketPane width={400} />
      <AskedManager />
    </SessionContext>,
  );
  // The till hears of the limit by what the server refuses.
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 20 });
  // The first press is refused by the server and brings the message about the limit; the second
  // one asks a manager before sending.
  await tap('Simpan');
  await screen.findByText(/^Diskonnya melebihi batas/);
  await tap('Simpan');
  await screen.findByText('Diskon 30%');
  fireEvent.click(await screen.findByText('Maya'));
  await type('1234');
  await tap('Setujui');
  await screen.findByText('Tersimpan');
  // 100.000 less 30.000. There is one order, so the refused attempt left nothing behind.
  expect(shop.db.list(orders)).toMatchObject([{ grand_total: 70_000 }]);
});

test('an owner who is elsewhere agrees by message, and the table keeps that while others are served', async () => {
  const shop = await openDiscount({ discount_owner_code: true });
  const email = 'hendra@kedai.test';
  // Gives the owner an address and a name to find back: the code is read from what was sent to the
  // one, and the screen mentions the other.
  shop.db.update(users, shop.owner.user.id, { email, display_name: 'Hendra' });
  await shop.owner.post(
    '/v1/orders',
    anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 100_000 })] }),
  );
  // Fetching also fills the till's own tabs, from which the bill is resumed further down.
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  openSheet({ kind: 'discount' });
  await type('50000');
  await tap(/^Pakai diskon/);
  fireEvent.click(await screen.findByRole('tab', { name: 'Kode pemilik' }));
  // The button is disabled at first, and pressing it too early would send nothing.
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Kirim kode' })).toHaveProperty('disabled', false),
  );
  await tap('Kirim kode');
  await screen.findByText(/^Kode sudah dikirim ke email Hendra/);
  const box = screen.getByLabelText('Kode 6 angka');
  // The code goes in at once, and no button is pressed afterwards: six digits are enough to hand
  // it in.
  fireEvent.change(box, { target: { value: codeSentTo(server, email) } });
  await waitFor(() => expect(getCart().discount?.amount).toBe(50_000));

  // Puts the table away for an empty order and brings it back, so the approval has to come from
  // what was kept with the bill.
  swapTo(shop.outlet.id, {});
  resumeTab(findActiveTab(bill!.id)!);
  expect(discountApprovalTerms(getCart())).toMatchObject({
    discount_approved_by_user_id: shop.owner.user.id,
  });
});

test('a table keeps its discount while the cashier serves others, until somebody takes it away', async () => {
  const shop = await openDiscount();
  // openDiscount leaves the sheet open for the soup; this test goes on with a bill from the
  // server.
  closeSheet();
  const lines = [aLine({ unit_price_minor: 100_000 })];
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { lines }));
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  // Serves somebody else in between, then reads the discount from the resumed bill, not from a
  // cart that stayed open.
  const discountAfterwards = () => {
    swapTo(shop.outlet.id, {});
    resumeTab(findActiveTab(bill!.id)!);
    return getCart().discount;
  };
  resumeTab(bill!);
  openSheet({ kind: 'discount' });
  await tap(/^Tetangga/);
  await waitFor(() => expect(getCart().discount?.amount).toBe(15_000));
  expect(discountAfterwards()).toMatchObject({ amount: 15_000, reason: 'Tetangga' });

  openSheet({ kind: 'discount' });
  await tap('Hapus diskon');
  await waitFor(() => expect(getCart().discount).toBeNull());
  // Taking it away has to be kept as well; otherwise the old discount would return with the bill.
  expect(discountAfterwards()).toBeNull();
});

test('a ready-made discount of one line stays a percentage, and the sale says where it came from', async () => {
  await openDiscount({ manual_discount_includes_presets: false });
  // Two soups, so 200.000.
  swapCart({ order: [{ ...soup, qty: 2 }] });
  openSheet({ kind: 'line', lineId: 'soup' });
  await tap(/^Diskon item ini/);
  // Together with the key for three zeros this makes 9.000. That is 4,5% of 200.000, shown as 5%.
  await type('9');
  await tap('000');
  await screen.findByText('Jadi Rp 191.000 (−5%)');
  // 15% of 200.000 is 30.000. It replaces the 9.000 that was typed, which leaves 170.000.
  await tap(/^Tetangga −30\.000/);
  await tap('Simpan Rp 170.000');
  await waitFor(() => expect(getCart().order[0]).toMatchObject({ lineDiscount: 30_000 }));
  // One soup less halves the discount to 15.000, so the line kept the percentage. The sale still
  // names the preset and its reason.
  changeCart((cart) => applyQtyDelta(cart, 'soup', -1));
  expect(billLines(getCart().order, getTotals())).toMatchObject([
    {
      engine_line_discount_gross: 15_000,
      line_discount_preset_id: expect.stringMatching(/./),
      line_discount_reason: 'Tetangga',
    },
  ]);
});

test('an approval counts for the same share or a smaller one of the same order', () => {
  swapCart({ order: [soup], discount: { amount: 30_000, reason: '' } });
  // Taken before the approval is held, so the copies made from it carry none. They are approved
  // because they share their epoch with the current cart, whose approval is looked up.
  const cart = getCart();
  holdApproval(cart, { id: 'kept', approverId: 'maya', amount: 30_000, base: 100_000 });
  const off = (amount: number) => ({ ...cart, discount: { amount, reason: '' } });
  const larger = { ...cart, order: [soup, soup] };
  const twice = { ...larger, discount: { amount: 60_000, reason: '' } };
  // Agreed was 30.000 of 100.000. 25.000 is a smaller share; 30.001 is one too much, with no slack
  // as there is no percentage rule. 30.000 of 200.000 is 15%, and 60.000 of 200.000 is exactly 30%
  // again.
  const approved = [off(25_000), off(30_001), larger, twice].map(manualDiscountApproved);
  expect(approved).toEqual([true, false, true, true]);
  expect(discountApprovalTerms(cart)).toEqual({
    discount_approved_by_user_id: 'maya',
    discount_approval: { discount_approval_id: 'kept' },
  });
  // An owner who was asked by message has heard a sum, not a share.
  const heard = { discount_approval_id: 'asked', approver_user_id: 'hendra', amount: 30_000, base: 100_000 };
  // Replaces the approval held before.
  approveByOwner(cart, heard);
  // The same share no longer helps: 60.000 is more than the 30.000 that was agreed to.
  expect([cart, twice].map(manualDiscountApproved)).toEqual([true, false]);
  // Another order with the same discount starts without an approval.
  swapCart({ order: [soup], discount: cart.discount });
  expect(manualDiscountApproved(getCart())).toBe(false);
});

test('discounts of lines count too, and never more than there is; what the business offers may be left out', () => {
  const tea = aCartLine({ id: 'tea', price: 10_000, lineDiscount: 4_000 });
  const fine = aCartLine({ id: 'fine', price: 50_000, rentalFine: true });
  const all = { order: [soup, tea, fine], discount: { amount: 999_999, reason: '' } };
  const terms = { includesPresets: true, presets: [], promoted: 0 };
  // Soup and tea make 110.000, and the fine counts on neither side. The 4.000 off the tea and the
  // capped discount of the order together take off just that.
  expect(cartManualDiscount(all, terms)).toEqual({ amount: 110_000, base: 110_000 });

  const preset = { id: 'p', name: '', kind: 'percent' as const, value: '30', sort_order: 1 };
  // A preset of 30% without a maximum, next to 7.000 from promotions.
  const offered = { presets: [{ ...preset, max_discount_minor: null, archived_at: null }], promoted: 7_000 };
  const soupWith = (amount: number) => ({ order: [soup], discount: { amount, reason: '', presetId: 'p' } });
  // The preset's 30.000 and the 7.000 of promotions both count.
  expect(cartManualDiscount(soupWith(30_000), { ...offered, includesPresets: true }).amount).toBe(37_000);
  // The preset by itself gives 30.000 of the 35.000, so only the 5.000 beyond it counts as given
  // by hand, and the promotions are left out.
  expect(cartManualDiscount(soupWith(35_000), { ...offered, includesPresets: false }).amount).toBe(5_000);
});
