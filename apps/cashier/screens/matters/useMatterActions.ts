/*
 * Turns each matter into the buttons beside it and into what they do. Work that settles a matter
 * goes through settle, which then has the list read anew; other buttons lead to the order, the
 * bills, a member's page or a class, and call onLeave first so that a sheet over the screen can
 * close. What needs a sheet of the list itself is handed back through choosePerson and showSale,
 * and the customer picked there returns through giveTo. Items and plans come from what the till
 * already holds, so a button can be missing when the catalogue lacks the item.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { reviewClassMatter } from '../../api/classes/classes';
import { dateNow } from '../../api/http/serverClock';
import { peekMemberships } from '../../api/membership/memberships';
import { ownMembership, reviewMemberMatter } from '../../api/membership/membershipWrites';
import { resolveOverdraw, setPackageOwner } from '../../api/packs/packages';
import { newClientEventId } from '../../api/write/clientEventId';
import type { ItemChoice } from '../../cart/newLine';
import { askedFor } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { requestedClass } from '../../classes/classState';
import { requestedPayer } from '../../courses/payRoad';
import { requestMember } from '../../customers/book/memberRequest';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { pickDoorRow } from '../../membership/members/pickDoorRow';
import { useRenewal } from '../../membership/sale/useRenewal';
import type { SaleRef } from '../../reports/frame/BehindRow';
import { useGuarded } from '../../session/approval/useGuarded';
import { openView } from '../../shell/currentView';
import { markSeen } from '../../shell/seenMarks';
import { sellAtDoor } from '../checkin/sellAtDoor';
import { type Matter, stampMark } from './useMatters';

interface Roads {
  reload: () => void;
  onLeave: () => void;
  choosePerson: (matter: Matter) => void;
  showSale: (sale: SaleRef) => void;
}

type Action = { label: string; press: () => void };

/** What somebody renews, as the door would say it. */
function planOf(outlet: Outlet, customerId: string | null | undefined): string | undefined {
  // Nothing is fetched: while no memberships are held, own is undefined, and the empty list below
  // yields no plan.
  const own = peekMemberships(outlet.id)?.rows.filter(({ customer_id }) => customer_id === customerId);
  // The day is the outlet's business day, so the same instant can fall on different days for two
  // outlets.
  return pickDoorRow(own ?? [], businessToday(dateNow(), outletClock(outlet)))?.plan_item_id;
}

