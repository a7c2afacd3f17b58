import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import { coversSize } from '@meradin/domain/packs/coversSize';
import { hasLapsed, isGoodAt } from '@meradin/domain/packs/goodHere';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { PaketLot } from '@meradin/wire/packs/packages';
import type { NewOutboxEntry, OutboxEntry } from '../api/outbox/queue/entry';
import type { CartLine } from '../order/cartLine';
import { paidAgain } from '../order/paidAgain';
import type { PackageUse } from '../order/serviceLine';
import { lastDayOf } from './packageDay';

type Items = ReadonlyMap<string, CatalogItem>;

/** Sessions that are taken already, by lot or package line and content. */
export type SessionsTaken = ReadonlyMap<string, number>;
const keyOf = (owner: string, itemId: string) => `${owner}:${itemId}`;

function counted(keys: readonly string[]): SessionsTaken {
  const taken = new Map<string, number>();
  for (const key of keys) taken.set(key, (taken.get(key) ?? 0) + 1);
  return taken;
}

/** By lines of this order, or of others that wait beside it. */
export const takenByLines = (lines: readonly CartLine[]): SessionsTaken =>
  counted(
    lines.flatMap(({ paketUse: use }) =>
      use ? keyOf(use.lotId ?? use.packageLineRef ?? '', use.contentItemId) : [],
    ),
  );

interface SentLine {
  paket_use?: { lot_id?: string; content_item_id: string };
}

/** The sessions that a write takes: a sale, or things that are left here. Other open bills take them once they are paid. */
export function sessionsTakenBy(write: NewOutboxEntry): { lotId: string; itemId: string }[] {
  const isIntake = write.kind === 'openTab' && write.body.titipan;
  if (write.kind !== 'sale' && !isIntake) return [];
  const { lines = [] } = write.body as unknown as { lines?: SentLine[] };
  return lines.flatMap(({ paket_use: use }) =>
    use?.lot_id ? { lotId: use.lot_id, itemId: use.content_item_id } : [],
  );
}

/** By what the server doesn't know of yet. */
export const takenByQueue = (entries: readonly OutboxEntry[]): SessionsTaken =>
  counted(entries.flatMap(sessionsTakenBy).map(({ lotId, itemId }) => keyOf(lotId, itemId)));

/** The lots of a customer, each with what nobody has taken of it yet. */
export const lotsLeft = (
  lots: readonly PaketLot[],
  customerId: string | null | undefined,
  ...taken: readonly SessionsTaken[]
): PaketLot[] =>
  lots
    .filter((lot) => customerId && lot.customer_id === customerId)
    .map((lot) => ({
      ...lot,
      contents: lot.contents.map((content) => {
        const key = keyOf(lot.lot_id, content.content_item_id);
        const gone = taken.reduce((sum, map) => sum + (map.get(key) ?? 0), 0);
        return gone > 0 ? { ...content, sessions_left: content.sessions_left - gone } : content;
      }),
    }));

/** One way to pay a service with a session. */
export interface PaketOffer {
  lotId: string | null;
  /** The package is on the same bill. */
  packageLineRef: string | null;
  packageName: string;
  itemId: string;
  left: number;
  of: number;
  /** The last day on which it is good. */
  until: string | null;
  isExpired: boolean;
  isEmpty: boolean;
  value: number;
  addonsCharged: boolean;
}

/** What can pay for a service, the best first: what is sold on this bill, then what ends first. */
export function paketOffers(
  itemId: string,
  {
    lines,
    lots,
    items,
    outletId,
    today,
    sizeId,
  }: {
    lines: readonly CartLine[];
    lots: readonly PaketLot[];
    items: Items;
    outletId: string;
    /** The business day of the outlet on which it is to be used. */
    today: string;
    sizeId?: string | undefined;
  },
): PaketOffer[] {
  const taken = takenByLines(lines);
  const onBill = lines.flatMap((line): PaketOffer[] => {
    const item = line.itemId ? items.get(line.itemId) : undefined;
    const content = item?.paket?.contents.find((each) => each.item_id === itemId && coversSize(each, sizeId));
    if (!item?.paket || !content || line.paketUse) return [];
    const ref = line.localId ?? line.id;
    const of = content.sessions * Math.max(1, Math.round(line.qty));
    const left = Math.max(0, of - (taken.get(keyOf(ref, itemId)) ?? 0));
    return [
      {
        lotId: null,
        packageLineRef: ref,
        packageName: line.name,
        itemId,
        left,
        of,
        until: null,
        isExpired: false,
        isEmpty: left <= 0,
        value: paketSessionValue(item, itemId),
        addonsCharged: item.paket.rules.addons_charged !== false,
      },
    ];
  });
  const owned = lots
    .filter(({ status }) => status === 'active' || status === 'expired')
    .filter((lot) => isGoodAt(lot, outletId))
    .flatMap((lot): PaketOffer[] => {
      const content = lot.contents.find(
        (each) => each.content_item_id === itemId && coversSize(each, sizeId),
      );
      if (!content) return [];
      const left = content.sessions_left - (taken.get(keyOf(lot.lot_id, itemId)) ?? 0);
      const until = lastDayOf(lot);
      return [
        {
          lotId: lot.lot_id,
          packageLineRef: null,
          packageName: lot.package_name,
          itemId,
          left: Math.max(0, left),
          of: Math.max(content.sessions, left),
          until,
          isExpired: hasLapsed(until, today),
          isEmpty: left <= 0,
          value: content.session_value,
          addonsCharged: lot.addons_charged,
        },
      ];
    })
    .sort((a, b) => (a.until ?? '9999').localeCompare(b.until ?? '9999') || a.lotId!.localeCompare(b.lotId!));
  const rank = ({ isExpired, isEmpty }: PaketOffer) => (isEmpty ? 2 : isExpired ? 1 : 0);
  return [...onBill, ...owned].sort((a, b) => rank(a) - rank(b));
}

