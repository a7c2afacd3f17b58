/*
 * Runs a whole test server against a pretend Midtrans and follows a QRIS code from its making to
 * its end: paid, cancelled, expired, unanswered or belonging to no key. The pretend Midtrans, the
 * server, one business and its till are started once and shared by the tests, so helpers make a
 * fresh bill or member for each case and look only at their own rows. Tests steer the two ends
 * separately: what Midtrans holds by `midtrans.become` and `midtrans.mood`, what the server does
 * by a till's request, a notice or a run of the timer. Work that goes on behind an answer is
 * awaited by polling with `vi.waitFor`.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { customers } from '../customers/rows.ts';
import { tellConnections } from '../tellConnections.ts';
import { aClose, aLine, anOrder, openTill } from '../testing/bills.ts';
import { startMidtrans } from '../testing/midtrans.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { Gateways } from './gateways.ts';
import { MidtransGateway } from './midtransGateway.ts';
import { paymentMethods } from './paymentMethods.ts';
import { qrisCharges } from './qrisCharges.ts';

type Midtrans = Awaited<ReturnType<typeof startMidtrans>>;

/**
 * Filled in `beforeAll`, so nothing may read these while the file is loading; helpers read them
 * when they are called.
 */
let midtrans: Midtrans;
let server: TestServer;
let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeAll(async () => {
  // Midtrans comes first, since its key and address are settings with which the server starts. The
  // business made next is the server's first, and that is why the bare key takes money for it.
  midtrans = await startMidtrans();
  server = await startTestServer({
    connections: { midtransKey: midtrans.key },
    midtransAt: midtrans.url,
  });
  ({ shop, till } = await aShop());
});
afterAll(async () => {
  await server.close();
  midtrans.close();
});
beforeEach(() => {
  // Only `Date` is faked. Timeouts and `performance.now` keep real time, so a test can jump 15
  // minutes ahead and still measure how long a cashier truly waits.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Keeps expected faults out of the output, and records them for the test that reads what was
  // logged.
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  // The mood belongs to the shared Midtrans: a test that fails halfway would otherwise leave it
  // broken for the next.
  midtrans.mood = 'ok';
});

async function aShop(on = server, isReal = true) {
  const shop = await on.business({ isReal });
  // Written straight into the store, because the route refuses to switch on `qris_dynamic` where
  // no key takes the money. So a business without a key can be tested with the method already on.
  shop.db.insert(paymentMethods, {
    id: shop.outlet.id,
    methods: ['qris_dynamic', 'qris_static'].map((method) => ({
      method,
      enabled: true,
      display_order: 1,
    })) as never,
  });
  return { shop, till: await openTill(shop) };
}

/**
 * One line of 1 × 45,000, so the bill's total equals the amount that the codes and payments below
 * ask for.
 */
const lines = [aLine({ quantity: 1, unit_price_minor: 45_000 })];
const path = '/v1/payments/midtrans/qris';
const TILL_GIVES_UP_MS = 10_000;
/**
 * Moves the clock on from where it stands, so calls add up: three times `later(4)` is 12 seconds.
 */
const later = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000);

/**
 * The default is evaluated at each call, after `beforeAll` has filled both variables. Nothing is
 * sent for a code or a payment until the returned functions are called, so one bill can try
 * several in turn.
 */
async function aBill(at = { shop, till }) {
  const { order_id } = (await at.till.post('/v1/orders', anOrder(at.shop.outlet.id, { lines }))).body;
  const newCode = () => at.till.post(`${path}/charge`, { order_id, amount: 45_000 });
  const pay = (method: string) =>
    at.till.post(
      `/v1/orders/${order_id}/close-and-pay`,
      aClose(lines, { payment: { method, amount: 45_000 } }),
    );
  return { order_id, newCode, pay };
}
/**
 * A code has two ids: the server's routes and rows go by `payment_id`, while Midtrans knows it by
 * `charge_id`. Mixing them up finds nothing.
 */
