import { type PlaceToPay, payersOfPlaces } from '@meradin/domain/classes/payersOfPlaces';
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import { peekClassDays } from '../api/classes/classes';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useOutletMembers } from '../membership/members/useOutletMembers';
import { lastDayOf } from '../packs/packageDay';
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

/**
 * What pays for somebody's place in a class: what they have paid ahead and no other place takes, else this class alone,
 * or nothing where it can be tried. Whether they have tried it before, only the server knows.
 */
export function useClassAccess(session: KelasSession): (customerId: string) => PlaceAccess {
  const outlet = useTillOutlet();
  const { rowsFor } = useOutletMembers(outlet, checkinNavShown(outlet));
  const { lotsFor } = useOutletPackages(outlet);
  return (customerId) => {
    const { id, date, class_item_id: classItemId, outlet_id } = session;
    const memberships = rowsFor(customerId);
    const lots = lotsFor(customerId).filter(({ status }) => status === 'active');
    const others = bookedPlaces(outlet_id, customerId);
    const payers = payersOfPlaces([...others, { id, classItemId, outletId: outlet_id, date }], {
      memberships,
      lots: lots.map((lot) => ({
        ...lot,
        id: lot.lot_id,
        expiresAt: lastDayOf(lot),
        contents: lot.contents.map(({ content_item_id: itemId, sessions_left: sessions }) => ({
          itemId,
          sessions,
        })),
      })),
    });
    const best = payers.get(id);
    if (best?.access === 'member') {
      const { membershipId: membership_id, access } = best;
      const plan = memberships.find((row) => row.id === membership_id)!;
      return { place: { access, membership_id }, paidWith: plan.plan_name, sessionsLeft: null };
    }
    if (best?.access === 'paket') {
      const { lotId: lot_id, access } = best;
      const lot = lots.find((each) => each.lot_id === lot_id)!;
      const content = lot.contents.find(({ content_item_id }) => content_item_id === classItemId)!;
      return { place: { access, lot_id }, paidWith: lot.package_name, sessionsLeft: content.sessions_left };
    }
    return {
      place: { access: session.trial_allowed ? 'trial' : 'drop_in' },
      paidWith: '',
      sessionsLeft: null,
    };
  };
}

/** Of the days that this till knows. */
const bookedPlaces = (outletId: string, customerId: string): PlaceToPay[] =>
  Object.values(peekClassDays(outletId) ?? {})
    .flat()
    .filter(({ status }) => status === 'scheduled')
    .sort((one, other) => one.starts_at.localeCompare(other.starts_at))
    .flatMap(({ date, class_item_id: classItemId, outlet_id: outletId, enrolments }) =>
      enrolments
        .filter(({ customer_id, status }) => customer_id === customerId && status === 'booked')
        .filter(({ access, order_id }) => access !== 'trial' && access !== 'kursus' && !order_id)
        .map(({ id, lot_id, membership_id }) => ({
          id,
          classItemId,
          outletId,
          date,
          wanted: lot_id ?? membership_id,
        })),
    );
