/*
 * Exercises the module's map from cart key to reference and code: saving, matching, expiry, moving
 * to another key and clearing. That map is shared by the whole module, so it is emptied before
 * each test. A session counts only if it was saved with the reference its cart has at that moment,
 * which is why the tests take references before or after a cart is forgotten or moved.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  adoptOwnerCodeCart,
  bindCartRef,
  cartRefFor,
  clearDraftOwnerCodeSessions,
  clearOwnerCodeSessions,
  dropOwnerCodeSession,
  forgetOwnerCodeCart,
  isCurrentCartRef,
  liveOwnerCodeSession,
  type OwnerCodeSession,
  ownerCodeSessionHolds,
  saveOwnerCodeSession,
  tabCodeKey,
} from './ownerCodes';

beforeEach(clearOwnerCodeSessions);

/**
 * The default reference comes from cartRefFor, which also registers the cart. Without an entry in
 * the map, the save would find no matching reference and do nothing.
 */
const aSession = (cartKey: string, cartRef = cartRefFor(cartKey)): OwnerCodeSession => ({
  cartKey,
  cartRef,
  amount: 20_000,
  base: 100_000,
  recipientId: 'hendra',
  code: {
    id: 'code',
    expiresAt: 1_000,
    recipientName: 'Hendra',
    sent: { whatsapp: true, email: false },
  },
  clockOffset: 5,
});
/**
 * With the offset of 5, 994 on the device is 999 on the server, one second before the code ends at
 * 1000.
 */
const live = (cartKey: string, amount = 20_000, now = 994) =>
  liveOwnerCodeSession(cartKey, amount, 100_000, now) !== null;

test('a code counts for one discount of one cart, until the server’s clock says otherwise', () => {
  saveOwnerCodeSession(aSession('draft'));
  // A wrong amount is refused without dropping the code, so the third look succeeds again.
  expect([live('draft'), live('draft', 25_000), live('draft'), live('other')]).toEqual([
    true,
    false,
    true,
    false,
  ]);
  // 995 + 5 reaches 1000, which already counts as expired. That look also drops the session, so
  // going back to 994 doesn't revive it.
  expect([live('draft', 20_000, 995), live('draft')]).toEqual([false, false]);
});

test('an answer for a cart that has begun anew changes nothing', () => {
  const ref = cartRefFor('draft');
  expect(bindCartRef('draft', 'another')).toBe(ref);
  const late = aSession('draft');
  forgetOwnerCodeCart('draft');
  // This also registers the cart anew, so the late save below meets a different reference rather
  // than no cart.
  expect(cartRefFor('draft')).not.toBe(ref);
  saveOwnerCodeSession(late);
  expect([live('draft'), ownerCodeSessionHolds('draft', ref, 'code')]).toEqual([false, false]);
});

test('a cart that becomes a bill keeps its code, and gives way to one that the bill has', () => {
  const [bill, other] = [tabCodeKey('1'), tabCodeKey('2')];
  saveOwnerCodeSession(aSession('draft'));
  const ref = cartRefFor('draft');
  adoptOwnerCodeCart('draft', bill);
  expect([live('draft'), live(bill), isCurrentCartRef(bill, ref)]).toEqual([false, true, true]);
  // Registering the other bill is enough to make it win, even without a code: the moved cart is
  // deleted and its code goes with it.
  const theirs = cartRefFor(other);
  adoptOwnerCodeCart(bill, other);
  expect([live(bill), live(other), cartRefFor(other)]).toEqual([false, false, theirs]);
});

test('open bills keep their codes when the drafts are cleared', () => {
  for (const key of ['draft', tabCodeKey('1')]) saveOwnerCodeSession(aSession(key));
  clearDraftOwnerCodeSessions();
  expect([live('draft'), live(tabCodeKey('1'))]).toEqual([false, true]);
  dropOwnerCodeSession(tabCodeKey('1'));
  expect(live(tabCodeKey('1'))).toBe(false);
});