async function aCode() {
  const bill = await aBill();
  const { body: charge } = await bill.newCode();
  const status = async () => (await till.get(`${path}/${charge.payment_id}/status`)).body;
  const cancel = () => till.post(`${path}/${charge.payment_id}/cancel`);
  return { ...bill, charge, status, cancel };
}
const notify = (notice: object) => server.nobody.post('/v1/payments/midtrans/notice', notice);
/**
 * Narrowed to one order, since the outlet is shared and other tests leave money to return there as
 * well.
 */
const toReturn = async (order: string) => {
  const { rows } = (await till.get(`/v1/payments/qris-to-return?outlet_id=${shop.outlet.id}`)).body;
  return rows.filter(({ order_id }: { order_id: string }) => order_id === order);
};

test('a notice only makes the server look: changed, repeated and unknown ones do no harm', async () => {
  const { order_id, charge, pay } = await aCode();
  expect(charge).toMatchObject({ qr_string: midtrans.codes.at(-1)!.qr_string });
  // `is_trial` is only set for a key that begins with `SB-`; its absence shows that this counts as
  // real money.
  expect(charge.is_trial).toBeUndefined();
  // A notice that claims payment while Midtrans itself still has the code pending. It is answered
  // with 204 like a true one, but the bill can't be closed on its word.
  const paid = { ...midtrans.codes.at(-1), transaction_status: 'settlement', status_code: '200' };
  expect((await notify(paid)).status).toBe(204);
  expect((await pay('qris_dynamic')).body.error).toBe('qris_not_settled');

  // Now Midtrans has the payment too. The clock hasn't moved, so the server must ask afresh and
  // not reuse a look from the last ten seconds. Three notices still count 45,000 once, not
  // 135,000.
  const notice = midtrans.become('settlement');
  for (const each of [notice, notice, paid]) expect((await notify(each)).status).toBe(204);
  expect((await till.get(`/v1/orders/${order_id}`)).body.qris_arrived_minor).toBe(45_000);
  // A part of it that goes back by the provider's app leaves the payment where it is.
  expect((await pay('qris_dynamic')).status).toBe(200);
  await notify(midtrans.become('partial_refund'));
  expect(shop.db.get(qrisCharges, charge.payment_id).status).toBe('settled');

  // An order that no business has gets the same 204, so the answer doesn't tell whether a code
  // exists.
  expect((await notify({ order_id: randomUUID(), transaction_status: 'settlement' })).status).toBe(204);
  const more = await Promise.all(Array.from({ length: 20 }, () => notify(notice)));
  expect(more.filter(({ status }) => status === 429)).toHaveLength(5);
});

// Two conditions must both hold: https, and a host that everybody can open. The two private
// addresses fail the second, the last row fails the first. A name that begins with a digit isn't
// taken for an address, and a port does no harm.
test.each([
  ['https://kopi.example.id', true],
  ['https://3kopi.example.id:8443', true],
  ['https://192.168.1.10', false],
  ['https://[fd00::10]', false],
  ['http://kopi.example.id', false],
])('Midtrans sends notices to %s: %s', async (url, isTold) => {
  const noticesAt = () => `${url}/notice`;
  const around = { store: server.store, noticesAt, reportFault: console.error, address: midtrans.url };
  await new MidtransGateway(midtrans.key, around).create({ amount: 1 });
  expect(midtrans.codes.at(-1)!.notices).toBe(isTold ? `${url}/notice` : undefined);
});

test('a till that asks all the time makes the server ask every ten seconds', async () => {
  const { status } = await aCode();
  // Emptied in place, as it is the list that the pretend Midtrans writes to; the request that made
  // the code is gone from it.
  midtrans.asked.length = 0;
  // The till asks at 0, 4 and 8 seconds. The first goes to Midtrans, the other two get its kept
  // answer, being less than 10 seconds old. The loop ends at 12 seconds, so the next question goes
  // out again and hears of the payment.
  for (let times = 0; times < 3; times++) {
    expect(await status()).toEqual({ aggregator_status: 'pending' });
    later(4);
  }
  expect(midtrans.asked).toEqual(['GET /v2/ID/status']);
  midtrans.become('settlement');
  expect(await status()).toEqual({ aggregator_status: 'settled' });
});

