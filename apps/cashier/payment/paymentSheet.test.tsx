/*
 * Drives the payment sheet as a cashier would, through its buttons, radios and checkboxes, and
 * checks which tenders reach `onPay`, what the dialog says, and when the drawer and printer are
 * used. The printer and drawer are shared mocks set before each test, while `onPay` stands in for
 * the server: it answers, queues, refuses or fails. Much of it guards against paying twice:
 * repeated presses, failures with an unknown end, and presses that come too soon after the screen
 * changed.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { DisplayError } from '../api/http/apiError';
import { setForcedOffline } from '../api/online/onlineStatus';
import { noteAcked } from '../api/outbox/ids/memos';
import { editLists } from '../api/outbox/queue/lists';
import { setBoolPref } from '../api/outlet/settingsPrefs';
import { aCoffeeSale } from '../sync/entries.fixture';
import { readText } from '../testing/readText';
import { renderInTill } from '../testing/renderInTill';
import { PaymentSheet } from './PaymentSheet';
import type { PaidResult } from './paidSale';
import { receiptActions } from './receiptActions';

const answered: PaidResult = { kind: 'answered', orderId: 'order-1', orderNumber: '0147' };
const printReceipt = vi.fn(async () => 'queued' as const);
const kickDrawer = vi.fn();

// The mocks are shared by the whole suite, so their calls are cleared here; otherwise the counts
// below would include earlier tests. The fixed window size keeps the sheet's layout the same
// wherever the tests run.
beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  receiptActions.set({ printReceipt, kickDrawer, hasPrinter: true });
});

/**
 * Most tests need only the amount due and perhaps another outcome. Without `onPay`, the payment is
 * answered at once as order 0147.
 */
function open(
  due: number,
  onPay: (tenders: readonly Tender[]) => Promise<PaidResult> = async () => answered,
) {
  const pay = vi.fn(onPay);
  const onDone = vi.fn();
  renderInTill(
    <PaymentSheet due={due} title="Tagihan Meja 5" onPay={pay} onClose={() => {}} onDone={onDone} />,
  );
  return { pay, onDone };
}

/**
 * `getByRole` throws when nothing matches, so calling this alone is already a check that the
 * button is there.
 */
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name });
const tap = (...names: string[]) => {
  for (const name of names) fireEvent.click(button(name));
};
/**
 * Reads the ARIA state, since a button can be announced as disabled without having the native
 * attribute.
 */
const isOff = (name: string) => button(name).getAttribute('aria-disabled') === 'true';

test('cash: the change in notes, one drawer pulse, one receipt, and on to the next guest', async () => {
  const { pay, onDone } = open(106_500);
  expect(isOff('Terima pembayaran')).toBe(true);
  tap('150.000', 'Terima pembayaran');

  // 150,000 less 106,500 is 43,500, split from the largest note down: 40,000 in twenties, then
  // 2,000, 1,000 and 500.
  const notes = await screen.findByRole('list', { name: 'Pecahan kembalian' });
  expect([...notes.children].map((note) => note.textContent)).toEqual([
    '2 × 20.000',
    '1 × 2.000',
    '1 × 1.000',
    '1 × 500',
  ]);
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 43.500');
  expect(pay).toHaveBeenCalledExactlyOnceWith(
    [{ method: 'cash', amount: 106_500, tendered_amount: 150_000, change_amount: 43_500 }],
    {},
  );
  expect(kickDrawer).toHaveBeenCalledExactlyOnceWith('order-1');
  expect(printReceipt).toHaveBeenCalledOnce();

  tap('Cetak struk');
  // A second copy goes to the printer, but the drawer's count has to stay at one: asking for paper
  // again is no reason to open it.
  await waitFor(() => expect(printReceipt).toHaveBeenCalledTimes(2));
  expect(kickDrawer).toHaveBeenCalledOnce();
  tap('Pesanan baru');
  expect(onDone).toHaveBeenCalledOnce();
});

