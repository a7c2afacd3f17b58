import { namesWithSize } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import { leastGrams } from '@meradin/domain/money/leastGrams';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import { paidSoFar } from '@meradin/domain/titipan/stillOwed';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { agreedOf } from '@meradin/wire/titipan/agreedOf';
import { setsAsOne } from '@meradin/wire/titipan/setsAsOne';
import type { TitipanLine, TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf } from '../../api/outbox/queue/entry';
import type { PendingTitipan, TitipanWrite } from '../../api/titipan/pendingWrites';

/** What a customer has left here, as it will be once this till's writes have arrived. */
export interface Goods extends TitipanRow {
  /** The server doesn't know of it yet. */
  isQueued?: true;
  /** Every bag has left, though the order is still open. */
  isShort?: true;
  /** Money was taken for it that the server doesn't have yet. */
  hasUnsentMoney?: true;
  /** Money that a person has to decide about: the server didn't take it. */
  refused?: readonly EntryOf<'partialPayment'>[];
}

export type ItemsById = ReadonlyMap<
  string,
  Pick<CatalogItem, 'name_localized' | 'min_charge_grams' | 'min_charge_scope' | 'variants'>
>;

/** The server's rows with what this till has done since laid over them. */
export function goodsOf(
  rows: readonly TitipanRow[],
  { queued, refused }: PendingTitipan,
  itemsById: ItemsById,
): readonly Goods[] {
  const goods = new Map<string, Goods>(rows.map((row) => [row.order_id, row]));
  const change = (id: string, edit: (row: Goods) => Partial<Goods>) => {
    const row = goods.get(resolveOrderId(id)) ?? goods.get(id);
    if (row) goods.set(row.order_id, { ...row, ...edit(row) });
  };
  for (const write of queued) apply(write, goods, change, itemsById);
  for (const entry of refused) {
    change(entry.orderId, (row) => ({ refused: [...(row.refused ?? []), entry] }));
  }
  return [...goods.values()].map((row) => (isShort(row) ? { ...row, isShort: true } : row));
}

const isShort = ({ status, bags, bags_collected = 0 }: Goods) => status === 'ready' && bags_collected >= bags;

type Change = (id: string, edit: (row: Goods) => Partial<Goods>) => void;
const STEP = { received: 0, started: 1, ready: 2, collected: 3, cancelled: 3 };

function apply(write: TitipanWrite, goods: Map<string, Goods>, change: Change, itemsById: ItemsById): void {
  const at = write.clientCreatedAt ?? write.enqueuedAt;
  switch (write.kind) {
    case 'openTab': {
      const id = resolveOrderId(write.localOrderId);
      if (!goods.has(id))
        goods.set(id, { ...rowFromOpen(write.body, { id, at }, itemsById), isQueued: true });
      break;
    }
    case 'titipanStatus':
      change(write.orderId, ({ status }) => ({
        ...(write.people && { people: write.people }),
        ...((write.notReady || STEP[write.to] > STEP[status]) && { status: write.to, status_changed_at: at }),
      }));
      break;
    case 'titipanPickup':
      change(write.orderId, (row) => ({
        bags_collected: Math.min(row.bags, (row.bags_collected ?? 0) + write.bags),
      }));
      break;
    case 'titipanCollect':
      change(write.orderId, ({ bags, grand_total_minor: total }) => ({
        status: 'collected',
        status_changed_at: at,
        bags_collected: bags,
        paid_minor: total,
        balance_minor: 0,
      }));
      break;
    case 'partialPayment':
      change(write.orderId, ({ paid_minor, balance_minor, awaited_minor = 0, device_id }) => {
        // Of what the till that took the goods in still sends, the server has heard: it counts that already.
        const isAwaited = !write.deviceId || write.deviceId === device_id;
        const known = isAwaited ? Math.min(awaited_minor, write.amountMinor) : 0;
        return {
          paid_minor: paid_minor + write.amountMinor,
          balance_minor: balance_minor - write.amountMinor + known,
          awaited_minor: awaited_minor - known || undefined,
          hasUnsentMoney: true,
        };
      });
  }
}

const LARGEST_COIN = 1_000;

