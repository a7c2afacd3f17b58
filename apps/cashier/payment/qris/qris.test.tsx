/*
 * Plays the life of a QRIS code in the payment sheet: made, paid, left for another way to pay,
 * shown again on a reopened bill, or ended unpaid. The payment API is replaced by one shared
 * `gateway` object, which tests change to play the guest, the gateway or a lost connection;
 * saving, recovering and ending codes run for real. `open` mounts a sheet and returns its `onPay`
 * spy, whose tenders show what the till took as paid.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import type { AggregatorStatus, LiveQrisCharge } from '@meradin/wire/payment/qris';
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '../../api/http/apiError';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { renderInTill } from '../../testing/renderInTill';
import { PaymentSheet } from '../PaymentSheet';
import { decideCode } from './qris.fixture';
import { clearAllQrisCharges } from './savedCharge';

/** The gateway with its one code for the bill, as the server tells of it. */
const gateway = vi.hoisted(() => ({
  live: null as LiveQrisCharge | null,
  made: 0,
  ended: 0,
  isOutOfReach: false,
  /** The server answers, but the gateway doesn't answer the server. */
  isSilent: false,
  answers: Promise.resolve(),
  expiresAt: '2999-01-01T00:00:00Z',
}));
vi.mock('../../api/payment/qris', () => {
  // The id of the live code goes along in the body, since recoverLiveQrisCharge reads it from the
  // refusal to find the code that the bill has already.
  const refused = (status: number, error: string) =>
    new ApiError(`api path: ${status}`, status, { error, payment_id: gateway.live?.payment_id });
  return {
    async chargeMidtransQRIS(_order: string, amount: number) {
      if (gateway.isSilent) throw refused(503, 'gateway_unreachable');
      if (gateway.live) throw refused(409, 'aggregator_charge_exists');
      // Counted before the wait, so a test can see that a request is under way while `live` is
      // still null.
      const id = `code-${++gateway.made}`;
      await gateway.answers;
      gateway.live = { payment_id: id, charge_id: id, qr_string: id, amount, status: 'pending' };
      return { payment_id: id, charge_id: id, qr_string: id, expires_at: gateway.expiresAt };
    },
    fetchQRISStatus: async () => ({ aggregator_status: gateway.live!.status }),
    async cancelMidtransQRIS() {
      if (gateway.isOutOfReach) throw new TypeError('Network request failed');
      if (gateway.live!.status === 'settled') throw refused(409, 'payment_already_settled');
      // The code ends even when the refusal of a silent gateway follows: the till then hears
      // `gateway_unreachable` and saves the code as unheard.
      gateway.live = null;
      gateway.ended++;
      if (gateway.isSilent) throw refused(503, 'gateway_unreachable');
    },
    fetchOrderLiveCharge: async () => gateway.live ?? Promise.reject(refused(404, 'no_live_charge')),
  };
});
vi.mock('../usePaymentMethods', () => ({
  usePaymentMethods: (byCode: boolean) => ({
    groups: [
      { key: 'cash', label: 'Tunai', methods: ['cash'] },
      { key: 'qris', label: 'QRIS', methods: byCode ? ['qris_dynamic', 'qris'] : ['qris'] },
      { key: 'ewallet', label: 'Dompet digital', methods: ['gopay'] },
      { key: 'transfer', label: 'Transfer', methods: ['manual_transfer'] },
    ],
    labelOf: (method: string) => method,
  }),
}));

// `made`, `ended` and `expiresAt` carry over from test to test, so what is expected of the
// counters is relative to their current values.
beforeEach(() => {
  gateway.live = null;
  gateway.isOutOfReach = false;
  gateway.isSilent = false;
  gateway.answers = Promise.resolve();
  clearAllQrisCharges();
});

function open(due: number) {
  // Unmounts the sheet before it but leaves the gateway and the saved charge, so a second `open`
  // within a test is the same bill opened again.
  cleanup();
  const pay = vi.fn(async (_tenders: readonly Tender[]) => ({
    kind: 'answered' as const,
    orderId: 'bill-1',
    orderNumber: '0147',
  }));
  renderInTill(
    <PaymentSheet
      due={due}
      title="Meja 5"
      billId="bill-1"
      onPay={pay}
      onClose={() => {}}
      onDone={() => {}}
    />,
  );
  return pay;
}
const tap = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const chooseQris = async () => fireEvent.click(await screen.findByRole('radio', { name: /^QRIS/ }));
const code = () => screen.findByRole('img', { name: 'Kode QRIS untuk pembayaran ini' });
/**
 * Changes the status at the gateway without telling the till, which has to find out by a check, by
 * trying to end the code, or on opening the bill.
 */
