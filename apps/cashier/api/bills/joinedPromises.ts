/*
 * Settles what two bills that become one keep of their promotions and of the approval for their
 * discounts. Both functions only read the bills and return the value for the joined one. Cancelled
 * lines count for nothing here, as offers and discounts are weighed on the standing lines alone.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { joinOffers } from '@meradin/domain/promo/bill/joinOffers';
import { promoClock, promoLines, promotionsOfBill } from '@meradin/domain/promo/bill/promotionsOfBill';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import type { GivenApproval } from '@meradin/wire/bills/reductions';
import { dateNow } from '../http/serverClock';
import { getTillOutlet } from '../outlet/useTillOutlet';
import { discountableOf, discountOf, factsOf, standingOn } from './billDiscount';

/** Which offers give more doesn't hang on the taxes. */
const UNTAXED = {
  rulesForLine: () => undefined,
  inclusiveForLine: () => false,
  stackingMode: 'parallel',
} as const;

type Offers = NonNullable<ActiveOrder['declared_promotions']>;

/** What the business offers to the guests of two bills together: whatever gives them more. */
export function betterOffers(target: ActiveOrder, source: ActiveOrder): Offers | undefined {
  const [own = [], others = []] = [target, source].map((tab) => tab.declared_promotions);
  // With nothing to weigh, the target's value goes back as it is, so an empty list stays a list
  // and undefined stays undefined.
  if (own.length + others.length === 0) return target.declared_promotions;
  // An offer without a definition can't be weighed and is left out. The original goes along as
  // `offer`, to be handed back unchanged at the end.
  const known = (offers: Offers) => offers.flatMap((offer) => (offer.definition ? { offer, ...offer } : []));
  const outlet = getTillOutlet();
  const at = dateNow().toISOString();
  const lines = promoLines([...standingOn(target), ...standingOn(source)].map(factsOf), UNTAXED, at);
  // Weighs a set of offers on the lines of both bills together. A customer on either bill makes
  // the guests members, while the order type is the target's.
  const worthOf = (offers: readonly { definition?: Offers[number]['definition'] }[]) =>
    promotionsOfBill(
      lines,
      offers.flatMap(({ definition }) =>
        definition ? { promotion: definition, couponSatisfied: true } : [],
      ),
      {
        ...promoClock(outlet),
        at,
        online: true,
        isMember: Boolean(target.customer_id || source.customer_id),
        outletId: outlet?.id ?? '',
        paymentMethod: null,
        orderType: target.fulfillment_type ?? '',
      },
    ).result.totalGross;
  return joinOffers(known(own), known(others), ({ definition }) => definition!, worthOf).map(
    ({ offer }) => offer,
  );
}

/** What somebody agreed to for one of them holds for its part. Until the server names it, only this till knows it. */
export function agreedToBoth(target: ActiveOrder, source: ActiveOrder): GivenApproval | undefined {
  const bills = [target, source].map((tab) => ({
    given: tab.discount_approval,
    amount: discountOf(tab),
    base: discountableOf(tab),
  }));
  // The approval on the bill with the larger approved amount comes first and names the approver.
  const [first, second] = bills.flatMap(({ given }) => given ?? []).sort((a, b) => b.amount - a.amount);
  if (!first) return undefined;
  // Amount and base come from the bills as they stand, also from one without an approval: 10,000
  // off 100,000 beside an undiscounted 50,000 gives 10,000 of 150,000.
  return {
    approver_user_id: first.approver_user_id,
    amount: addAmounts(bills.map(({ amount }) => amount)),
    base: addAmounts(bills.map(({ base }) => base)),
    is_sum: first.is_sum || second?.is_sum,
  };
}
