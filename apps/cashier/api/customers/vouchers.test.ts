/*
 * Checks that the copy of a voucher follows its use at this till while the server is out of reach.
 */
import { expect, test } from 'vitest';
import { vouchers } from '../../../server/src/customers/vouchers';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { lookUpVoucher, noteVoucherUsed } from './vouchers';

const server = await startTillServer();

test('a voucher that has paid at this till pays no second time without a connection', async () => {
  const { shop } = await openShop(server);
  shop.db.insert(vouchers, { code: 'KOPI30', value_minor: 30_000, status: 'unused' });
  // Looked up while connected, so that a copy is there for later.
  await lookUpVoucher('KOPI30');
  const mend = cutConnection(server);
  // Codes are compared in upper case, so `kopi30` finds the copy of `KOPI30`.
  expect(await lookUpVoucher('kopi30')).toMatchObject({ status: 'unused', isUnchecked: true });
  await noteVoucherUsed('KOPI30');
  expect(await lookUpVoucher('kopi30')).toMatchObject({ status: 'used' });
  mend();
});
