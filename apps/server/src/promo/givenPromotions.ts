import { addAmounts } from '@meradin/domain/money/amounts';
import { type GivenPromotion, waysToPay } from '@meradin/domain/promo/bill/paidBy';
import { promoClock, promoLines, promotionsOfBill } from '@meradin/domain/promo/bill/promotionsOfBill';
import { soldOffers } from '@meradin/domain/promo/bill/soldOffers';
import type { PromoEngineResult, PromoUnit } from '@meradin/domain/promo/engine/types';
import { normaliseCouponCode } from '@meradin/domain/promo/normaliseCouponCode';
import type { Tender } from '@meradin/wire/bills/bills';
import type { PromoBlock } from '@meradin/wire/promo/promotions';
import type { SoldOffer } from '@meradin/wire/promo/soldOffer';
import { isBeforeBill, paymentsOf } from '../bills/money.ts';
import { type OrderItemRow, type OrderRow, orderItems, payments } from '../bills/rows.ts';
import { givenBack } from '../bills/split/sharedDish.ts';
import type { PricedBill } from '../bills/workedOut.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import type { KeptPromotion } from './keptPromotion.ts';
import { keptOf, limitedPromotions, promisedView, promotions, promotionUses } from './promotionRows.ts';

/** A guest who has heard a total pays it, though the owner changes the offer meanwhile. */
const HEARD_MS = 15 * 60_000;

export interface GivenPromotions {
  /** What they take off each line. */
  byLine: ReadonlyMap<string, number>;
  units: readonly PromoUnit[];
  /** For refunds. */
  offers: readonly SoldOffer[];
  /** Of what was taken off, the part that the offers of the business explain. */
  confirmed: number;
  /** What the server would have given, where a queue brings something else. */
  differs?: { promotions: PromoEngineResult['applied']; reasons: PromoEngineResult['reasons'] };
}

const NONE: GivenPromotions = { byLine: new Map(), units: [], offers: [], confirmed: 0 };

interface PaidWith {
  promo?: PromoBlock;
  queued?: boolean;
  tip_amount?: number;
}

/**
 * Works out again what a till says its promotions gave. On the spot both have to agree; out of a queue the guest has
 * paid, so what the till gave stands.
 */
export function givenPromotions(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  { facts, context: taxes }: PricedBill,
  {
    body: { promo, queued, tip_amount },
    tenders,
    at,
  }: { body: PaidWith; tenders: readonly Pick<Tender, 'method' | 'amount'>[]; at: string },
): GivenPromotions {
  const declared = promo?.promotions.filter(({ amount_gross_minor }) => amount_gross_minor > 0) ?? [];
  if (!promo || declared.length === 0) return NONE;
  const { db, now } = call;
  const outlet = db.get(outlets, order.outlet_id);
  const codes = promo.coupon_codes.map(normaliseCouponCode);
  const view = limitedPromotions(db, order.customer_id);
  const read = promoLines(facts, taxes, at);

  // What the first guest of a table was promised, the others get too.
  const promised = new Map(order.promised?.map((promotion) => [promotion.id, promotion]));
  const workOut = (versionOf: (id: string) => KeptPromotion | undefined) => {
    const given = declared.flatMap(({ promotion_id }): GivenPromotion[] => {
      const promotion = versionOf(promotion_id);
      const code = promotion?.coupon_code;
      if (promotion && promised.has(promotion_id))
        return [{ promotion: promisedView(promotion).definition, couponSatisfied: true, isPromised: true }];
      // At another till the guest has said it when the offer was given.
      const isSaid =
        code !== undefined && (codes.includes(code) || order.given?.includes(promotion_id) === true);
      return promotion ? [{ promotion: view(promotion), couponSatisfied: isSaid }] : [];
    });
    const context = {
      at,
      ...promoClock(outlet),
      online: true,
      isMember: order.customer_id !== null,
      outletId: outlet.id,
      paymentMethod: null,
      paidBy: waysToPay([...takenFor(db, order), ...tenders]),
      tip: tip_amount,
      orderType: order.fulfillment_type ?? '',
    };
    return { ...promotionsOfBill(read, given, context), offers: soldOffers(read, given, context) };
  };
  const agrees = ({ result }: Pick<ReturnType<typeof workOut>, 'result'>) =>
    declared.every(({ promotion_id, amount_gross_minor }) => {
      const own = result.applied.find(({ promotionId }) => promotionId === promotion_id);
      return own?.amountGross === amount_gross_minor;
    });

  const rowOf = (id: string) => db.find(promotions, id);
  const since = new Date(Date.parse(now) - HEARD_MS).toISOString();
  const current = workOut((id) => {
    const row = rowOf(id);
    return promised.get(id) ?? (row && keptOf(row));
  });
  const candidates = [
    () => current,
    () =>
      workOut((id) => {
        const row = rowOf(id);
        const isNews = row?.former && (row.changed_at ?? '') > since;
        return promised.get(id) ?? (isNews ? row.former : row && keptOf(row));
      }),
  ];
  for (const candidate of candidates) {
    const { result, byLine, offers } = candidate();
    if (agrees({ result })) return { byLine, units: result.units, offers, confirmed: result.totalGross };
  }

  const { applied, reasons } = current.result;
  if (queued !== true) refuse(409, 'promo_changed', { promotions: applied, reasons });
  const differs = { promotions: applied, reasons };
  recordAudit(db, {
    event_type: 'promotion_differs',
    order_id: order.id,
    details: { declared, worked_out: applied, reasons },
  });
  const { offers } = current;
  return { ...asDeclared(promo, lines), offers, confirmed: current.result.totalGross, differs };
}