test('a guest who was faster than the cancel has paid', async () => {
  const { status, cancel, pay } = await aCode();
  // Leaves a kept "pending" behind. The cancel asks Midtrans directly and not through that kept
  // look, or it would miss a payment made within the same ten seconds.
  await status();
  midtrans.become('settlement');
  expect((await cancel()).body.error).toBe('payment_already_settled');
  expect((await pay('qris_dynamic')).status).toBe(200);
});

test.each(['silent', 'lost', '500'] as const)(
  'while Midtrans is %s, guests pay in cash, and what they had paid by code is theirs nine days later',
  async (mood) => {
    const { order_id, charge, status, cancel, pay } = await aCode();
    midtrans.mood = mood;
    // Covers both waits together: the status and the cancel may each take 3 seconds when Midtrans
    // is silent, about 6 of the till's 10.
    const start = performance.now();
    expect((await status()).error).toBe('gateway_unreachable');
    // Cash is refused while the code may still be paid. The cancel below fails as well, but the
    // attempt is enough to let the guest pay in cash; what became of the code is found out
    // afterwards.
    expect((await pay('cash')).body.error).toBe('qris_charge_pending');
    expect((await cancel()).body.error).toBe('gateway_unreachable');
    expect(performance.now() - start).toBeLessThan(TILL_GIVES_UP_MS);
    expect((await pay('cash')).status).toBe(200);

    // Only the silent case was paid by code as well. In the other two the code is still unpaid
    // when Midtrans comes back, so it has to be ended there.
    const isPaid = mood === 'silent';
    midtrans.mood = 'ok';
    if (isPaid) midtrans.become('settlement', charge.charge_id);
    server.timer.run(new Date(Date.now() + 9 * 86_400_000).toISOString());
    // The job asks Midtrans in the background, so one run may only start the question. It is run
    // again until the row is no longer open, which means that its end is known.
    await vi.waitFor(() => {
      server.timer.run();
      expect(shop.db.get(qrisCharges, charge.payment_id).is_open).toBeUndefined();
    });
    expect(midtrans.codes.find((code) => code.order_id === charge.charge_id)?.transaction_status).toBe(
      isPaid ? 'settlement' : 'cancel',
    );
    // The bill was closed with cash, so 45,000 that also came by code is listed as owed to the
    // guest. A code that was cancelled unpaid leaves nothing to return.
    expect(await toReturn(order_id)).toMatchObject(isPaid ? [{ amount: 45_000 }] : []);
  },
);

test('a code whose time is over makes room for another, and can’t be paid beside it', async () => {
  const { order_id, charge, newCode } = await aCode();
  expect((await newCode()).body.error).toBe('aggregator_charge_exists');
  // A code lives 15 minutes; 901 seconds is one past its end. Before that, a second code for the
  // same bill is refused.
  later(15 * 60 + 1);
  expect((await newCode()).status).toBe(200);
  // The old code is ended at Midtrans too, beside the request for the new one. The shop's clock
  // alone wouldn't stop a guest from paying it.
  await vi.waitFor(() => {
    const [old, next] = midtrans.codes.slice(-2);
    expect([old!.order_id, old!.transaction_status]).toEqual([charge.charge_id, 'cancel']);
    expect(next!.transaction_status).toBe('pending');
  });
  expect(shop.db.list(qrisCharges, { order_id, status: 'pending' })).toHaveLength(1);
});

