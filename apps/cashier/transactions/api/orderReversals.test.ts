/*
 * Runs voids and refunds against a till server that is started once and serves each test. Before
 * each test a new business gets an open till and one sale, and the session token and tenant are
 * set to match. The tests then reverse that sale and read it back through the order list, the
 * refund list or the cached shift report.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { aSale, openTill } from '@meradin/server/testing/bills';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setSessionToken } from '../../api/http/tokens';
import { recordFetchOutcome } from '../../api/online/onlineStatus';
import { fetchXReport, getCachedXReportSync } from '../../api/shift/shiftReports';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { listRecentOrders } from '../../api/transactions/recentOrders';
import { newClientEventId } from '../../api/write/clientEventId';
import { setTillNoShift } from '../../shift/noShiftGuard';
import { startTillServer } from '../../testing/startTillServer';
import { listOrderRefunds, refundOrder, refundOrderLines, voidOrder } from './orderReversals';

const server = await startTillServer();
let shop: TestBusiness;
let shiftId: string;
beforeEach(async () => {
  shop = await server.business();
  setSessionToken(shop.owner.token);
  setActiveTenant(shop.tenantId);
  recordFetchOutcome(true);
  const till = await openTill(shop);
  shiftId = till.shiftId;
  await till.post('/v1/sales', aSale(shop.outlet.id));
});
// The flag outlives the test that sets it, and would make the next reversal reject.
afterEach(() => setTillNoShift(false));

const theSale = async () => (await listRecentOrders({ outletId: shop.outlet.id }))[0]!;
/**
 * Each call makes a new event id, so two reversals in one test are separate events and not a
 * retry.
 */
const signed = (orderId: string) => ({
  orderId,
  reason: 'Salah pesan',
  actorUserId: shop.owner.user.id,
  managerOverrideUserId: '',
  clientEventId: newClientEventId(),
});

// Half the line is 14,000, so the void after it returns only the other 14,000: 28,000 in all, not
// 42,000.
test('gives back a line, then the rest', async () => {
  const { id, lines } = await theSale();
  const back = [{ orderItemId: lines[0]!.id, quantity: '0.5' }];
  const result = await refundOrderLines({ ...signed(id), lines: back, expectedAmountMinor: 14_000 });
  expect(result).toMatchObject({ amount: 14_000, tenders: [{ method: 'cash', amount_minor: 14_000 }] });
  expect(await listOrderRefunds(id)).toMatchObject([{ lines: [{ quantity: '0.5', amount_minor: 14_000 }] }]);
  await voidOrder(signed(id));
  expect(await theSale()).toMatchObject({ status: 'voided', payments: [{ refunded: 28_000 }] });
});

// The report has to be fetched first, so that there is a cached one to correct. The refund doesn't
// wait for that correction, hence the polling: 28,000 sold less 14,000 leaves 14,000.
test('whoever closes the shift without a connection later finds what went back taken off its sales', async () => {
  const { id, lines } = await theSale();
  await fetchXReport(shiftId);
  await refundOrderLines({ ...signed(id), lines: [{ orderItemId: lines[0]!.id, quantity: '0.5' }] });
  const known = () => getCachedXReportSync(shiftId)?.report;
  await vi.waitFor(() => expect(known()).toMatchObject({ net_sales: 14_000, refund_amount: 14_000 }));
});

// The shift check comes before the request is sent, so even a refund without lines is refused and
// the sale stays untouched.
test('no money moves on a till without a shift', async () => {
  const { id } = await theSale();
  setTillNoShift(true);
  const noShift = { body: { error: 'no_shift_open' } };
  await expect(voidOrder(signed(id))).rejects.toMatchObject(noShift);
  await expect(refundOrder({ ...signed(id), amount: 1_000 })).rejects.toMatchObject(noShift);
  await expect(refundOrderLines({ ...signed(id), lines: [] })).rejects.toMatchObject(noShift);
  expect(await theSale()).toMatchObject({ status: 'closed', refund_count: 0 });
});
