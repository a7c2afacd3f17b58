/*
 * Pins down, mostly in tables of cases, the small decisions behind the till's layout: tile
 * columns, pane widths, what the bar shortens, category icons, the order's tabs and foot buttons,
 * switching the order type, and the kitchen notice. They are plain functions called with values,
 * so nothing is rendered. Carts are built by spreading a case over emptyCart, so a row names just
 * what makes it different.
 */
import { expect, test } from 'vitest';
import { emptyCart } from '../cart/cart';
import { orderTypeSwitchStep } from '../cart/orderTypes';
import { pickCategoryIcon } from '../catalog/pickCategoryIcon';
import type { Translate } from '../i18n/translate';
import { translate } from '../i18n/translate';
import { gridLayoutFor, orderPaneWidthFor } from '../kit/phone/gridLayout';
import { syncView } from '../shell/sync/syncView';
import { shellBarParts } from '../shell/tablet/barWidths';
import { fitBar } from '../shell/tablet/fitBar';
import { fnbBarOrderEstimate } from './fnbBarOrderEstimate';
import { footButtons } from './order/footButtons';
import { kitchenOutputStatus } from './order/kitchenOutput';
import { visibleOrderTab } from './order/OrderTabs';
import { shortRows } from './order/rincianRows';

// Without photos more columns can fit: at 568 names already go three in a row, while pictures stay
// at two.
test.each([
  [374, '2 card', '2 lowName'],
  [512, '2 low', '2 lowName'],
  // Where names fit, a picture beside them may not.
  [568, '2 low', '3 name'],
  [688, '3 tall', '3 name'],
  [774, '3 tall', '4 name'],
  [2000, '5 tall', '5 name'],
])('a pane %d wide has %s tiles in a row, or %s without photos', (width, photos, bare) => {
  // Joins the layout's values in the order of its properties, columns before kind. Another
  // property, or another order, changes these strings.
  const layoutOf = (hasPhotos: boolean) => Object.values(gridLayoutFor(width, hasPhotos)).join(' ');
  expect([layoutOf(true), layoutOf(false)]).toEqual([photos, bare]);
});

// A chosen number is followed as far as the width allows: 688 would have three by itself and takes
// two or five, but 374 stops at three.
test.each([
  [688, 2, '2 tall'],
  [688, 5, '5 slim'],
  // Too narrow for so many.
  [374, 5, '3 slim'],
])('a pane %d wide in which somebody wants %d columns has %s tiles', (width, chosen, layout) => {
  expect(Object.values(gridLayoutFor(width, true, chosen)).join(' ')).toBe(layout);
});

// Both sides of each step are tried, as the wider pane begins at exactly 1024 and 1280.
test.each([
  [1023, 340],
  [1024, 400],
  [1279, 400],
  [1280, 480],
])('in a window %d wide the order takes %d', (window, width) => {
  expect(orderPaneWidthFor(window)).toBe(width);
});

// The bar is 704 wide in both cases. All that differs is the further track with two labels, whose
// width is what costs the customer its text.
test('on an upright tablet the customer is an icon where things are left here beside a queue, and else isn’t', () => {
  const t: Translate = (key, params) => translate(key, 'ID', params);
  // Nothing pending, refused or offline, so the sync part of the bar has nothing special to report
  // and doesn't blur the comparison.
  const calm = { quarantined: 0, offline: false, serverDown: false, pending: 0, phase: 'idle' } as const;
  const fitWith = (tabs: string[][]) =>
    fitBar(
      704,
      shellBarParts({
        view: syncView(calm),
        t,
        langInBar: false,
        polling: false,
        rentalAlert: false,
        orderEstimate: fnbBarOrderEstimate(emptyCart, ['retail'], t, false, tabs),
        hasInbox: true,
        inboxLabel: '',
        profileName: 'Wati',
        profileRole: 'Pemilik',
      }),
    );
  expect(fitWith([]).customerIconOnly).toBe(false);
  expect(fitWith([['Langsung', 'Titipan']])).toMatchObject({
    userCompact: true,
    customerIconOnly: true,
    syncCompact: true,
  });
});

// Matching has to be careful with parts of names: Non-Kopi contains Kopi but doesn't get its cup,
// and Semua has an icon that Semua Menu doesn't share.
test.each([
  ['Semua', 'Layers'],
  ['Non-Kopi', 'CupSoda'],
  ['Kopi Susu', 'Coffee'],
  ['Rice Bowl', 'Plate'],
  ['Service', 'IceCream'],
  ['Semua Menu', 'Tag'],
])('%s is drawn as %s', (category, icon) => {
  expect(pickCategoryIcon(category)).toBe(icon);
});

// The chosen tab holds only while it has lines. An empty one gives way to the other, and with both
// empty the draft is shown.
test.each([
  ['sent', 0, 0, 'draft'],
  ['draft', 3, 0, 'sent'],
  ['draft', 0, 0, 'draft'],
  ['sent', 2, 5, 'sent'],
] as const)('chosen %s with %d sent and %d new lines shows %s', (chosen, sent, drafts, shown) => {
  expect(visibleOrderTab(chosen, sent, drafts)).toBe(shown);
});

const line = { id: 'a', name: 'Kopi', qty: 1, price: 1 };
/**
 * No baseline is given, so the line counts as new. With baseline 1 the same single line counts as
 * sent.
 */
