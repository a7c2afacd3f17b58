/*
 * Gathers the open matters of an outlet from up to four lists on the server and from the course
 * bills that the till holds, and gives them one shape. reload asks for the lists that the outlet's
 * features and the person's rights allow, and replaces the state in one go once all have answered.
 * It is triggered at the start, by signals that members or classes changed, and when the
 * connection returns. At each render, stamps already seen and packages already charged are left
 * out. Course fees come last and aren't touched by reload.
 */
import { checkinNavShown, kartuStempelOn, kelasNavShown } from '@meradin/domain/outlet/serviceFeatures';
import type { KelasAttentionRow } from '@meradin/wire/classes/classes';
import type { MemberAttentionItem } from '@meradin/wire/membership/memberships';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PaketAttentionItem } from '@meradin/wire/packs/packages';
import type { StampAttention } from '@meradin/wire/packs/stampCards';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { createCoalescer } from '../../api/async';
import { fetchClassAttention } from '../../api/classes/classes';
import { fetchMemberAttention } from '../../api/membership/membershipWrites';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { fetchPackagesAttention } from '../../api/packs/packages';
import { fetchStampAttention } from '../../api/packs/stampCards';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { isRefusal } from '../../api/write/refusal';
import { wrongPayment } from '../../courses/payerBills';
import { useCourses } from '../../courses/useCourses';
import { monthName } from '../../kit/format/monthName';
import { useUsesPackages } from '../../packs/usesPackages';
import { allOf } from '../../platform/allOf';
import { useRights } from '../../session/permissions/useCan';
import { wasSeen } from '../../shell/seenMarks';
import { useChargedMatters } from './useChargedMatters';

/** A fee of a course that counts for nobody, or for a month too many. */
interface CourseMatter {
  kind: 'spp_unlinked' | 'spp_paid_twice' | 'spp_paid_off' | 'spp_paid_fee';
  ref_id: string;
  /** Whose page tells more; missing where nobody knows. */
  payer_id?: string;
  about: readonly string[];
  amount_minor: number;
}

/**
 * The tag says which list a row came from: texts and actions branch on it, and a failed read uses
 * it to keep its own rows.
 */
export type Matter =
  | (CourseMatter & { of: 'kursus' })
  | (MemberAttentionItem & { of: 'member' })
  | (PaketAttentionItem & { of: 'paket' })
  | (KelasAttentionRow & { of: 'kelas' })
  | (StampAttention['items'][number] & { of: 'stamp' });

/** A class is ticked person by person, and a queue brings many sales at once. */
const NEWS_MS = 2_000;

/** The mark of a card that somebody has seen: one that owes more since is news again. */
export const stampMark = ({ customer_id, balance }: StampAttention['items'][number]): string =>
  `stamps-missing ${customer_id} ${balance}`;

/**
 * The kind belongs in the key because a ref_id can recur: one customer's id can stand under
 * checkin_duplicate and under checkin_inactive.
 */
export const matterKey = (matter: Matter): string =>
  matter.of === 'stamp'
    ? stampMark(matter)
    : `${matter.kind} ${matter.of === 'paket' ? matter.ref : matter.ref_id}`;

