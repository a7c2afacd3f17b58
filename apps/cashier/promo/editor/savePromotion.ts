import { buildValue } from '@meradin/domain/promo/draft/buildValue';
import { promoScopeFields } from '@meradin/domain/promo/draft/rentalTargets';
import { validateDraft, validateRentalDraft } from '@meradin/domain/promo/draft/validateDraft';
import { withStoredExtras } from '@meradin/domain/promo/draft/withStoredExtras';
import type { NewPromotion, Promotion, PromotionKind } from '@meradin/wire/promo/promotions';
import { createPromotion, findKnownPromotion, patchPromotionRules } from '../../api/promo/promotions';
import { pickPromoName } from '../../cart/billPromotions';
import { faultsOf, type OfferTimes, timesBody, timesOf } from './offerTimes';
import type { PromoEditing } from './promoEditing';

/** Times of the day that were set to the second elsewhere stay, and so does a code that nobody has touched. */
function changedTimes(times: OfferTimes, promotion: Promotion): Partial<ReturnType<typeof timesBody>> {
  const before: Record<string, unknown> = timesBody(timesOf(promotion), promotion);
  return Object.fromEntries(
    Object.entries(timesBody(times, promotion)).filter(
      ([field, value]) => JSON.stringify(value) !== JSON.stringify(before[field]),
    ),
  );
}

/** Another last day brings back an offer that had ended, also where it was switched off after that. */
function runsAgain({ lastDay }: OfferTimes, promotion: Promotion): boolean {
  const { archived_at, valid_to } = promotion;
  const hadEnded = archived_at && valid_to && Date.parse(archived_at) > Date.parse(valid_to);
  return Boolean(hadEnded) && lastDay !== timesOf(promotion).lastDay;
}

/** Sends what was changed and leaves the rest alone; false while something is missing. */
export async function savePromotion(editing: PromoEditing, name: string): Promise<boolean> {
  const { eventId, promotion, draft, isForMembers, orderTypes, combines, times } = editing;
  const named = draft && { ...draft, name };
  const built = named && buildValue(named);
  if (!named || !built || validateDraft(named).size + validateRentalDraft(named).size > 0) return false;
  if (faultsOf(times).size > 0) return false;
  const kind = named.kind as PromotionKind;
  const order_types = [...orderTypes];
  if (!promotion) {
    const body: NewPromotion = {
      client_event_id: eventId,
      internal_name: name,
      name_localized: { 'id-ID': name },
      kind,
      value: built,
      ...promoScopeFields(named),
      requires_member: isForMembers,
      order_types,
      is_exclusive: !combines,
      ...timesBody(times),
    };
    const made = await createPromotion(body);
    if (!editing.mayExist) return true;
    // What was typed since an answer got lost follows as a change, of what has become of the first try by now.
    return savePromotion({ ...editing, promotion: findKnownPromotion(made.id) ?? made }, name);
  }
  const { scope: _scope, ...targets } = promoScopeFields(named);
  const isNamedAlike = promotion.internal_name.trim() === pickPromoName(promotion);
  await patchPromotionRules(promotion.id, {
    kind,
    ...targets,
    value: withStoredExtras(promotion.value, promotion.kind, built, kind),
    name_localized: { ...promotion.name_localized, 'id-ID': name },
    ...(isNamedAlike && { internal_name: name }),
    ...changedTimes(times, promotion),
    ...(runsAgain(times, promotion) && { archived: false }),
    ...(isForMembers !== promotion.requires_member && { requires_member: isForMembers }),
    ...(combines === promotion.is_exclusive && { is_exclusive: !combines }),
    ...(order_types.join() !== promotion.order_types.join() && { order_types }),
  });
  return true;
}