// 503 stands for trouble that may pass, 422 for a refusal that asking again won't change. 429
// belongs to the first group although it begins with a 4. The last column is the word that reaches
// the log: an error's cause or name when no answer came, otherwise the code that Midtrans gave.
test.each([
  ['silent', 503, 'gateway_unreachable', 'TimeoutError'],
  ['lost', 503, 'gateway_unreachable', 'UND_ERR_SOCKET'],
  ['429', 503, 'gateway_unreachable', '429'],
  ['500', 503, 'gateway_unreachable', '500'],
  ['401', 422, 'midtrans_disabled', "401, it doesn't know the key"],
  ['402', 422, 'midtrans_disabled', "402, QRIS isn't activated for this account"],
  ['400', 422, 'qris_refused', '400'],
] as const)(
  'no code, since Midtrans is or answers %s: the cashier hears it soon, and the log says why',
  async (mood, status, error, why) => {
    const { newCode, pay } = await aBill();
    midtrans.mood = mood;
    const start = performance.now();
    expect(await newCode()).toMatchObject({ status, body: { error } });
    expect(performance.now() - start).toBeLessThan(TILL_GIVES_UP_MS);
    const logged = vi.mocked(console.error).mock.calls;
    expect(logged.flat()).toContain(why);
    // Errors can carry the request with its authorization header, so the whole log is searched for
    // the key.
    expect(JSON.stringify(logged)).not.toContain(midtrans.key);
    expect((await pay('cash')).status).toBe(200);
  },
);

async function aMember() {
  const about = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' } as const;
  const { id } = shop.db.insert(customers, about);
  const path = `/v1/customers/${id}/stored-value`;
  const code = (await till.post(`${path}/qris`, { outlet_id: shop.outlet.id, amount: 200_000 })).body;
  const balance = async () => (await till.get(path)).body.balance_minor;
  // Each tick has a new `client_event_id`, so a second one isn't recognised as the same event sent
  // again. Only `code_id` ties both to one payment.
  const tick = () =>
    till.outbox.post(`${path}/topup`, {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      payment: { method: 'qris_static', amount: 200_000, code_id: code.payment_id },
    });
  return { code, balance, tick };
}

test.each(['before', 'after'])(
  'money that was ticked for a balance counts once, where Midtrans tells of it %s',
  async (when) => {
    const { code, balance, tick } = await aMember();
    if (when === 'before') await notify(midtrans.become('settlement', code.charge_id));
    const { order_id } = (await tick()).body;
    if (when === 'after') {
      // Ticking has the unpaid code ended at Midtrans. Waiting for that puts the payment after the
      // cancel, the hardest order for counting it once.
      await vi.waitFor(() => expect(midtrans.codes.at(-1)!.transaction_status).toBe('cancel'));
      // They had paid in that very moment.
      await notify(midtrans.become('settlement', code.charge_id));
    }
    // 200,000 and not 400,000, and nothing to return: the tick and the notice are about the same
    // money.
    expect(await balance()).toBe(200_000);
    expect(await toReturn(order_id)).toEqual([]);
    expect((await tick()).body.order_id).toBe(order_id);
    expect(await balance()).toBe(200_000);
  },
);

test('a balance that was paid while nobody waits is there by itself', async () => {
  const { code } = await aMember();
  midtrans.become('settlement', code.charge_id);
  // Too early: a pending code is left alone until its 15 minutes are over. Only the runs after the
  // jump ask about it, and the row gets an order once the money is booked.
  server.timer.run();
  later(15 * 60 + 1);
  await vi.waitFor(() => {
    server.timer.run();
    expect(shop.db.get(qrisCharges, code.payment_id).order_id).toBeTruthy();
  });
});

test.each(['a key', 'none'])(
  'a trial code of an earlier version pays no real bill, where the business has %s by now',
  async (has) => {
    // Only the first business has the key, so a new one is a business without.
    const at = has === 'none' ? await aShop() : { shop, till };
    const { order_id, pay } = await aBill(at);
    // Made by the trial gateway and put into the store by hand, as no route gives a real business
    // such a code. The POST then pays it on the trial page, so the trial gateway would call it
    // settled if it were asked.
    const made = await server.gateway.create({ amount: 45_000, payee: 'Kedai Uji' });
    const code = { ...made, order_id, amount: 45_000, status: 'pending', booked: 0 } as const;
    const { id } = at.shop.db.insert(qrisCharges, code);
    await fetch(made.qr_string, { method: 'POST' });
    expect((await at.till.get(`${path}/${id}/status`)).body.aggregator_status).not.toBe('settled');
    expect((await pay('qris_dynamic')).body.error).toBe('qris_not_settled');
    // Without a key nobody can say that it is unpaid: it might be a code of one that was taken away.
    const { error } = (await at.till.post(`${path}/${id}/cancel`)).body ?? {};
    expect(error).toBe(has === 'none' ? 'gateway_unreachable' : undefined);
    expect((await pay('cash')).status).toBe(200);
  },
);