test('a transfer is one from bank to bank, unless the cashier says that it went to a virtual account', async () => {
  const { pay } = open(20_000);
  // The tile is picked without choosing among its methods, so this shows which one it takes by
  // default.
  fireEvent.click(screen.getByRole('radio', { name: 'Transfer' }));
  fireEvent.click(screen.getByRole('checkbox', { name: 'Uang sudah masuk' }));
  tap('Terima pembayaran');
  await waitFor(() => expect(pay).toHaveBeenCalledWith([{ method: 'manual_transfer', amount: 20_000 }], {}));
});

test('a tap beside the sheet leads on once it is paid, and loses nothing before', async () => {
  const { onDone } = open(20_000);
  const beside = () => fireEvent.click(document.querySelector('[aria-hidden] [role=button]')!);
  // Before payment this press must leave the sheet usable; the next line would fail if it had
  // closed.
  beside();
  tap('Uang pas', 'Terima pembayaran');
  await screen.findByText('Lunas');
  expect(onDone).not.toHaveBeenCalled();
  // A press right after it opened belongs to what opened it.
  await waitFor(() => {
    // Presses are repeated until one is accepted. Checking the count first prevents an extra press
    // after that, which could break the expectation of exactly one call.
    if (onDone.mock.calls.length === 0) beside();
    expect(onDone).toHaveBeenCalledOnce();
  });
});

test('Enter leads on to the next guest, but not the second one of whoever pressed it twice to pay', async () => {
  const { onDone } = open(20_000);
  // However long a busy machine takes to draw it.
  const pressedAt = Date.now();
  // The clock is frozen before the payment, so the first Enter comes at the same moment as the
  // press that paid and is ignored. One second later, the same key leads on.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(pressedAt);
  tap('Uang pas', 'Terima pembayaran');
  await screen.findByText('Lunas');
  const enter = () => fireEvent.keyDown(document.body, { key: 'Enter' });
  enter();
  expect(onDone).not.toHaveBeenCalled();
  clock.mockReturnValue(pressedAt + 1000);
  enter();
  expect(onDone).toHaveBeenCalledExactlyOnceWith(true);
});

test('money that goes back is named, and stays until whoever has to agree has agreed', async () => {
  // The first answer is a refusal, so the press must stop before `onPay`. Once the mock agrees,
  // pressing the same button again asks anew and then pays.
  const onAgree = vi.fn(async () => false);
  const pay = vi.fn(async () => answered);
  renderInTill(
    <PaymentSheet
      due={0}
      handBack={27_000}
      title="Meja 5"
      onAgree={onAgree}
      onPay={pay}
      onClose={() => {}}
      onDone={() => {}}
    />,
  );
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 27.000');
  tap('Kembalikan uang');
  await waitFor(() => expect(onAgree).toHaveBeenCalledOnce());
  expect(pay).not.toHaveBeenCalled();
  onAgree.mockResolvedValue(true);
  tap('Kembalikan uang');
  expect(await screen.findByText('Lunas')).toBeTruthy();
  expect(pay).toHaveBeenCalledOnce();
});

test('too little cash takes nothing, and a digit after a ready-made amount begins anew', () => {
  const { pay } = open(106_500);
  // The ready-made 110,000 is replaced, not extended: the digits make 90,000, which is 16,500
  // short of 106,500.
  tap('110.000', '9', '0', '000');
  expect(readText(screen.getByRole('dialog'))).toContain('KurangRp 16.500');
  expect(isOff('Terima pembayaran')).toBe(true);
  // Enter has to obey the same rule as the disabled button, or the keyboard could get round it.
  fireEvent.keyDown(document, { key: 'Enter' });
  expect(pay).not.toHaveBeenCalled();
});