const paid = (status: AggregatorStatus = 'settled') => {
  gateway.live = { ...gateway.live!, status };
};

test('the bill closes by itself once the guest has paid the code', async () => {
  const pay = open(45_000);
  await chooseQris();
  await code();
  await decideCode(paid);
  await waitFor(() =>
    expect(pay).toHaveBeenCalledExactlyOnceWith([{ method: 'qris_dynamic', amount: 45_000 }], {}),
  );
});

/** A bill with an offer for QRIS. */
function WithOffer() {
  const [ways, setWays] = useState<readonly string[]>([]);
  // 7,900 less once QRIS is chosen. The sum falls through `onMethods`, as a result of the choice,
  // so a code asked for too early would be for 52,300.
  const due = ways.includes('qris_dynamic') ? 44_400 : 52_300;
  const none = () => {};
  return (
    <PaymentSheet
      due={due}
      title="Meja 5"
      billId="bill-1"
      onMethods={setWays}
      onPay={vi.fn()}
      onClose={none}
      onDone={none}
    />
  );
}

test('the code is for what an offer for QRIS leaves to pay', async () => {
  renderInTill(<WithOffer />);
  await chooseQris();
  await code();
  expect([gateway.live?.amount, screen.getByRole('dialog').textContent]).toEqual([
    44_400,
    expect.stringContaining('44.400'),
  ]);
});

test('cash is taken only when nobody can pay the code any more', async () => {
  const pay = open(45_000);
  await chooseQris();
  await code();
  fireEvent.click(screen.getByRole('radio', { name: /^Tunai/ }));
  await tap('Uang pas');
  expect(gateway.live).toBeNull();
  expect(pay).not.toHaveBeenCalled();

  await chooseQris();
  await code();
  // No check is clicked here: switching to cash tries to end the code, the refusal
  // `payment_already_settled` gives the outcome 'settled', and the bill closes with the QRIS money
  // instead.
  paid();
  fireEvent.click(screen.getByRole('radio', { name: /^Tunai/ }));
  await waitFor(() =>
    expect(pay).toHaveBeenCalledExactlyOnceWith([{ method: 'qris_dynamic', amount: 45_000 }], {}),
  );
});

test('parts are taken only when nobody can pay the code any more', async () => {
  const pay = open(45_000);
  const takeParts = () => fireEvent.click(screen.getByRole('radio', { name: 'Beberapa cara' }));
  await chooseQris();
  await code();
  takeParts();
  await screen.findByRole('radio', { name: 'Beberapa cara', checked: true });
  expect(gateway.live).toBeNull();

  fireEvent.click(screen.getByRole('radio', { name: 'Bayar penuh' }));
  await code();
  paid();
  takeParts();
  await waitFor(() =>
    expect(pay).toHaveBeenCalledExactlyOnceWith([{ method: 'qris_dynamic', amount: 45_000 }], {}),
  );
});

test('a code that is only made once the guest pays cash is ended, as nobody has seen it', async () => {
  open(45_000);
  const { made, ended } = gateway;
  let answer = () => {};
  gateway.answers = new Promise((resolve) => {
    answer = resolve;
  });
  await chooseQris();
  // The request must be under way before the switch: leaving earlier would clear the timer in
  // useQrisCharge, and no code would be made.
  await waitFor(() => expect(gateway.made).toBe(made + 1));
  fireEvent.click(screen.getByRole('radio', { name: /^Tunai/ }));
  await screen.findByRole('button', { name: 'Uang pas' });
  // The charge resolves after the switch, when `isWanted` is false, so newCode cancels what it
  // got: `ended` goes up by one and `live` is null again.
  answer();
  await waitFor(() => expect([gateway.ended, gateway.live]).toEqual([ended + 1, null]));
});

