/*
 * Plays a cashier's presses on the whole payment sheet and checks which tenders reach `onPay`. The
 * voucher service and the list of methods are replaced by fixed ones, while the sheet's own sums
 * and messages run for real. `beforeEach` draws a new sheet for each test, with 57.000 due before
 * any tip.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import type { FoundVoucher } from '../api/customers/vouchers';
import { ApiError } from '../api/http/apiError';
import { readText } from '../testing/readText';
import { renderInTill } from '../testing/renderInTill';
import { PaymentSheet } from './PaymentSheet';
import type { PaidResult } from './paidSale';

const good = { status: 'unused', valid_from: null, valid_to: null, isUnchecked: false } as const;
const vouchers: FoundVoucher[] = [
  { ...good, code: 'KOPI30', value_minor: 30_000 },
  { ...good, code: 'BESAR', value_minor: 200_000 },
  { ...good, code: 'LAMA', value_minor: 30_000, status: 'used' },
];
/**
 * `vi.mock` is lifted above the imports, so what its factory hands out at once has to be lifted
 * too. `vouchers` is read only when a code is looked up, and can stay an ordinary constant.
 */
const noteVoucherUsed = vi.hoisted(() => vi.fn());
vi.mock('../api/customers/vouchers', () => ({
  noteVoucherUsed,
  lookUpVoucher: async (code: string) => {
    const voucher = vouchers.find((each) => each.code === code.trim());
    // Has the form of a server's refusal, so that the sheet has to translate the error code
    // itself.
    if (!voucher) throw new ApiError('api: 404', 404, { error: 'voucher_not_found' });
    return voucher;
  },
}));
vi.mock('./usePaymentMethods', () => ({
  usePaymentMethods: () => ({
    groups: [
      { key: 'cash', label: 'Tunai', methods: ['cash'] },
      { key: 'edc_card', label: 'Kartu', methods: ['edc_card'] },
      { key: 'voucher', label: 'Voucher', methods: ['voucher'] },
    ],
    labelOf: (method: string) => method,
  }),
}));

/**
 * Answers at once as booked, so these tests don't go through the queue.
 */
const pay = vi.fn(async (): Promise<PaidResult> => ({ kind: 'answered', orderId: 'o', orderNumber: '0147' }));
const Sheet = () => {
  // The tip has to come back in through `due`, as the sheet leaves the sum to its caller.
  const [amount, onTip] = useState(0);
  return (
    <PaymentSheet
      due={57_000 + amount}
      title="Meja 5"
      takesVoucher
      tip={{ amount, base: 52_000, taxes: ['PB1'], onTip }}
      onPay={pay}
      onClose={() => {}}
      onDone={() => {}}
    />
  );
};

beforeEach(() => {
  pay.mockClear();
  // The size is set before the sheet is drawn, so that each test meets the same layout.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  renderInTill(<Sheet />);
});

const tap = (...names: string[]) => {
  for (const name of names) fireEvent.click(screen.getByRole('button', { name }));
};
const choose = (name: string) => fireEvent.click(screen.getByRole('radio', { name }));
const hand = (code: string) => {
  choose('Voucher');
  fireEvent.change(screen.getByLabelText('Kode voucher'), { target: { value: code } });
  tap('Pakai voucher');
};

test('a voucher pays first, and cash the rest with its change', async () => {
  hand('KOPI30');
  expect(await screen.findByText('KOPI30')).toBeTruthy();
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 27.000');
  tap('50.000', 'Terima pembayaran');
  await screen.findByText('Lunas');
  // The voucher covers 30.000 of 57.000, which leaves 27.000 in cash; from a note of 50.000 that
  // gives 23.000 back.
  expect(pay).toHaveBeenCalledExactlyOnceWith(
    [
      { method: 'voucher', amount: 30_000 },
      { method: 'cash', amount: 27_000, tendered_amount: 50_000, change_amount: 23_000 },
    ],
    { voucherCode: 'KOPI30' },
  );
  expect(noteVoucherUsed).toHaveBeenCalledWith('KOPI30');
});

test('a voucher above the bill pays all of it; taken off again, everything is due', async () => {
  hand('BESAR');
  await screen.findByText('Vouchernya cukup');
  tap('Lepas voucher BESAR');
  // Without the voucher, 57.000 is open again and no cash has been entered, so the payment can't
  // be taken yet.
  expect(screen.getByRole('button', { name: 'Terima pembayaran' }).getAttribute('aria-disabled')).toBe(
    'true',
  );
  hand('BESAR');
  await screen.findByText('Vouchernya cukup');
  tap('Terima pembayaran');
  await screen.findByText('Lunas');
  // The voucher is worth 200.000, but its tender stops at the 57.000 due, and no second tender
  // follows.
  expect(pay).toHaveBeenCalledWith([{ method: 'voucher', amount: 57_000 }], { voucherCode: 'BESAR' });
});

// The first code is found but has the status `used`; the second isn't in the list and fails in the
// look-up.
test.each([
  ['LAMA', 'Voucher ini sudah dipakai.'],
  ['SALAH', 'Voucher ini tidak ditemukan. Cek kodenya. Kode promo diketik di Diskon.'],
])('%s takes nothing off', async (code, why) => {
  hand(code);
  expect(await screen.findByText(why)).toBeTruthy();
  // On a small phone it stands where the next code is typed.
  fireEvent.change(screen.getByLabelText('Kode voucher'), { target: { value: 'LAIN' } });
  expect(screen.queryByText(why)).toBeNull();
  choose('Tunai');
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 57.000');
});

test('a tip in whole thousands comes on top, and says what isn’t taxed', async () => {
  choose('10%');
  // Ten percent of the base of 52.000 is 5.200, which becomes 5.000 and brings 57.000 to 62.000.
  await waitFor(() => expect(readText(screen.getByRole('dialog'))).toContain('Rp 62.000'));
  expect(screen.getByText('Tip tidak kena PB1.')).toBeTruthy();
  tap('Uang pas', 'Terima pembayaran');
  await screen.findByText('Lunas');
  expect(pay).toHaveBeenCalledWith(
    [{ method: 'cash', amount: 62_000, tendered_amount: 62_000, change_amount: 0 }],
    {},
  );
});