/** Whether a session can still pay for a line. */
export const isPayable = ({ paketUse, parentLocalId, serverLineId }: CartLine): boolean =>
  !paketUse && !parentLocalId && !serverLineId;

/** What stands on the order already and is about to be paid with money: a session pays for that first. */
export const lineToPay = (
  order: readonly CartLine[],
  itemId: string,
  sizeId?: string,
): CartLine | undefined =>
  order.find(
    (line) => isPayable(line) && line.itemId === itemId && (!sizeId || line.itemVariantId === sizeId),
  );

/** One session's share of the price of its package, by what each content costs alone. */
export function paketSessionValue({ unit_price_minor, paket }: CatalogItem, itemId: string): number {
  const contents = paket?.contents ?? [];
  const priceOf = (content: (typeof contents)[number]) => content.normal_price_minor ?? 0;
  const total = contents.reduce((sum, content) => sum + content.sessions * priceOf(content), 0);
  const content = contents.find(({ item_id }) => item_id === itemId);
  return content && total > 0 ? mulDivHalfUp(unit_price_minor, priceOf(content), total) : 0;
}

/** The line as a session pays it: only options may still cost something. */
export function paidBySession(
  line: CartLine,
  offer: PaketOffer,
  by: Pick<PackageUse, 'clientEventId' | 'usedAt' | 'expiredApproval'>,
): CartLine {
  const options = offer.addonsCharged ? Math.max(0, line.optionsPerUnit ?? 0) : 0;
  const { lineDiscount: _off, lineDiscountRule: _rule, lineDiscountReason: _why, ...rest } = line;
  return {
    ...rest,
    qty: 1,
    basePrice: 0,
    price: options,
    paketUse: {
      lotId: offer.lotId,
      packageLineRef: offer.packageLineRef,
      contentItemId: offer.itemId,
      shown: {
        n: offer.of - offer.left + 1,
        of: offer.of,
        value: offer.value,
        normalPrice: line.basePrice ?? line.price,
      },
      ...by,
    },
  };
}

/** The order with a session for one of its lines. Of several pairs of shoes it pays one; the others are a line of their own. */
export const withSession = (
  order: readonly CartLine[],
  lineId: string,
  othersId: string,
  ...session: [offer: PaketOffer, by: Parameters<typeof paidBySession>[2]]
): CartLine[] =>
  order.flatMap((line) => {
    if (line.id !== lineId) return line;
    const { localId: _, ...others } = line;
    const paid = paidBySession(line, ...session);
    return line.qty > 1 ? [paid, { ...others, id: othersId, qty: line.qty - 1 }] : paid;
  });

/** Sessions of a package that is on the bill no more, or less often, pay for nothing. */
export function withoutLostSessions(lines: readonly CartLine[], items: Items): CartLine[] | null {
  const left = new Map<string, number>();
  for (const line of lines) {
    const paket = line.itemId && !line.paketUse ? items.get(line.itemId)?.paket : undefined;
    for (const { item_id, sessions } of paket?.contents ?? []) {
      left.set(keyOf(line.localId ?? line.id, item_id), sessions * Math.max(1, Math.round(line.qty)));
    }
  }
  let isChanged = false;
  const next = lines.map((line) => {
    const use = line.paketUse;
    if (!use?.packageLineRef) return line;
    const key = keyOf(use.packageLineRef, use.contentItemId);
    const rest = left.get(key) ?? 0;
    left.set(key, rest - 1);
    if (rest > 0) return line;
    isChanged = true;
    return paidAgain(line);
  });
  return isChanged ? next : null;
}