test.each([
  ['qris', { method: 'qris', amount: 45_000, code_id: expect.stringMatching(/^code-/) }],
  ['Dompet digital', { method: 'gopay', amount: 45_000, code_id: expect.stringMatching(/^code-/) }],
  ['Transfer', { method: 'manual_transfer', amount: 45_000 }],
  ['Tunai', { method: 'cash', amount: 45_000, tendered_amount: 45_000, change_amount: 0 }],
])('a code that the till can’t hear of any more, and then %s', async (way, tender) => {
  const pay = open(45_000);
  await chooseQris();
  await code();
  gateway.isOutOfReach = true;
  // A network error alone gives 'kept', which blocks other payments. cancelLiveQris lets go of the
  // code when confirmOffline agrees, so failed requests are recorded first.
  for (let failed = 0; failed < 3; failed++) recordFetchOutcome(false);
  fireEvent.click(screen.getByLabelText(way));
  if (way === 'Tunai') await tap('Uang pas');
  else fireEvent.click(await screen.findByRole('checkbox'));
  await tap(/^Terima pembayaran/);
  await waitFor(() => expect(pay).toHaveBeenCalledExactlyOnceWith([tender], {}));
});

test('a silent gateway holds up nobody, and money seen after the payment was opened again names its code', async () => {
  open(45_000);
  await chooseQris();
  await code();
  gateway.isSilent = true;
  fireEvent.click(screen.getByRole('radio', { name: /^Tunai/ }));
  await screen.findByRole('button', { name: 'Uang pas' });

  // The saved code is unheard and nothing is live, so no code is shown; a new charge is refused
  // before `made` goes up. `gateway.made` is thus still the number of the first code, which the
  // `qris` payment names as `code_id`.
  const pay = open(45_000);
  await chooseQris();
  await screen.findByText(/^Layanan QRIS tidak menjawab/);
  fireEvent.click(screen.getByLabelText('qris'));
  fireEvent.click(await screen.findByRole('checkbox'));
  await tap(/^Terima pembayaran/);
  await waitFor(() =>
    expect(pay).toHaveBeenCalledExactlyOnceWith(
      [{ method: 'qris', amount: 45_000, code_id: `code-${gateway.made}` }],
      {},
    ),
  );
});

test('a bill that is opened again shows its code again, and asks for what it has grown by', async () => {
  open(45_000);
  await chooseQris();
  await code();
  const { made } = gateway;
  open(45_000);
  await code();
  expect(gateway.made).toBe(made);

  paid();
  // The settled 45,000 comes from the server's live charge, not from the new sum due: 60,000 −
  // 45,000 leaves 15,000 for cash.
  const pay = open(60_000);
  await screen.findByText(/45\.000 sudah masuk/);
  await tap('Uang pas');
  await tap(/^Terima pembayaran/);
  await waitFor(() => expect(pay).toHaveBeenCalledOnce());
  expect(pay.mock.calls[0]![0]).toMatchObject([
    { method: 'qris_dynamic', amount: 45_000 },
    { method: 'cash', amount: 15_000 },
  ]);
});

test('a code whose money is booked by now doesn’t pay once more', async () => {
  open(10_000);
  await chooseQris();
  await code();
  const { made } = gateway;
  // Saved by the till but gone at the server: recoverLiveQrisCharge gets `no_live_charge`, clears
  // the saved charge and returns null, so a new code is made.
  gateway.live = null;
  const pay = open(10_000);
  await waitFor(() => expect(gateway.made).toBe(made + 1));
  await code();
  expect(pay).not.toHaveBeenCalled();
});

test('a code that was paid while the till was off closes its bill at once', async () => {
  open(45_000);
  await chooseQris();
  await code();
  paid();
  const pay = open(45_000);
  await waitFor(() =>
    expect(pay).toHaveBeenCalledExactlyOnceWith([{ method: 'qris_dynamic', amount: 45_000 }], {}),
  );
});

test.each([
  ['2999-01-01T00:00:00Z', 'Pembayaran QRIS ditolak.'],
  ['2020-01-01T00:00:00Z', 'Kode QRIS sudah kedaluwarsa. Buat kode baru.'],
])('a code that ends unpaid makes room for a new one; it was good until %s', async (expiresAt, why) => {
  gateway.expiresAt = expiresAt;
  open(45_000);
  await chooseQris();
  await code();
  // The gateway says `failed` in both cases; useQrisCharge tells them apart by `expires_at`, which
  // has passed for 2020 but not for 2999.
  await decideCode(() => paid('failed'));
  await screen.findByText(why);
  // Otherwise the next charge would be refused with `aggregator_charge_exists`, and the failed
  // code taken over again.
  gateway.live = null;
  await tap('Buat kode baru');
  await code();
});
