import { readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import { discountRule, foldRentalDiscounts } from '@meradin/domain/promo/rental/heldDiscounts';
import { judgeTimeDiscount } from '@meradin/domain/promo/rental/timeDiscountLimit';
import type { TimeOfferRule } from '@meradin/domain/promo/rental/timeOffers';
import { rentalTimeLines } from '@meradin/domain/rental/bill/timeLines';
import type { NewRentalEvent } from '@meradin/wire/rental/rentalSessions';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import { permit } from '../session/approvals.ts';
import { priceAt } from './billTime.ts';
import type { RentalSessionRow } from './rows.ts';
import { recordOf } from './session.ts';
import { holdOffer } from './timeOffer.ts';

/**
 * Judges a discount on played time by the same limit as one on the bill, together with those that stand already.
 * A percentage is judged as such: the time goes on.
 */
export function allowTimeDiscount(
  call: BusinessCall,
  session: RentalSessionRow,
  body: NewRentalEvent,
  at: number,
): Record<string, unknown> {
  const { db, tenantId, user, isFromQueue } = call;
  // Its price is an offer already, and no limit would stop anybody from giving it away.
  if (session.mode === 'package') refuse(422, 'rental_config_invalid', { reason: 'discount' });
  const tenant = db.get(tenants, tenantId);
  const promoId = body['promo_id'];
  // Whoever says a rule without an offer of the business has made it up.
  const held =
    typeof promoId === 'string'
      ? holdOffer(call, session, promoId)
      : { rule: ruleOf(body), fields: { promo_rule: undefined } };
  // What the business offers needs nobody, unless it wants that.
  if (typeof promoId === 'string' && tenant.manual_discount_includes_presets === false) return held.fields;
  const limit = readDiscountLimit(tenant);
  const record = recordOf(db, session);
  const { pajakHiburanBp: bp0, pricesIncludeTax: inclusive } = record.snapshot;
  const price = priceAt(db, session, session.stopped_at ?? at);
  const time = rentalTimeLines(price, { isPackage: false, bp0, inclusive });
  const { amount, isOver } = judgeTimeDiscount(
    { lines: time, segments: price.segments },
    foldRentalDiscounts(record.events),
    { ...held.rule, ofPrice: body['of_price'] === true },
    limit,
  );
  if (!isOver) return { ...held.fields, approved_by_user_id: undefined };

  const note = (approver: string | null) =>
    recordAudit(db, {
      event_type: 'discount_over_limit',
      order_id: session.order_id,
      actor_user_id: user.id,
      approver_user_id: approver,
      is_unproven: approver === null,
      payload_summary: String(body['reason'] ?? ''),
      details: { amount },
    });
  try {
    const capability = 'sales.discount.over_threshold';
    const approver =
      permit(call, { subject: session.id, capability, isWeighed: true })?.approver.id ?? user.id;
    note(approver);
    return { ...held.fields, approved_by_user_id: approver };
  } catch (error) {
    // Out of a queue, the guests were told so.
    if (!(error instanceof Refusal) || !isFromQueue) throw error;
    note(null);
    return { ...held.fields, approved_by_user_id: undefined };
  }
}

function ruleOf(body: NewRentalEvent): TimeOfferRule {
  const kind = body['kind'] === 'percent' ? 'percent' : 'amount';
  const value = Number(body['value']);
  const isValid = kind === 'percent' ? value >= 0.01 && value <= 100 : Number.isInteger(value) && value >= 1;
  if (!isValid) refuse(422, 'rental_config_invalid', { reason: 'discount' });
  return discountRule(kind, value, Number(body['max_off']) || 0);
}