test('a double press pays once, and after an uncertain failure only the same payment can be repeated', async () => {
  // A plain error doesn't tell whether the payment was recorded, unlike the `DisplayError` used
  // further down for a clear refusal. This is why the sheet holds on to the tenders it sent.
  const { pay } = open(20_000, () => Promise.reject(new Error('boom')));
  tap('Uang pas', 'Terima pembayaran', 'Terima pembayaran');
  expect(await screen.findByRole('alert')).toHaveProperty(
    'textContent',
    'Pembayaran belum tercatat. Coba lagi.',
  );
  expect(pay).toHaveBeenCalledOnce();
  expect(kickDrawer).not.toHaveBeenCalled();

  // Choosing a card and another amount must not change what is sent: the second call has to equal
  // the first in tenders and options, so that a payment that did arrive isn't followed by a
  // different one.
  fireEvent.click(screen.getByRole('radio', { name: 'Kartu' }));
  tap('25.000', 'Terima pembayaran');
  await waitFor(() => expect(pay).toHaveBeenCalledTimes(2));
  expect(pay.mock.calls[1]).toEqual(pay.mock.calls[0]);
});

test('a balance whose payment got no answer is tried again as it was, also when the connection has gone', async () => {
  const pay = vi.fn(async (): Promise<PaidResult> => {
    // The connection goes while the payment is under way, before it fails. The retry must still be
    // possible then, although a balance is otherwise a matter for the server.
    act(() => setForcedOffline(true));
    throw new Error('no answer');
  });
  const saldo = { name: 'Dewi', balance: 260_000 };
  const ends = { onClose: () => {}, onDone: () => {} };
  renderInTill(<PaymentSheet due={13_000} title="" saldo={saldo} onPay={pay} {...ends} />);
  fireEvent.click(screen.getByRole('radio', { name: /^Saldo/ }));
  tap('Terima pembayaran');
  await screen.findByText(/^Belum pasti terpotong dari saldo/);
  // 260,000 less the 13,000 tried is 247,000: the sheet shows the balance as it would be if the
  // payment went through.
  expect(readText(screen.getByRole('dialog'))).toContain('Sisa saldo Rp 247.000');
  tap('Terima pembayaran');
  await waitFor(() => expect(pay).toHaveBeenCalledTimes(2));
  expect(pay.mock.calls[1]).toEqual(pay.mock.calls[0]);
  // The forced state lives outside the rendered sheet, so it is put back for the tests that
  // follow.
  act(() => setForcedOffline(false));
});

test('a refusal says why, and another way of paying is free', async () => {
  // The refusal's own text is shown, and nothing is held back for repeating: the second press
  // sends the new 25,000 instead of the first amount.
  const { pay } = open(20_000, () => Promise.reject(new DisplayError('Saldo kurang')));
  tap('Uang pas', 'Terima pembayaran');
  expect(await screen.findByText('Saldo kurang')).toBeTruthy();
  tap('25.000', 'Terima pembayaran');
  await waitFor(() => expect(pay).toHaveBeenCalledTimes(2));
  expect(pay.mock.calls[1]![0]).toMatchObject([{ tendered_amount: 25_000 }]);
});

test('a change that looks like a slip of the finger needs a press of whoever has read it', async () => {
  const { pay } = open(50_000);
  // The keys give 2,000,000 against 50,000 due, so the change would be 1,950,000. The first press
  // only raises the question and pays nothing.
  tap('2', '000', '000', 'Terima pembayaran');
  expect(readText(await screen.findByRole('alert'))).toBe('Kembaliannya Rp 1.950.000. Sudah benar?');
  tap('Ya, terima pembayaran');
  // Lets pending updates finish before looking, so that a payment started by the too early
  // confirmation would be noticed.
  await act(async () => {});
  expect(pay).not.toHaveBeenCalled();
  await waitFor(() => {
    // Confirms again until a press counts, but never after `onPay` was called, since a second
    // press could then pay twice.
    if (pay.mock.calls.length === 0) tap('Ya, terima pembayaran');
    expect(pay).toHaveBeenCalledOnce();
  });
});