const bill = { orderId: 'bill', order: [line] };
// The last two columns are the actions of the main button and the one beside it; undefined means
// that there is no second one. Paying first matters for a new order of the house, but not for a
// delivery platform or an open bill with new lines.
test.each([
  ['a new order where people pay first', {}, 'pay_first', 'pay', 'sendToKitchen'],
  ['a new order where the kitchen comes first', {}, 'order_first', 'sendToKitchen', 'pay'],
  ['an order of a delivery platform', { platform: 'gofood' as const }, 'pay_first', 'sendToKitchen', 'pay'],
  ['more for an open bill', bill, 'pay_first', 'sendToKitchen', 'pay'],
  ['a bill that is all at the kitchen', { ...bill, baseline: 1 }, 'pay_first', 'pay', 'billCheck'],
  [
    'what guests ordered by themselves, and pay when they leave',
    { ...bill, order: [{ ...line, kitchenState: 'held' }], baseline: 1 },
    'pay_first',
    'pay',
    'sendHeld',
  ],
  ['a bill of which all was cancelled', { ...bill, order: [] }, 'pay_first', 'closeEmptied', undefined],
  ['the same with money paid ahead', { ...bill, order: [], paidToDate: 1 }, 'pay_first', 'pay', undefined],
] as const)('%s', (_, cart, payMode, main, second) => {
  // The case is spread last, so that a row can replace the order, even with an empty one.
  const buttons = footButtons({ ...emptyCart, order: [line], ...cart }, payMode);
  expect([buttons.main.action, buttons.second?.action]).toEqual([main, second]);
});

// The fourth argument says that no kitchen listens. The second button then reads as paying later,
// but its action still differs: new lines are sent, and held ones are released.
test.each([
  ['what the cashier keys', 'order_first', bill, 'sendToKitchen'],
  [
    'what guests ordered by themselves',
    'pay_first',
    { ...bill, order: [{ ...line, kitchenState: 'held' as const }], baseline: 1 },
    'sendHeld',
  ],
] as const)('%s is paid, or written down, where no kitchen hears of it', (_, payMode, cart, action) => {
  const { main, second } = footButtons({ ...emptyCart, ...cart }, payMode, true, false);
  expect([main.labelKey, second]).toMatchObject(['till.pay', { labelKey: 'till.payLater', action }]);
});

// Played time turns the second button into one that stops and pays. Owed time makes paying the
// main thing, even with no lines in the order.
test('where guests play, every button that stops them says so; time that is owed is paid', () => {
  const labels = (time: 'played' | 'owed', order = bill.order) => {
    const { main, second } = footButtons({ ...emptyCart, ...bill, order }, 'order_first', true, true, time);
    return [main.labelKey, second?.labelKey];
  };
  expect(labels('played')).toEqual(['till.sendTpl', 'rental.unit.stopPay']);
  expect(labels('owed', [])[0]).toBe('till.pay');
});

// The third argument is whether this person takes money. Without it a new order has no second
// button, and a bill that is all sent points to the counter.
test.each([
  ['sends a new order', {}, 'till.sendTpl', undefined],
  ['prints a bill that is all at the kitchen', { ...bill, baseline: 1 }, 'till.payAtCounter', 'billCheck'],
])('who takes no money only %s', (_, cart, labelKey, second) => {
  const buttons = footButtons({ ...emptyCart, order: [line], ...cart }, 'pay_first', false);
  expect([buttons.main.labelKey, buttons.second?.action]).toEqual([labelKey, second]);
});

const table = { id: 't', code: '5' };
// An open bill also has a table and a line here, yet asks for releaseTab: it counts before the
// question about dropping the table.
test.each([
  ['the same type', {}, 'dinein', 'none'],
  ['an empty cart with a table', { table }, 'takeaway', 'switch'],
  ['a table with an order', { table, order: [line] }, 'takeaway', 'askDropTable'],
  ['an open bill', { table, ...bill }, 'takeaway', 'releaseTab'],
] as const)('switching the type of %s', (_, cart, to, step) => {
  expect(orderTypeSwitchStep({ ...emptyCart, ...cart }, to)).toBe(step);
});

test('sums that are too many for the foot are put together and still add up', () => {
  const rows = [
    { kind: 'subtotal', amount: 100 },
    { kind: 'discount', amount: -10 },
    { kind: 'tax', amount: 9 },
    { kind: 'rounding', amount: 1 },
  ] as const;
  // Three rows still fit and stay as they are. With the fourth, tax 9 and rounding 1 become
  // charges 10, and the sum remains 100.
  expect(shortRows(rows.slice(0, 3))).toHaveLength(3);
  expect(shortRows(rows).map(({ kind, amount }) => [kind, amount])).toEqual([
    ['subtotal', 100],
    ['discount', -10],
    ['charges', 10],
  ]);
});

/**
 * The starting point is a kitchen that should hear of the order but has nothing connected; each
 * row below changes what it names.
 */
const nowhere = {
  kitchenFlow: true,
  isConnected: false,
  isAtTill: false,
  lacksDisplay: false,
  chosenNoPrinter: false,
};
// The order of the checks shows here: a missing display outranks the choice for no printer, and
// without a kitchen flow there is no notice although nothing is connected.
test.each([
  ['comes out nowhere', {}, 'notice'],
  [
    'waits for a display, whatever was chosen about printers',
    { lacksDisplay: true, chosenNoPrinter: true },
    'noDisplay',
  ],
  ['does so on purpose', { chosenNoPrinter: true }, 'chosen'],
  ['is printed or shown there', { isConnected: true }, 'none'],
  ['comes out at another till', { isConnected: true, isAtTill: true }, 'atTill'],
  ['is for no kitchen', { kitchenFlow: false }, 'none'],
])('what the till sends %s', (_, about, status) => {
  expect(kitchenOutputStatus({ ...nowhere, ...about })).toBe(status);
});
