import { promoClock } from '@meradin/domain/promo/bill/promotionsOfBill';
import { isForMembers } from '@meradin/domain/promo/bill/storedPromotion';
import { foldRentalDiscounts } from '@meradin/domain/promo/rental/heldDiscounts';
import {
  isForUnit,
  type TimeOfferRule,
  timeOfferReason,
  timeOfferRule,
} from '@meradin/domain/promo/rental/timeOffers';
import { presentTerms } from '@meradin/domain/rental/session/presentTerms';
import { orders } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { keptOf, limitedPromotions, promotions } from '../promo/promotionRows.ts';
import { rentalKelas } from './configRows.ts';
import { type RentalSessionRow, rentalSessions } from './rows.ts';
import { recordOf } from './session.ts';

/** For whom other games hold an offer that are still to be paid: it was given to them, too. */
const heldBeside =
  (db: Db, { order_id }: RentalSessionRow) =>
  (promotionId: string) => {
    const games = db.select<{ order_id: string; customer_id: string | null; session_id: string }>(
      `SELECT game.order_id, COALESCE(game.member_customer_id, bill.customer_id) AS customer_id, game.id AS session_id
    FROM orders bill JOIN rental_sessions game ON game.order_id = bill.id
    WHERE bill.status IN ('open', 'partial_paid') AND game.status <> 'voided' AND game.order_id <> :order
      AND EXISTS (SELECT 1 FROM rental_events WHERE session_id = game.id AND type = 'discount_held')`,
      { order: order_id },
    );
    const holding = games.filter(({ session_id }) =>
      foldRentalDiscounts(recordOf(db, db.get(rentalSessions, session_id)).events).some(
        ({ promoId }) => promoId === promotionId,
      ),
    );
    return [...new Map(holding.map((game) => [game.order_id, game.customer_id])).values()];
  };

/**
 * Holds an offer of the business on played time: by its own rule, whatever the till says of it. Answers what the
 * session's record keeps, so that a later change of the offer is nothing to these guests.
 */
export function holdOffer(
  { db, isFromQueue }: BusinessCall,
  session: RentalSessionRow,
  promotionId: string,
): { rule: TimeOfferRule; fields: Record<string, unknown> } {
  const row = db.get(promotions, promotionId);
  const outlet = db.get(outlets, session.outlet_id);
  const customerId = session.member_customer_id ?? db.get(orders, session.order_id).customer_id;
  const offer = limitedPromotions(db, customerId, heldBeside(db, session))(keptOf(row));
  const rule = timeOfferRule(offer);
  const { kelasId = '' } = presentTerms(recordOf(db, session));
  const unit = {
    tableId: session.table_id,
    kelasId,
    categoryId: db.find(rentalKelas, kelasId)?.category_id || '',
  };
  const startedAt = new Date(session.started_at * 1000).toISOString();
  const reason =
    !rule || session.mode === 'package' || !isForUnit(offer, unit)
      ? 'scope_unsupported'
      : timeOfferReason(offer, {
          startedAt,
          ctx: {
            ...promoClock(outlet),
            at: startedAt,
            online: true,
            isMember: Boolean(customerId),
            outletId: outlet.id,
            paymentMethod: null,
            orderType: '',
          },
        });
  // Out of a queue, the guests were told so.
  if (!rule || (reason && !isFromQueue)) refuse(422, 'promotion_not_now', { reason: reason ?? undefined });
  if (reason) {
    const details = { promotion_id: promotionId, reasons: [{ promotionId, code: reason }] };
    recordAudit(db, { event_type: 'promotion_differs', order_id: session.order_id, details });
  }
  return {
    rule,
    fields: {
      promo_id: promotionId,
      promo_rule: rule,
      for_members: isForMembers(offer),
      reason: offer.name_localized['id-ID'] || offer.internal_name,
      preset_id: undefined,
      approved_by_user_id: undefined,
    },
  };
}

/** Whether the one who plays from now on has had the offer that is held as often as one customer may. */
export function isOfferUsedUp(db: Db, session: RentalSessionRow, customerId: string | undefined): boolean {
  if (!customerId) return false;
  const { events = [] } = recordOf(db, session);
  const taking = {
    type: 'member_changed',
    at: 0,
    payload: { customer_id: customerId, offer_used_up: false, said_at: 0 },
  };
  const promoId = foldRentalDiscounts([...events, taking]).find((held) => held.promoId)?.promoId;
  const offer = db.find(promotions, promoId);
  if (!offer) return false;
  // As one of so many in all it is promised to this game.
  const own = { ...keptOf(offer), usage_limit_total: null };
  return limitedPromotions(db, customerId, heldBeside(db, session))(own).cap_exhausted !== '';
}