/** What guests have paid of the bill already. A deposit came before anybody knew of its offers. */
const takenFor = (db: Db, { id, opened_at }: OrderRow) =>
  paymentsOf(db.list(payments, { order_id: id }))
    .filter((payment) => !isBeforeBill(payment, opened_at))
    .map(({ method, amount, refunded }) => ({ method, amount: amount - refunded }));

/** The guest got it, whatever it should have been. */
export function asDeclared(
  promo: PromoBlock,
  lines: readonly OrderItemRow[],
): Pick<GivenPromotions, 'byLine' | 'units'> {
  const idOf = new Map(lines.flatMap(({ id, local_id }) => [[id, id] as const, [local_id, id] as const]));
  const units = promo.lines.flatMap((line): PromoUnit[] => {
    const lineId = idOf.get(line.line_ref);
    if (!lineId) return [];
    return [
      {
        lineId,
        promotionId: line.promotion_id,
        units: Number(line.units) || 0,
        discountNet: line.discount_minor,
        discountGross: line.discount_gross_minor,
        free: line.free,
      },
    ];
  });
  const byLine = new Map<string, number>();
  for (const { lineId, discountGross } of units)
    byLine.set(lineId, (byLine.get(lineId) ?? 0) + discountGross);
  return { byLine, units };
}

/** From now on they count toward limits, and receipts and refunds know them. */
export function keepUses({ db, now }: BusinessCall, order: OrderRow, units: readonly PromoUnit[]): void {
  const isKnown = new Set(
    units.map(({ promotionId }) => promotionId).filter((id) => db.find(promotions, id)),
  );
  for (const unit of units) {
    if (!isKnown.has(unit.promotionId) || unit.discountGross <= 0) continue;
    db.insert(promotionUses, {
      promotion_id: unit.promotionId,
      order_id: order.id,
      order_item_id: unit.lineId,
      customer_id: order.customer_id,
      units: unit.units,
      free: unit.free,
      discount_net: unit.discountNet,
      discount_gross: unit.discountGross,
      created_at: now,
    });
  }
}

/** What offers on played time took off; it stands on the bill as lines of its own. */
export const timeUnits = (lines: readonly OrderItemRow[]): PromoUnit[] =>
  lines.flatMap(({ id, rental_discount_promo_id: promotionId, line_subtotal }) =>
    promotionId
      ? {
          lineId: id,
          promotionId,
          units: 1,
          free: false,
          discountNet: -line_subtotal,
          discountGross: -line_subtotal,
        }
      : [],
  );

/** A bill that was taken back has used nothing. */
export function releaseUses({ db }: BusinessCall, order: OrderRow): void {
  for (const use of db.list(promotionUses, { order_id: order.id })) db.remove(promotionUses, use.id);
}

/** After a refund somebody else can have the offers of which nothing is left; all of them where `isAll` came back. */
export function giveBackUses({ db, now }: BusinessCall, order: OrderRow, isAll: boolean): void {
  const uses = db.list(promotionUses, { order_id: order.id, given_back_at: null });
  const isLeft = ({ order_item_id }: (typeof uses)[number]) => {
    const line = db.find(orderItems, order_item_id);
    return line !== undefined && line.quantity - givenBack(db, line) > 1e-3;
  };
  const stays = new Set(isAll ? [] : uses.filter(isLeft).map(({ promotion_id }) => promotion_id));
  for (const { id, promotion_id } of uses)
    if (!stays.has(promotion_id)) db.update(promotionUses, id, { given_back_at: now });
}

/** As they are when a part of the bill is paid, for whoever pays the rest. */
export function promisedBy(
  { db }: BusinessCall,
  order: OrderRow,
  { units }: GivenPromotions,
): KeptPromotion[] {
  const ids = [...new Set(units.map(({ promotionId }) => promotionId))];
  const promised = new Map(order.promised?.map((promotion) => [promotion.id, promotion]));
  return ids.flatMap((id) => {
    const row = db.find(promotions, id);
    return promised.get(id) ?? (row ? keptOf(row) : []);
  });
}

export const discountOfUnits = (units: readonly PromoUnit[]): number =>
  addAmounts(units.map(({ discountGross }) => discountGross));