test('a card counts once the cashier has seen it approved; the drawer stays closed', async () => {
  // With automatic receipts off, a card sale should neither print nor open the drawer. The
  // preference outlasts this test, so it is switched back on at the end.
  setBoolPref('print.autoReceipt', false);
  const { pay } = open(106_500);
  fireEvent.click(screen.getByRole('radio', { name: 'Kartu' }));
  expect(isOff('Terima pembayaran')).toBe(true);
  fireEvent.click(screen.getByRole('checkbox', { name: 'Mesin EDC sudah menyetujui' }));
  tap('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(pay).toHaveBeenCalledWith([{ method: 'edc_card', amount: 106_500 }], {});
  expect(kickDrawer).not.toHaveBeenCalled();
  expect(printReceipt).not.toHaveBeenCalled();
  setBoolPref('print.autoReceipt', true);
});

test('a card for a part and cash for the rest: the change is that of the cash', async () => {
  const { pay } = open(106_500);
  fireEvent.click(screen.getByRole('radio', { name: 'Beberapa cara' }));
  fireEvent.click(screen.getByRole('radio', { name: 'Kartu' }));
  tap('5', '0', '000', 'Terima Rp 50.000');
  const removable = await screen.findByRole('button', { name: 'Hapus Kartu Rp 50.000' });
  expect(removable).toBeTruthy();
  fireEvent.click(screen.getByRole('radio', { name: 'Tunai' }));
  // The card leaves 56,500 open. The guest hands over 100,000 for that, so the change is 43,500
  // and belongs to the cash tender alone.
  tap('100.000', 'Terima pembayaran');
  await screen.findByText('Lunas');
  expect(pay).toHaveBeenCalledExactlyOnceWith(
    [
      { method: 'edc_card', amount: 50_000 },
      { method: 'cash', amount: 56_500, tendered_amount: 100_000, change_amount: 43_500 },
    ],
    {},
  );
});

test.each([
  ['QRIS', 'Uang sudah masuk'],
  ['Kartu', 'Mesin EDC sudah menyetujui'],
])('cash for a part and %s for the rest: the last press says that it was seen', async (way, seen) => {
  const { pay } = open(106_500);
  fireEvent.click(screen.getByRole('radio', { name: 'Beberapa cara' }));
  tap('4', '0', '000', 'Terima Rp 40.000');
  await screen.findByRole('button', { name: 'Hapus Tunai Rp 40.000' });
  fireEvent.click(screen.getByRole('radio', { name: way }));
  // 66,500 is still open, but nobody has said that it came. Typing 66,000 offers to take just that
  // part; "Semuanya" goes back to the whole rest, and the button then carries the words that the
  // checkbox has elsewhere.
  expect(isOff('Terima pembayaran')).toBe(true);
  tap('6', '6', '000');
  button('Terima Rp 66.000');
  tap('Semuanya', seen);
  await screen.findByText('Lunas');
  expect(pay.mock.calls[0]![0].map(({ amount }) => amount)).toEqual([40_000, 66_500]);
});

/**
 * The card's 50,000 is added as a part, but `onPay` has not been called: only the sheet knows of
 * this money.
 */
async function chargePart() {
  fireEvent.click(screen.getByRole('radio', { name: 'Beberapa cara' }));
  fireEvent.click(screen.getByRole('radio', { name: 'Kartu' }));
  tap('5', '0', '000', 'Terima Rp 50.000');
  await screen.findByRole('button', { name: 'Hapus Kartu Rp 50.000' });
}

/**
 * Here nothing was added as a part. The tick alone says that the card was charged, and that has to
 * be enough for the warning.
 */
async function chargeAll() {
  fireEvent.click(screen.getByRole('radio', { name: 'Kartu' }));
  fireEvent.click(screen.getByRole('checkbox', { name: 'Mesin EDC sudah menyetujui' }));
}

test.each([
  ['a part', chargePart, /^Rp 50.000 sudah diterima dan belum tercatat/],
  ['all of it', chargeAll, /^Rp 106.500 sudah diterima dan belum tercatat/],
])(
  'a sheet that would forget a card charged for %s says so before it closes',
  async (_what, charge, said) => {
    const onClose = vi.fn();
    renderInTill(
      <PaymentSheet
        due={106_500}
        title=""
        onPay={async () => answered}
        onClose={onClose}
        onDone={() => {}}
      />,
    );
    await charge();
    // The first press warns in place of closing, and the second one closes. The amount named is
    // what was charged: 50,000 for the part, 106,500 for the whole.
    tap('Tutup pembayaran');
    expect(await screen.findByText(said)).toBeTruthy();
    expect(onClose).not.toHaveBeenCalled();
    tap('Tutup pembayaran');
    expect(onClose).toHaveBeenCalledOnce();
  },
);

test('each part is paid by the wallet that the guest has', async () => {
  const { pay } = open(165_000);
  fireEvent.click(screen.getByRole('radio', { name: 'Beberapa cara' }));
  fireEvent.click(screen.getByRole('radio', { name: 'Dompet digital' }));
  tap('OVO', '6', '5', '000', 'Terima Rp 65.000');
  await screen.findByRole('button', { name: 'Hapus OVO Rp 65.000' });
  fireEvent.click(screen.getByRole('radio', { name: 'Tunai' }));
  tap('Uang pas', 'Terima pembayaran');
  await screen.findByText('Lunas');
  // The tender carries the chosen wallet's own method and not that of the tile. The exact-amount
  // key then fills in what is left: 165,000 less 65,000 is 100,000.
  expect(pay.mock.calls[0]?.[0]).toMatchObject([
    { method: 'ovo', amount: 65_000 },
    { method: 'cash', amount: 100_000 },
  ]);
});

test.each([
  [true, 1],
  [false, 0],
])(
  'a late answer gives the order its number; paper, if there is any, keeps its own',
  async (hasPrinter, slips) => {
    // Replaces the default set before each test. With a printer, one slip went out under the local
    // number, so the screen has to mention it beside the new one; without a printer there is no
    // paper to explain.
    receiptActions.set({ printReceipt, kickDrawer, hasPrinter });
    open(20_000, async () => ({
      kind: 'queued',
      orderId: 'sale-local-1',
      localReceiptNumber: 'OFFLINE-0012',
      late: Promise.resolve({ orderId: 'order-1', orderNumber: '0148' }),
    }));
    tap('Uang pas', 'Terima pembayaran');
    expect(await screen.findByText(/Pesanan 0148/)).toBeTruthy();
    expect(screen.queryAllByText('Di struk tertulis OFFLINE-0012')).toHaveLength(slips);
    expect(printReceipt).toHaveBeenCalledTimes(slips);
  },
);

test('a sale from the queue gets its number on the screen, and no longer says that it waits', async () => {
  // `late` resolves to null, so no direct answer brings the number. The sale can then be followed
  // only by `sentAs`, the id of its queued write.
  open(20_000, async () => ({
    kind: 'queued',
    orderId: 'sale-local-1',
    localReceiptNumber: 'OFFLINE-0012',
    sentAs: 'sale-1',
    late: Promise.resolve(null),
  }));
  tap('Uang pas', 'Terima pembayaran');
  await screen.findByText(/terkirim sendiri saat tersambung/);
  // An acknowledgement for another write must change nothing here; only the one for `sale-1`
  // brings the number and ends the waiting notice.
  act(() => noteAcked('another'));
  expect(screen.getByText(/Pesanan OFFLINE-0012/)).toBeTruthy();
  act(() => noteAcked('sale-1', { orderId: 'order-1', orderNumber: '0148' }));
  expect(screen.getByText(/Pesanan 0148/)).toBeTruthy();
  expect(screen.queryByText(/terkirim sendiri saat tersambung/)).toBeNull();
});

test('a sale that waits for a shift doesn’t claim to wait for a connection', async () => {
  const lastError = 'api /v1/sales: 409 [no_open_shift_to_settle]';
  // The queued entry has the same id as `sentAs` below. That link lets the sheet find the last
  // error and explain the wait by the missing shift.
  editLists(() => ({ queue: [aCoffeeSale({ clientEventId: 'sale-2', lastError })] }));
  open(20_000, async () => ({
    kind: 'queued',
    orderId: 'sale-local-2',
    localReceiptNumber: 'OFFLINE-0013',
    sentAs: 'sale-2',
    late: Promise.resolve(null),
  }));
  tap('Uang pas', 'Terima pembayaran');
  await screen.findByText(/tercatat begitu shift berikutnya dibuka/);
});

test('a debt needs a name, takes no money and prints no “paid”', async () => {
  const onPickCustomer = vi.fn();
  const pay = vi.fn(async () => answered);
  // A function, so that the same sheet can be drawn again with a name. The chosen way to pay
  // survives the redraw: the test goes on to "Catat utang" without picking it again.
  const sheet = (customerName?: string) => (
    <PaymentSheet
      due={28_500}
      title="Di sini"
      account={{ customerName, onPickCustomer, notes: '', onNotes: () => {} }}
      onDeposit={() => {}}
      onPay={pay}
      onClose={() => {}}
      onDone={() => {}}
    />
  );
  const { rerender } = renderInTill(sheet());
  button('Bayar sebagian');
  fireEvent.click(screen.getByRole('radio', { name: 'Utang' }));
  // The rest would stay on the bill, and not on their name.
  expect(screen.queryByRole('button', { name: 'Bayar sebagian' })).toBeNull();
  expect(isOff('Catat utang')).toBe(true);
  tap('Pilih member');
  expect(onPickCustomer).toHaveBeenCalledOnce();

  rerender(sheet('Budi'));
  tap('Catat utang');
  expect(await screen.findByText('Utang dicatat')).toBeTruthy();
  expect(pay).toHaveBeenCalledExactlyOnceWith([{ method: 'tab', amount: 28_500 }], {});
  expect(kickDrawer).not.toHaveBeenCalled();
});

test('a payment that nobody knows the end of can only be repeated as it was', async () => {
  const pay = vi.fn(async () => answered);
  // Both tenders of the earlier attempt must come back unchanged, with their change of 43,500.
  // Picking the card beforehand has no effect on them.
  const before = [
    { method: 'edc_card', amount: 50_000 },
    { method: 'cash', amount: 56_500, tendered_amount: 100_000, change_amount: 43_500 },
  ];
  renderInTill(
    <PaymentSheet
      due={106_500}
      title=""
      uncertain={before}
      onPay={pay}
      onClose={() => {}}
      onDone={() => {}}
    />,
  );
  fireEvent.click(screen.getByRole('radio', { name: 'Kartu' }));
  tap('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(pay).toHaveBeenCalledExactlyOnceWith(before, {});
});

test('money that is no sale: only the allowed methods, in one way, and nothing to print', async () => {
  // This result has an id but no order, so the drawer is opened for `debt-1`, and both the
  // automatic receipt and the button for another copy are left out.
  const pay = vi.fn(async () => ({ kind: 'noSale', id: 'debt-1' }) as const);
  renderInTill(
    <PaymentSheet
      due={20_000}
      title="Utang Budi"
      methods={['cash', 'edc_card']}
      parts={false}
      onPay={pay}
      onClose={() => {}}
      onDone={() => {}}
    />,
  );
  expect(screen.getAllByRole('radio').map((radio) => radio.getAttribute('aria-label'))).toEqual([
    'Tunai',
    'Kartu',
  ]);
  tap('50.000', 'Terima pembayaran');
  expect(await screen.findByText('Lunas')).toBeTruthy();
  expect(kickDrawer).toHaveBeenCalledExactlyOnceWith('debt-1');
  expect(printReceipt).not.toHaveBeenCalled();
  expect(screen.queryByRole('button', { name: 'Cetak struk' })).toBeNull();
});
