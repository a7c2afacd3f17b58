import { randomUUID } from 'node:crypto';
import type { BillFigures, BillLine } from '@meradin/wire/bills/bills';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { NewOrder } from '@meradin/wire/bills/orders';
import type { NewSale } from '@meradin/wire/bills/sales';
import type { Role } from '@meradin/wire/team/users';
import type { TestBusiness } from './startTestServer.ts';

/** Bills as a till would send them. A test names only what matters to it. */

export function aLine({
  quantity = 1,
  unit_price_minor = 28_000,
  ...more
}: Partial<BillLine> = {}): BillLine {
  const line_subtotal = quantity * unit_price_minor;
  return {
    item_id: '',
    is_open_item: true,
    open_name: 'Latte',
    quantity,
    unit_price_minor,
    line_subtotal,
    line_total: line_subtotal,
    ...more,
  };
}

/** Without taxes and charges, unless said otherwise. */
export function figuresOf(lines: readonly BillLine[], more: Partial<BillFigures> = {}): BillFigures {
  const figures = {
    subtotal: lines.reduce((sum, line) => sum + line.line_subtotal, 0),
    discount_total: 0,
    tax_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    ...more,
  };
  const { subtotal, discount_total, tax_total, service_charge_total, tip_amount, rounding_adjustment } =
    figures;
  return {
    grand_total:
      subtotal - discount_total + tax_total + service_charge_total + tip_amount + rounding_adjustment,
    ...figures,
  };
}

const paid = (lines: readonly BillLine[], more: Partial<CloseOrder>) => {
  const figures = figuresOf(lines, more);
  return {
    client_event_id: randomUUID(),
    ...figures,
    payment: { method: 'cash', amount: figures.grand_total },
    wait_for_open_shift: true,
  };
};

export const aSale = (outlet_id: string, { lines = [aLine()], ...more }: Partial<NewSale> = {}): NewSale => ({
  outlet_id,
  vertical: 'fnb',
  lines,
  ...paid(lines, more),
  ...more,
});

export const anOrder = (
  outlet_id: string,
  { lines = [aLine()], ...more }: Partial<NewOrder> = {},
): NewOrder => ({ client_event_id: randomUUID(), outlet_id, lines, ...more });

/** Pays a bill on which these lines stand. */
export const aClose = (lines: readonly BillLine[], more: Partial<CloseOrder> = {}): CloseOrder => ({
  ...paid(lines, more),
  ...more,
});

/** Someone at a till of the business, whose shift is open. */
export async function openTill(shop: TestBusiness, role: Role = 'cashier', opening_float = 0) {
  const person = await shop.staff(role);
  const { deviceId } = shop.device();
  const shift = await person.post('/v1/shifts', {
    client_event_id: randomUUID(),
    outlet_id: shop.outlet.id,
    device_id: deviceId,
    cashier_user_id: person.user.id,
    opening_float,
  });
  return Object.assign(person, { deviceId, shiftId: shift.body.id as string });
}