/** An order that was taken in a moment ago, or without a connection, as the server would show it. */
export function rowFromOpen(
  body: EntryOf<'openTab'>['body'],
  { id, at, notaNumber }: { id: string; at: string; notaNumber?: string },
  itemsById: ItemsById,
): TitipanRow {
  const block = body.titipan!;
  const all = body.lines.map((line, index): TitipanLine => {
    const item = itemsById.get(line.item_id);
    const size = item?.variants?.find(({ id }) => id === line.item_variant_id);
    const { measured_grams = null, bag_grams } = line;
    const total = line.unit_price_minor * line.quantity + (line.line_add_on_minor ?? 0);
    return {
      id: `p${index}`,
      item_id: line.item_id,
      quantity: String(line.quantity),
      measured_grams,
      name: item ? namesWithSize(item.name_localized, size?.name_localized) : (line.open_name ?? ''),
      ...(line.item_variant_id && { variant_id: line.item_variant_id }),
      charged_grams:
        measured_grams && Math.max(measured_grams, leastGrams(bag_grams ?? [measured_grams], item)),
      ...(bag_grams && { bag_grams }),
      price_minor: total,
      unit_price_minor: line.unit_price_minor,
      line_subtotal: line.line_subtotal,
      ...(line.modifiers?.length && { options: line.modifiers.map((name) => ({ 'id-ID': name })) }),
      ...(line.paket_use && { uses_session: true }),
      ...(line.note && { note: line.note }),
      ...(line.serial_nos?.length && { serial_nos: line.serial_nos }),
    };
  });
  const lines = setsAsOne(
    all.map((line, at) => {
      const { local_id: ref, parent_local_id: setId } = body.lines[at]!;
      return { line, id: ref, setId: block.kind === 'preorder' ? null : setId };
    }),
  );
  const total = body.bill_total_minor ?? lines.reduce((sum, { price_minor = 0 }) => sum + price_minor, 0);
  const subtotal = addAmounts(lines.map(({ line_subtotal }) => line_subtotal));
  const tax_total = addAmounts(body.lines.map(({ line_tax_total = 0 }) => line_tax_total));
  const discount_total = addAmounts(body.lines.map(({ line_discount = 0 }) => line_discount));
  const rest = total - (subtotal - discount_total + tax_total);
  return {
    order_id: id,
    outlet_id: body.outlet_id,
    nota_prefix: block.nota_prefix ?? '',
    nota_letter: block.nota_letter,
    nota_seq: block.nota_seq,
    nota_duplicate: false,
    nota_number: notaNumber ?? formatNota(block.nota_prefix, block.nota_letter, block.nota_seq),
    device_id: block.device_id,
    customer_id: body.customer_id || null,
    customer_name: block.customer_name,
    customer_phone_e164: block.customer_phone || null,
    ...agreedOf(block),
    bags_collected: 0,
    people: block.workers,
    status: 'received',
    created_at: at,
    status_changed_at: at,
    updated_at: at,
    ppn_bp: 0,
    pb1_bp: 0,
    ppn_bm_bp: 0,
    service_charge_bp: 0,
    stacked_pb1_bp: 0,
    ppn_on_service_charge: null,
    rounding_step: 0,
    overpaid_kept_minor: 0,
    overpaid_returned_at: null,
    grand_total_minor: total,
    paid_minor: 0,
    balance_minor: total,
    lines,
    bill: {
      subtotal,
      tax_total,
      discount_total,
      service_charge_total: 0,
      // The lines say nothing of it; more than a coin is something else.
      rounding_adjustment: Math.abs(rest) < LARGEST_COIN ? rest : 0,
      grand_total: total,
    },
  };
}

/** Whoever opened an order before the server knew of it goes on with it. */
export function goodsById<G extends TitipanRow>(
  all: readonly G[],
  id: string | null | undefined,
): G | undefined {
  const known = id && resolveOrderId(id);
  return id ? all.find(({ order_id }) => order_id === known || order_id === id) : undefined;
}

export const isOpenGoods = ({ status }: Pick<TitipanRow, 'status'>): boolean =>
  status !== 'collected' && status !== 'cancelled';

/** What its customer has paid, here or at a till that is still sending it. */
export const paidFor = (
  row: Pick<TitipanRow, 'grand_total_minor' | 'paid_minor' | 'awaited_minor'>,
): number => paidSoFar({ total: row.grand_total_minor, paid: row.paid_minor, awaited: row.awaited_minor });

/** The goods are gone, and so much of their price is still to be paid. */
export const leftShort = ({ status, balance_minor }: Pick<TitipanRow, 'status' | 'balance_minor'>): number =>
  status === 'collected' ? Math.max(0, balance_minor) : 0;

/** Somebody gets money back for it. */
export const owedBack = (row: TitipanRow): number =>
  isOpenGoods(row)
    ? Math.max(0, -row.balance_minor)
    : row.overpaid_returned_at
      ? 0
      : Math.max(0, row.overpaid_kept_minor);
