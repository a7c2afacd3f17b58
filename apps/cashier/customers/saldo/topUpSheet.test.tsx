/*
 * Runs the top-up sheet against a till server whose payment gateway the tests steer, to show that
 * money paid by a code reaches the balance once. topUpByCode sets up a shop, a member and a code
 * for 200.000, and returns what is needed to open the sheet anew and to read the balance and the
 * charge. The payment tests go through it; the last test renders the sheet with a made-up balance
 * and looks at the pad alone. The server is shared, so the gateway's mood is put back before each
 * test.
 */
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { balanceOf, storedValueSettings } from '../../../server/src/customers/storedValueRows';
import { paymentMethods } from '../../../server/src/payment/paymentMethods';
import { qrisCharges } from '../../../server/src/payment/qrisCharges';
import { openTill } from '../../../server/src/testing/bills';
import { getSaldo } from '../../api/customers/storedValue';
import { refreshPaymentMethodsCache } from '../../api/payment/paymentMethods';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { TopUpSheet } from './TopUpSheet';

const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  server.gateway.mood = { delaySeconds: 0, isDown: false };
});

const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);

/** Budi, who pays 200.000 onto his balance by a code. */
async function topUpByCode() {
  const { shop, person } = await openShop(server);
  const { db, tenantId, outlet } = shop;
  await openTill(shop, 'manager');
  await signInWith(person, '1234');
  const methods = ['cash', 'qris_dynamic', 'qris'].map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  db.insert(paymentMethods, { id: outlet.id, methods });
  await refreshPaymentMethodsCache(outlet.id);
  // Without a bonus the balance must equal what was paid, and a limit of 1.000.000 leaves room for
  // a second 200.000 to show if it were booked.
  db.insert(storedValueSettings, {
    id: tenantId,
    enabled: true,
    min_topup_minor: 10_000,
    max_balance_minor: 1_000_000,
    bonus_enabled: false,
    tiers: [],
  });
  const { id } = db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  const { body } = await shop.owner.get(`/v1/customers/${id}`);
  // Unmounting is what leaves the payment: the cleanup of useLeftCode then files the sheet's own
  // code under the member, where the new sheet finds it. The balance is read again for each sheet.
  const ask = async () => {
    cleanup();
    renderInTill(
      <TopUpSheet
        member={body.customer ?? body}
        saldo={await getSaldo(id)}
        outletId={outlet.id}
        onChanged={() => {}}
        onClose={() => {}}
      />,
    );
    await press(/^(Rp )?200\.000$/);
    await press(/^Lanjut bayar/);
    await press(/^QRIS/, 'radio');
  };
  await ask();
  await screen.findByRole('img', { name: /^Kode QRIS/ });
  return {
    ask,
    balance: () => balanceOf(db, id).face,
    statusOf: (charge_id: string) => db.first(qrisCharges, { charge_id })!.status,
  };
}

test.each([
  ['is still asked for', 0],
  ['was closed and asked for again', 1],
  ['was closed twice', 2],
])(
  'a member who paid by a code that nobody could hear of, while the money %s, has it once',
  async (_when, closings) => {
    const { ask, balance, statusOf } = await topUpByCode();
    const { id } = server.gateway.list()[0]!;
    // The gateway goes down before the charge is settled, so the guest has paid while the till
    // can't hear of it. The other way round, the news could arrive at once.
    server.gateway.mood = { delaySeconds: 0, isDown: true };
    server.gateway.decide(id, 'settled');
    for (let closed = 0; closed < closings; closed++) {
      await press(/^Stiker QRIS/);
      await screen.findByRole('checkbox', { name: 'Uang sudah masuk' });
      await ask();
    }
    await press(/^Stiker QRIS/);
    await press('Uang sudah masuk', 'checkbox');
    await press(/^Terima pembayaran/);
    await waitFor(() => expect(balance()).toBe(200_000));

    // The gateway tells it after all.
    server.gateway.mood = { delaySeconds: 0, isDown: false };
    server.gateway.decide(id, 'settled');
    // The late news must have been handled before the balance is read again. Without this wait the
    // last check could pass merely because nothing had happened yet.
    await waitFor(() => expect(statusOf(id)).toBe('settled'));
    expect(balance()).toBe(200_000);
  },
);

test('whoever begins anew reads that the code they had left was paid, and is on the balance', async () => {
  const { ask, balance } = await topUpByCode();
  // The sheet is gone before the money comes, so it is the next one that has to find out.
  cleanup();
  server.gateway.decide(server.gateway.list()[0]!.id, 'settled');
  await ask();
  await screen.findByText('Saldo sudah terisi Rp 200.000 dari kode QRIS tadi');
  await waitFor(() => expect(balance()).toBe(200_000));
});

test('an amount that is chosen again replaces what was typed meanwhile', async () => {
  const settings = { enabled: true, min_topup_minor: 10_000, max_balance_minor: 1_000_000 };
  const saldo = { balance_minor: 0, paid_balance: 0, entries: [] };
  const member = { id: 'budi', name: 'Budi' } as ListedCustomer;
  renderInTill(
    <TopUpSheet
      member={member}
      saldo={{ ...saldo, settings: { ...settings, bonus_enabled: false, tiers: [] } }}
      outletId="outlet"
      onChanged={() => {}}
      onClose={() => {}}
    />,
  );
  // The chip gives 200.000, the 5 replaces it, and the zeros after it make 50.000.
  for (const key of ['200.000', '5', '0', '000']) await press(key);
  // Nor does it look chosen beside another one.
  await screen.findByRole('button', { name: '200.000', pressed: false });
  // The same amount as in the first press, so only the count of presses tells the two apart. By
  // the amount alone the pad would see no change, and could keep 50.000.
  await press('200.000');
  await screen.findByRole('button', { name: '200.000', pressed: true });
  await screen.findByRole('button', { name: /Rp 200\.000$/ });
});
