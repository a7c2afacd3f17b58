import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import { outletGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { emptyCart } from '../../cart/cart';
import { packsFor } from '../../catalog/starterMenu/businessPacks';
import type { PackItem } from '../../catalog/starterMenu/packParts';
import type { CartLine } from '../../order/cartLine';
import { RECEIPT_WIDTH } from '../../printer/escpos';
import { receiptOf } from '../../till/pay/receiptOf';

export const SAMPLE_COLUMNS = RECEIPT_WIDTH;

/** Two hours at a table, in a room or on a court. */
const RENTED: Pick<PackItem, 'name' | 'price'> = {
  name: ['Sewa 2 jam', '2 hours', '租用 2 小时'],
  price: 90_000,
};

/** How many items its sample menu has. Halls begin with what they rent out, and with none. */
export const sampleMenuSize = (outlet: Outlet): number =>
  outletGroup(outlet) === 'hiburan'
    ? 0
    : (packsFor(outlet.business_type, outlet.vertical)[0]?.items.length ?? 0);

/** What somebody might buy at such a place on its first day: the first of its list twice, then two more. */
function sampleLines(outlet: Outlet): CartLine[] {
  const { business_type, vertical } = outlet;
  const items = packsFor(business_type, vertical)[0]?.items ?? [];
  const isHall = outletGroup(outlet) === 'hiburan';
  const chosen = [isHall ? RENTED : items[0], items[1], items.at(-2)].flatMap((item) => item ?? []);
  return chosen.map(({ name: [name, en, zh], price }, at) => ({
    id: String(at),
    itemId: String(at),
    name,
    nameLocalized: { 'id-ID': name, 'en-US': en, 'zh-CN': zh },
    qty: at === 0 && vertical === 'fnb' && !isHall ? 2 : 1,
    price,
  }));
}

/** Their receipt, worked out by the same rules as every sale. */
export function sampleReceipt(
  outlet: Outlet,
  about: { business: string; cashier: string; isInclusive: boolean },
) {
  const order = sampleLines(outlet);
  const items = new Map(order.map(({ id }) => [id, { id, tax_inclusive: about.isInclusive }]));
  const totals = { ...computeCartTotals(order, makeTaxContext(items, outlet)), promo: null };
  const cart = { ...emptyCart, orderType: outlet.vertical === 'fnb' ? 'dinein' : 'retail', order } as const;
  return receiptOf(
    { cart, totals, outlet, tenders: [{ method: 'cash', amount: totals.totalRounded }] },
    { tenantName: about.business, cashierName: about.cashier, receiptNumber: 'A-0001' },
  );
}