/** What can be done about each matter, the most likely last. */
export function useMatterActions(outlet: Outlet, { reload, onLeave, choosePerson, showSale }: Roads) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const renewalOf = useRenewal();
  const waive = useGuarded('paket.lot.adjust', { title: t('matters.waive'), requireOnline: true });
  const { attempt } = useAttempt({ inToast: true });
  const settle = (work: () => Promise<unknown>) => attempt(work).then(reload);
  // Takes a customer, and the item if the catalogue has it, to the sale. Without a customer id
  // nothing happens, not even onLeave; with an unknown item the customer is still passed on. The
  // toast about an order put aside appears only if sellAtDoor reports one.
  const sell = (
    customer: { id?: string | null | undefined; name?: string | undefined },
    itemId?: string | null,
    choice?: ItemChoice,
  ) => {
    if (!customer.id) return;
    const person = { customerId: customer.id, name: customer.name ?? '' };
    const item = itemId ? knownItemsById.get(itemId) : undefined;
    onLeave();
    if (sellAtDoor(outlet, person, item, choice)) toast.show(t('till.putAside'));
  };
  const seen = (work: () => Promise<unknown>, label = t('matters.seen')): Action => ({
    label,
    press: () => void settle(work),
  });

  // The order of the tests matters: matters without an owner are taken out before the branches for
  // members and packages, which would offer other buttons than the choice of a person.
  const actionsOf = (matter: Matter): readonly Action[] => {
    // No server row is reviewed here: the mark is set, and the reload makes useMatters filter by
    // it again. A card marked at -2 shows up again at -3.
    if (matter.of === 'stamp') return [seen(async () => markSeen(stampMark(matter)))];
    if (matter.of === 'kelas') return classActions(matter);
    if (matter.of === 'kursus') {
      const show = () => {
        onLeave();
        // Set before the view opens, and to null if the payer isn't known, so that one requested
        // earlier doesn't linger.
        requestedPayer.set(matter.payer_id ?? null);
        openView('tagihan');
      };
      return [{ label: t('matters.showBills'), press: show }];
    }
    if (matter.kind === 'member_unowned' || matter.kind === 'no_owner') {
      return [{ label: t('matters.choose'), press: () => choosePerson(matter) }];
    }
    const { customer_id: id, customer_name: name } = matter;
    if (matter.of === 'member') {
      const renew = {
        label: t('mbr.door.act.renew'),
        // The plan is looked up at the press, not when the button is drawn, so memberships that
        // arrived in between count.
        press: () => sell({ id, name }, renewalOf(planOf(outlet, id))?.id),
      };
      // Both this and isOff require a customer id, which is why id! holds in show.
      const isOut = matter.kind === 'checkin_inactive' && id;
      // Their page moves the dates, if the customer was promised other ones.
      const isOff = matter.kind === 'member_till_dates_differ' && id;
      const show = {
        label: t('matters.showMember'),
        press: () => {
          onLeave();
          void requestMember(id!);
          openView('member-bon');
        },
      };
      return [seen(() => reviewMemberMatter(matter)), ...(isOut ? [renew] : []), ...(isOff ? [show] : [])];
    }
    const item = matter.item_id ? knownItemsById.get(matter.item_id) : undefined;
    const reason = t('matters.waive');
    // What the customer would be asked for, not the bare price: 125,000 with 10 percent service
    // charge reads 137.500.
    const amount = item && fmtNum(askedFor(item, item.unit_price_minor));
    const about = [name, item && pickName(item, locale), amount, matter.order_number];
    const letGo = () =>
      void waive.run(
        (approval) => {
          // Made inside the run, so each run that gets this far has an id of its own. An empty
          // approval token is passed on as undefined.
          const body = { client_event_id: newClientEventId(), reason };
          return settle(() => resolveOverdraw(matter.ref, body, approval?.token || undefined));
        },
        { subtitle: about.filter(Boolean).join(' · ') },
      );
    // What was used without having been paid ahead is paid as usual.
    const charge = item && {
      label: t('matters.charge', { amount: amount! }),
      // The ref goes along on the line, where useChargedMatters finds it and hides the matter, so
      // this list can't charge it twice while the line stands.
      press: () => sell({ id, name }, item.id, { paketCharge: matter.ref }),
    };
    // Either can be missing: charging needs a known item and a customer. Where waiving isn't
    // offered either, the row has no button at all.
    return [...(waive.isOffered ? [{ label: reason, press: letGo }] : []), ...(charge && id ? [charge] : [])];
  };

  const classActions = (matter: Matter & { of: 'kelas' }): readonly Action[] => {
    const { kind, ref_id, count, order, class_session_id: id, date } = matter;
    const about = { outlet_id: outlet.id, kind, ref_id, count };
    const showClass = () => {
      onLeave();
      requestedClass.set({ id, date });
      openView('jadwal');
    };
    // A matter tied to an order leads to that sale, which opens over the list; without one, the
    // till goes to the class on its day.
    return [
      seen(
        () => reviewClassMatter({ ...about, client_event_id: newClientEventId() }),
        // Nobody is asked for that money again.
        kind === 'class_dropin_unpaid' ? t('matters.waive') : undefined,
      ),
      order
        ? {
            label: t('matters.showSale'),
            press: () => showSale({ id: order.id, opened_at: order.opened_at, outlet_id: outlet.id }),
          }
        : { label: t('matters.showClass'), press: showClass },
    ];
  };

  // Only members and packages can be given an owner; for other matters nothing is written.
  const giveTo = (matter: Matter, customer_id: string) => {
    const body = { client_event_id: newClientEventId(), customer_id };
    if (matter.of === 'member') void settle(() => ownMembership(matter.ref_id, body));
    if (matter.of === 'paket') void settle(() => setPackageOwner(matter.ref, body));
  };
  return { actionsOf, giveTo };
}
