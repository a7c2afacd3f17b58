/*
 * Builds the small rows below receipt lines for packages that are sold, sessions that are used and
 * stamps that are earned. The texts are Indonesian whatever the till's language is. For a used
 * session the count is worked out from the order and the lots at the time of printing, and what
 * the line noted when it was chosen is only the last resort. Stamps are worked out as they will be
 * after this order, so the card has to be the one from before it.
 */
import type { ReceiptRow } from '@meradin/domain/bill/receiptRows';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { coversSize } from '@meradin/domain/packs/coversSize';
import { addMonths } from '@meradin/domain/schedule/calendarMonths';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { PaketLot } from '@meradin/wire/packs/packages';
import type { StampCard, StampProgram } from '@meradin/wire/packs/stampCards';
import { clockNow } from '../api/http/serverClock';
import type { Cart } from '../cart/cart';
import { receiptDay } from '../membership/sale/receiptRows';
import type { CartLine } from '../order/cartLine';
import { lastDayOf, lastStampDayFrom } from './packageDay';

type Items = ReadonlyMap<string, CatalogItem>;

const TAX_NOTE = 'Pajak paket dibayar sekarang; sesi yang dipakai nanti tidak kena pajak lagi.';

/** Below a package that is sold: what it holds, until when, and for whom. */
export function paketSaleRows(
  { itemId = '' }: CartLine,
  { items, today, isTaxed, owner }: { items: Items; today: string; isTaxed: boolean; owner?: string },
): ReceiptRow[] {
  const paket = items.get(itemId)?.paket;
  if (!paket) return [];
  // A content that the catalog doesn't know keeps its count, as "5x", and trim takes off the space
  // where the name would be.
  const contents = paket.contents.map(({ item_id, sessions }) => {
    const item = items.get(item_id);
    return `${sessions}x ${item ? pickName(item, 'id-ID') : ''}`.trim();
  });
  // Without valid_months the package has no end, so no date is printed.
  return [
    { text: `Paket sesi: ${contents.join(', ')}` },
    ...(paket.valid_months
      ? [{ text: `Berlaku sampai ${receiptDay(addMonths(today, paket.valid_months))}` }]
      : []),
    ...(owner ? [{ name: `Untuk: ${owner}` }] : []),
    ...(isTaxed ? [{ text: TAX_NOTE }] : []),
  ];
}

/** Below a line that a session pays: which one it is, and how many are left after it. */
export function paketUseRows(
  line: CartLine,
  { order, items, lots }: { order: readonly CartLine[]; items: Items; lots: readonly PaketLot[] },
): ReceiptRow[] {
  // Only for lines that have a paketUse; paketUse is read without a check.
  const use = line.paketUse!;
  const { of, left, until: lastDay } = sessionsAfter(line, { order, items, lots });
  const until = lastDay ? ` s/d ${receiptDay(lastDay)}` : '';
  const price = use.shown?.normalPrice ?? 0;
  // With 10 in all and 9 left this prints "1/10" and "Sisa 9 dari 10". When the total is unknown
  // it is 0, and both rows are left out.
  return [
    ...(of > 0 ? [{ text: `Paket sesi ${of - left}/${of}` }] : []),
    ...(use.packageLineRef ? [{ text: 'dari paket di tiket ini' }] : []),
    ...(price > 0 ? [{ text: `harga normal ${formatIDR(price)}` }] : []),
    ...(of > 0 ? [{ text: `Sisa ${left} dari ${of}${until}` }] : []),
  ];
}

/** Counted anew: since the session was chosen, another one may have left the order or been used elsewhere. */
function sessionsAfter(
  line: CartLine,
  { order, items, lots }: Parameters<typeof paketUseRows>[1],
): { of: number; left: number; until?: string | null } {
  const { lotId, packageLineRef, contentItemId, shown } = line.paketUse!;
  const isSame = ({ paketUse: use }: CartLine) =>
    use?.contentItemId === contentItemId && use.lotId === lotId && use.packageLineRef === packageLineRef;
  // Counts up to this line and not beyond, so two sessions of one package get numbers that follow
  // each other. The line must be the very object that is in the order, or indexOf finds nothing
  // and the count is 0.
  const used = order.slice(0, order.indexOf(line) + 1).filter(isSame).length;
  const lot = lots.find(({ lot_id }) => lot_id === lotId);
  const content = lot?.contents.find(
    (each) => each.content_item_id === contentItemId && coversSize(each, line.itemVariantId),
  );
  // The lots must not have this order's sessions taken off yet, as that is done here. With 5
  // sessions, 3 left and the first use on this order, 2 are left of 5, which prints as "3/5".
  if (lot && content) {
    const left = Math.max(0, content.sessions_left - used);
    return { of: Math.max(content.sessions, left + used), left, until: lastDayOf(lot) };
  }
  // A package on the same bill is known by its localId, or by its id if it has none, the same way
  // the offer made its reference.
  const sold = order.find(({ id, localId = id }) => localId === packageLineRef);
  const inside = items
    .get(sold?.itemId ?? '')
    ?.paket?.contents.find((each) => each.item_id === contentItemId);
  // The quantity multiplies the sessions: two packages of five hold 10.
  if (sold && inside) {
    const of = inside.sessions * Math.max(1, Math.round(sold.qty));
    return { of, left: Math.max(0, of - used) };
  }
  // Neither the lot nor the package line was found, so the numbers from the moment of choosing
  // stand: the first of 10 leaves 9.
  return { of: shown?.of ?? 0, left: shown ? shown.of - shown.n : 0 };
}

/** Below a service: how full the customer's card is with this visit, or what is theirs the next time. */
export function stampRows(
  { order, stampReward }: Pick<Cart, 'order' | 'stampReward'>,
  card: StampCard | null,
): { lineId: string; rows: ReceiptRow[] } | null {
  const { stamps_required: of = 0, qualifying_item_ids: only = [] } = card?.program ?? {};
  // An empty list of qualifying items means that every service earns a stamp.
  const isEarning = ({ cls, itemId = '' }: CartLine) =>
    cls === 'service' && (only.length === 0 || only.includes(itemId));
  // An order gets one row at most, below its last line that earns.
  const line = order.findLast(isEarning);
  if (!card || !line || of === 0) return null;
  // A reward uses up a full card and earns nothing: a balance of 5 on a card of 4 leaves 1.
  // Otherwise this visit adds one.
  const stamps = card.balance + (stampReward ? -of : 1);
  return { lineId: line.id, rows: [{ text: stampText(stamps, card.program, !stampReward) }] };
}

/** A visit that earns none leaves the others their day. */
export function stampText(
  stamps: number,
  { stamps_required: of, expiry_months: months }: StampProgram,
  isEarned: boolean,
): string {
  // The day is counted from now, because the visit that is being paid starts the months again.
  const until =
    isEarned && months > 0 && stamps > 0 ? `, s/d ${receiptDay(lastStampDayFrom(clockNow(), months))}` : '';
  const text =
    stamps >= of ? 'Stempel penuh: kunjungan berikutnya dapat hadiah' : `Stempel ${stamps} dari ${of}`;
  return text + until;
}