test('whose money it is: that of the first business, or of the one that the setting names', async () => {
  const available = async ({ owner }: TestBusiness) => {
    const { catalog } = (await owner.get('/v1/payment-methods/catalog')).body;
    return catalog.find(({ method }: { method: string }) => method === 'qris_dynamic').is_provider_available;
  };
  // Made after the shared shop, so neither is the first business. The sample one isn't real and
  // gets trial codes instead of the key.
  const [other, sample] = [await aShop(), await aShop(server, false)];
  expect(await Promise.all([shop, other.shop, sample.shop].map(available))).toEqual([true, false, true]);
  expect((await (await aBill(other)).newCode()).body.error).toBe('midtrans_disabled');
  // It was on before, and stays; but nobody switches it on.
  const methods = [{ method: 'qris_dynamic', enabled: true, display_order: 1 }];
  const methodsPath = `/v1/outlets/${other.shop.outlet.id}/payment-methods`;
  expect((await other.shop.owner.patch(methodsPath, { methods })).status).toBe(200);
  // Emptied behind the route's back, so that the same patch which passed a moment ago now counts
  // as switching the method on.
  other.shop.db.update(paymentMethods, other.shop.outlet.id, { methods: [] });
  expect((await other.shop.owner.patch(methodsPath, { methods })).body.error).toBe('midtrans_disabled');
  expect((await (await aBill(sample)).newCode()).body).toMatchObject({ is_trial: true });
});

test('the start tells whose money a setting takes, and what is wrong with it', async () => {
  // A server of its own, since the lines are compared as a whole and the shared one has more
  // businesses by now.
  const own = await startTestServer();
  onTestFinished(() => own.close());
  const first = await own.business({ isReal: true });
  // The clock is faked, so without this step both could be created at the same moment, and which
  // is first would be open.
  later(1);
  const second = await own.business({ isReal: true });
  // Reads each setting with new `Gateways` on the same store, which spares a restart. The ids
  // become fixed words, so that complete lines can be compared.
  const told = async (setting: string) => {
    const gateways = new Gateways(setting, {
      store: own.store,
      trial: own.gateway,
      noticesAt: () => own.url,
      reportFault: console.error,
      address: midtrans.url,
    });
    const lines = await tellConnections(own.store, [gateways]);
    return lines.map((line) => line.replace(first.tenantId, 'FIRST').replace(second.tenantId, 'SECOND'));
  };
  const list = 'A setting for one of your businesses begins with its id, as in ID=VALUE:';
  const [one, other] = ['  FIRST  Kedai Uji', '  SECOND  Kedai Uji'];
  const real = 'QRIS by Midtrans, with real money';
  expect(await told('')).toEqual([list, one, other]);
  expect(await told(midtrans.key)).toEqual([list, `${one}, ${real}`, other]);
  // A key with an id before it goes to that business, even though it isn't the first.
  expect(await told(`${second.tenantId}=${midtrans.key}`)).toEqual([list, one, `${other}, ${real}`]);
  const unknown = `${one}, no QRIS now: Midtrans doesn't know the key`;
  expect(await told('Mid-server-lain')).toEqual([list, unknown, other]);
  const unreadable = 'No QRIS by Midtrans: its setting is neither a key nor ID=KEY.';
  // A name isn't an id. Such a setting is given to nobody, not to the first business by default,
  // and is told in a line of its own at the end.
  expect(await told(`Melati=${midtrans.key}`)).toEqual([list, one, other, unreadable]);
  // No answer is not the same as a wrong key: the business keeps its QRIS, and the line only adds
  // that Midtrans is out of reach.
  midtrans.mood = 'lost';
  expect(await told(midtrans.key)).toEqual([list, `${one}, ${real} (it doesn't answer now)`, other]);
});