/** What no till could decide, of members, classes and what was paid ahead, and how to read it anew. */
export function useMatters(outlet: Outlet): { matters: readonly Matter[]; reload: () => void } {
  const can = useRights();
  const usesPackages = useUsesPackages(outlet);
  const charged = useChargedMatters(outlet.id);
  const [matters, setMatters] = useState<readonly Matter[]>([]);
  const reload = useCallback(() => {
    const { id } = outlet;
    const sells = can('sales.order.create');
    // Each read ends in a function from the rows known so far to the rows that now hold, because a
    // failed one may have to fall back on the state at the moment it is replaced.
    const lists: Promise<(known: readonly Matter[]) => readonly Matter[]>[] = [];
    // A refusal counts as an answer without rows. Both outcomes are handled here, so one failed
    // list doesn't reject the Promise.all below.
    const read = <Of extends Matter['of'], Row>(of: Of, rows: Promise<readonly Row[]>) =>
      lists.push(
        rows.then(
          (some) => () => some.map((row) => ({ ...row, of }) as unknown as Matter),
          // The others are told all the same. Without a connection, what was known of it stays.
          (failure) => (known) => (isRefusal(failure) ? [] : known.filter((matter) => matter.of === of)),
        ),
      );
    // The order of these calls is the order on screen, whichever answer comes first. A list that
    // is no longer asked for loses its rows.
    if (usesPackages && sells) read('paket', fetchPackagesAttention(id));
    if (checkinNavShown(outlet) && can('member.checkin.record')) read('member', fetchMemberAttention(id));
    if (kelasNavShown(outlet) && can('kelas.enrolment.manage')) read('kelas', fetchClassAttention(id));
    if (kartuStempelOn(outlet) && sells) read('stamp', fetchStampAttention());
    void Promise.all(lists).then((all) => setMatters((known) => all.flatMap((rowsOf) => rowsOf(known))));
  }, [outlet, can, usesPackages]);
  useEffect(() => {
    // Signals go through the coalescer instead of straight to reload, as twenty people ticked off
    // in a class could otherwise mean twenty reads of every list.
    const news = createCoalescer(reload, NEWS_MS);
    news.trigger();
    // A change of outlet or rights makes a new reload, so the old trigger and subscriptions have
    // to end before the next ones start.
    return allOf([
      news.cancel,
      onCatalogStreamSignal('members_changed', news.trigger),
      onCatalogStreamSignal('kelas_changed', news.trigger),
      subscribeOnlineStatus((status) => status === 'online' && news.trigger()),
    ]);
  }, [reload]);
  const fees = useCourseMatters();
  // Filtered at render, not when read: a package matter goes as soon as its ref is on an order,
  // and comes back if that line is taken off.
  const open = matters.filter((matter) => {
    if (matter.of === 'stamp') return !wasSeen(stampMark(matter));
    return matter.of !== 'paket' || !charged.has(matter.ref);
  });
  // The fees are worked out regardless of the right, since a hook can't be called conditionally;
  // only the result is held back.
  return { reload, matters: [...open, ...(can('kursus.billing.adjust') ? fees : [])] };
}

function useCourseMatters(): readonly Matter[] {
  const { unnamed, payers, facts } = useCourses();
  return useMemo(
    () => [
      ...unnamed.map(({ order_item_id: ref_id, order_number, customer_name, amount_minor }) => ({
        of: 'kursus' as const,
        kind: 'spp_unlinked' as const,
        ref_id,
        amount_minor,
        about: [order_number, customer_name],
      })),
      ...payers.flatMap(({ id: payer_id, enrolments }) => {
        // One payment per payer at most: the next wrong one can appear only when this one no
        // longer counts as wrong.
        const wrong = wrongPayment(enrolments);
        if (!wrong) return [];
        const { payment, kind } = wrong;
        const { enrolment, month, order_id, late_fee_over_minor = 0 } = payment;
        // For a fee only the surplus is listed: a payment of 320,000 with a late_fee_over_minor of
        // 20,000 shows 20,000. Other kinds show the whole payment.
        const amount_minor = kind === 'fee' ? late_fee_over_minor : payment.amount_minor;
        // The ref_id joins enrolment, order and month, so the row gets a new key when another
        // payment takes its place.
        return {
          of: 'kursus' as const,
          payer_id,
          amount_minor,
          ref_id: `${enrolment.id} ${order_id} ${month}`,
          kind: `spp_paid_${kind}` as const,
          // The fee was for the month before it was moved.
          about: [enrolment.participant_name, ...(kind === 'fee' ? [] : [monthName(month, facts.locale)])],
        };
      }),
    ],
    [unnamed, payers, facts.locale],
  );
}
