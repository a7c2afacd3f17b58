import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import { outletGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { emptyCart } from '../../cart/cart';
import type { BusinessPack, PackItem } from '../../catalog/starterMenu/packs/packParts';
import type { CartLine } from '../../order/cartLine';
import { RECEIPT_WIDTH } from '../../printer/escpos';
import { receiptOf } from '../../till/pay/receiptOf';

export const SAMPLE_COLUMNS = RECEIPT_WIDTH;

type Sold = Pick<PackItem, 'name' | 'price'>;

/** Two hours at a table, in a room or on a court. */
const RENTED: Sold = { name: ['Sewa 2 jam', '2 hours', '租用 2 小时'], price: 90_000 };

/** Where nobody knows yet what is sold. */
const ANYTHING: Record<Outlet['vertical'], readonly Sold[]> = {
  fnb: [
    { name: ['Menu pertama', 'First dish', '第一道菜'], price: 28_000 },
    { name: ['Minuman', 'Drink', '饮料'], price: 8_000 },
  ],
  retail: [
    { name: ['Barang pertama', 'First product', '第一件商品'], price: 56_000 },
    { name: ['Barang kedua', 'Second product', '第二件商品'], price: 23_000 },
  ],
  service: [
    { name: ['Layanan pertama', 'First service', '第一项服务'], price: 56_000 },
    { name: ['Layanan kedua', 'Second service', '第二项服务'], price: 23_000 },
  ],
};

/** What somebody might buy at such a place on its first day: the first of its list, at a table twice, then two more. */
function sampleLines(outlet: Outlet, pack: BusinessPack | undefined): CartLine[] {
  const { vertical } = outlet;
  const isHall = outletGroup(outlet) === 'hiburan';
  const [first, second, ...others] = pack?.items ?? ANYTHING[vertical];
  const chosen = [isHall ? RENTED : first, second, others.at(-2)].flatMap((item) => item ?? []);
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
  about: { business: string; cashier: string; isInclusive: boolean; pack: BusinessPack | undefined },
) {
  const order = sampleLines(outlet, about.pack);
  const items = new Map(order.map(({ id }) => [id, { id, tax_inclusive: about.isInclusive }]));
  const totals = { ...computeCartTotals(order, makeTaxContext(items, outlet)), promo: null };
  const cart = { ...emptyCart, orderType: outlet.vertical === 'fnb' ? 'dinein' : 'retail', order } as const;
  return receiptOf(
    { cart, totals, outlet, tenders: [{ method: 'cash', amount: totals.totalRounded }] },
    { tenantName: about.business, cashierName: about.cashier, receiptNumber: 'A-0001' },
  );
}
