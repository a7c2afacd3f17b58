import { expect, test } from 'vitest';
import { emptyCart } from '../cart/cart';
import { aCartLine } from '../order/cartLine.fixture';
import { serviceLineFields, serviceSaleFields } from './serviceFields';

const budi = { staffId: 'budi', name: 'Budi Hartono Wijayakusuma', kind: 'utama' } as const;
const andi = { staffId: 'andi', name: 'Andi', kind: 'asisten' } as const;
const agreed = { id: 'approval', approverId: 'maya' };
const use = { contentItemId: 'cut', clientEventId: 'event', usedAt: 'now' };

test.each([
  [
    'people, with names that fit the paper',
    { cls: 'service', people: [budi, andi] },
    {
      staff: [
        { staff_id: 'budi', kind: 'utama', name: 'Budi Hartono Wijayak' },
        { staff_id: 'andi', kind: 'asisten', name: 'Andi' },
      ],
    },
  ],
  ['nobody for a charge', { cls: 'biaya_lain', people: [budi] }, {}],
  ['nobody for a part of a package', { cls: 'service', people: [budi], parentLocalId: 'set' }, {}],
  [
    'who agreed to a low price',
    { price: 90_000, minPrice: 120_000, minPriceApproval: agreed },
    { min_price_approved_by: 'maya', min_price_approval: { discount_approval_id: 'approval' } },
  ],
  ['nobody where it costs enough again', { price: 120_000, minPrice: 120_000, minPriceApproval: agreed }, {}],
  [
    'enough only without its options',
    { price: 130_000, optionsPerUnit: 30_000, minPrice: 120_000, minPriceApproval: { approverId: 'maya' } },
    { min_price_approved_by: 'maya', min_price_approval: { offline: true } },
  ],
  [
    'a session paid ahead, with options on top',
    { price: 15_000, paketUse: { ...use, lotId: 'lot', packageLineRef: null } },
    {
      paket_use: { lot_id: 'lot', content_item_id: 'cut', client_event_id: 'event', used_at: 'now' },
      unit_price_minor: 0,
      line_add_on_minor: 15_000,
    },
  ],
] as const)('a line says %s', (_, line, said) => {
  expect(serviceLineFields(aCartLine({ isOpenItem: undefined, ...line }))).toEqual(said);
});

test('a tip that isn’t given is nobody’s, and only a booking has a customer to take off', () => {
  const cart = { ...emptyCart, tipStaff: budi, customerCleared: true };
  expect(serviceSaleFields(cart)).toEqual({});
  expect(serviceSaleFields({ ...cart, tip: 5_000, bookingId: 'visit' })).toMatchObject({
    tip_staff: { staff_id: 'budi' },
    booking_id: 'visit',
    customer_cleared: true,
  });
});
