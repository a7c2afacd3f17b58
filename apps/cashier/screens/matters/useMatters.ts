import { kartuStempelOn, kelasOn, memberOn } from '@meradin/domain/outlet/serviceFeatures';
import type { KelasAttentionRow } from '@meradin/wire/classes/classes';
import type { MemberAttentionItem } from '@meradin/wire/membership/memberships';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PaketAttentionItem } from '@meradin/wire/packs/packages';
import type { StampAttention } from '@meradin/wire/packs/stampCards';
import { useCallback, useEffect, useState } from 'react';
import { createCoalescer } from '../../api/async';
import { allOf } from '../../api/cache/createFollower';
import { fetchClassAttention } from '../../api/classes/classes';
import { fetchMemberAttention } from '../../api/membership/membershipWrites';
import { subscribeOnlineStatus } from '../../api/online/onlineStatus';
import { fetchPackagesAttention } from '../../api/packs/packages';
import { fetchStampAttention } from '../../api/packs/stampCards';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import { useUsesPackages } from '../../packs/usesPackages';
import { useRights } from '../../session/permissions/useCan';
import { wasSeen } from '../../shell/seenMarks';
import { useChargedMatters } from './useChargedMatters';

export type Matter =
  | (MemberAttentionItem & { of: 'member' })
  | (PaketAttentionItem & { of: 'paket' })
  | (KelasAttentionRow & { of: 'kelas' })
  | (StampAttention['items'][number] & { of: 'stamp' });

/** A class is ticked person by person, and a queue brings many sales at once. */
const NEWS_MS = 2_000;

/** The mark of a card that somebody has seen: one that owes more since is news again. */
export const stampMark = ({ customer_id, balance }: StampAttention['items'][number]): string =>
  `stamps-missing ${customer_id} ${balance}`;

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
    const lists: Promise<readonly Matter[]>[] = [];
    const read = <Of extends Matter['of'], Row>(of: Of, rows: Promise<readonly Row[]>) =>
      lists.push(rows.then((some) => some.map((row) => ({ ...row, of }) as unknown as Matter)));
    if (usesPackages && sells) read('paket', fetchPackagesAttention(id));
    if (memberOn(outlet) && can('member.checkin.record')) read('member', fetchMemberAttention(id));
    if (kelasOn(outlet) && can('kelas.enrolment.manage')) read('kelas', fetchClassAttention(id));
    if (kartuStempelOn(outlet) && sells) read('stamp', fetchStampAttention());
    Promise.all(lists).then(
      (all) => setMatters(all.flat()),
      // Without a connection there is nothing to decide.
      () => undefined,
    );
  }, [outlet, can, usesPackages]);
  useEffect(() => {
    const news = createCoalescer(reload, NEWS_MS);
    news.trigger();
    return allOf([
      news.cancel,
      onCatalogStreamSignal('members_changed', news.trigger),
      onCatalogStreamSignal('kelas_changed', news.trigger),
      subscribeOnlineStatus((status) => status === 'online' && news.trigger()),
    ]);
  }, [reload]);
  return {
    reload,
    matters: matters.filter((matter) => {
      if (matter.of === 'stamp') return !wasSeen(stampMark(matter));
      return matter.of !== 'paket' || !charged.has(matter.ref);
    }),
  };
}
