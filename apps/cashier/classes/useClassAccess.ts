import { classMembership } from '@meradin/domain/classes/classMembership';
import { kelasProposeAccess } from '@meradin/domain/classes/classRules';
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useOutletMembers } from '../membership/members/useOutletMembers';
import { useOutletPackages } from '../packs/useOutletPackages';
import type { NewPlace } from './classWrites';

export interface PlaceAccess {
  place: Pick<NewPlace, 'access' | 'membership_id' | 'lot_id'>;
  paidWith: string;
  sessionsLeft: number | null;
}

/** What paid for a place, as the till calls it. */
export function usePaidWith(): (place: KelasEnrolment) => string {
  const outlet = useTillOutlet();
  const { rowsFor } = useOutletMembers(outlet, checkinNavShown(outlet));
  const { lotsFor } = useOutletPackages(outlet);
  return ({ customer_id, lot_id, membership_id, paid_with }) =>
    (lot_id && lotsFor(customer_id).find((lot) => lot.lot_id === lot_id)?.package_name) ||
    (membership_id && rowsFor(customer_id).find(({ id }) => id === membership_id)?.plan_name) ||
    paid_with;
}

/** What pays for somebody's place in a class: what they have paid ahead, else this class alone. */
export function useClassAccess(session: KelasSession): (customerId: string) => PlaceAccess {
  const outlet = useTillOutlet();
  const { rowsFor } = useOutletMembers(outlet, checkinNavShown(outlet));
  const { lotsFor } = useOutletPackages(outlet);
  return (customerId) => {
    const { date, class_item_id: classItemId } = session;
    const rows = rowsFor(customerId);
    const lots = lotsFor(customerId).filter(({ status }) => status === 'active');
    const isNew = rows.length === 0 && lots.length === 0;
    const [best] = kelasProposeAccess({
      classItemId,
      date,
      trialAllowed: session.trial_allowed,
      trialUsed: !isNew,
      memberships: rows.map((row) => classMembership(row, date)),
      lots: lots.map((lot) => ({
        id: lot.lot_id,
        expiresAt: lot.expires_at?.slice(0, 10) ?? null,
        contents: lot.contents.map(({ content_item_id: itemId, sessions_left: sessions }) => ({
          itemId,
          sessions,
        })),
      })),
    });
    if (best?.access === 'member') {
      const { membershipId: membership_id, access } = best;
      const plan = rows.find(({ id }) => id === membership_id)!;
      return { place: { access, membership_id }, paidWith: plan.plan_name, sessionsLeft: null };
    }
    if (best?.access === 'paket') {
      const { lotId: lot_id, access } = best;
      const lot = lots.find((each) => each.lot_id === lot_id)!;
      const content = lot.contents.find(({ content_item_id }) => content_item_id === classItemId)!;
      return { place: { access, lot_id }, paidWith: lot.package_name, sessionsLeft: content.sessions_left };
    }
    return { place: { access: best?.access ?? 'drop_in' }, paidWith: '', sessionsLeft: null };
  };
}
