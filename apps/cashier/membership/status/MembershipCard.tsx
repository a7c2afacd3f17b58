/*
 * Lists a member's memberships on their customer page, each with its days, its status and a way to
 * renew. The rows come from useOutletMembers and are narrowed by shownRows; memberStatus and
 * judgedMembership then decide what each row says. Renewing goes through the sellRoad store to the
 * till, while the other actions open MembershipSheet, which refreshes the rows when it is done.
 */
import { judgedMembership } from '@meradin/domain/membership/judgedMembership';
import { memberStatus } from '@meradin/domain/membership/memberStatus';
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { addDays, businessToday, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { useState } from 'react';
import { View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { MemberCardProps } from '../../customers/book/memberCards';
import { PaidAheadRow } from '../../customers/book/PaidAheadRow';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { lastDayOf, periodOf } from '../members/pickDoorRow';
import { useOutletMembers } from '../members/useOutletMembers';
import { sellRoad } from '../sale/sellRoad';
import { useRenewal } from '../sale/useRenewal';
import { MembershipSheet } from './MembershipSheet';

/**
 * Used twice: as the threshold given to memberStatus, and for marking a row as urgent.
 */
const URGENT_DAYS = 7;

/** On a member's page: how long they may still come, and what can be done about it. */
export function MembershipCard({ member }: MemberCardProps) {
  const t = useT();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const isOn = checkinNavShown(outlet);
  // isOn is passed in because a hook can't be skipped: the early return has to wait until all
  // hooks have run.
  const { rowsFor, clock, refresh } = useOutletMembers(outlet, isOn);
  const renewalOf = useRenewal();
  const toast = useToast();
  const sell = useStore(sellRoad);
  const [open, setOpen] = useState<string | null>(null);
  const today = businessToday(clockNow(), clock);
  const rows = shownRows(rowsFor(member.id), today);
  // Only the id is kept in state, so after a refresh the sheet gets the new row, and it disappears
  // if that row is no longer shown.
  const opened = rows.find(({ id }) => id === open);
  if (!isOn || rows.length === 0) return null;
  const renew = (planItemId: string) => {
    const plan = renewalOf(planItemId);
    // The customer is taken to the till even when no single plan fits; the toast then asks for one
    // to be chosen.
    sell?.({ customerId: member.id, name: member.name }, plan);
    if (!plan) toast.show(t('mbr.choosePlan'), { wrap: true });
  };
  /** As the door says it: visits of an earlier month don't count any more. */
  const visitsText = (row: MembershipRow, day: string, end: string) => {
    const { visitsUsed, visitsPerCycle: limit } = judgedMembership(row, day);
    // With a limit, n is what is left and never less than 0: 14 visits used of 12 give 0. Without
    // one, n is the number of visits used.
    return limit > 0
      ? t('mbr.card.left', { end, n: Math.max(0, limit - visitsUsed) })
      : t('mbr.card.until', { end, n: visitsUsed });
  };
  return (
    <View>
      {rows.map((row) => {
        const { status, frozenUntil } = memberStatus(periodOf(row), today, URGENT_DAYS, 0);
        const isUpcoming = status === 'upcoming';
        // Before it starts, a membership shows the length of its own period; after that, what is
        // left from today.
        const days = daysBetween(isUpcoming ? row.starts_on : today, row.ends_on);
        const isOver = status === 'expired';
        const end = dayLabel(row.ends_on, locale);
        // The order matters: a freeze is told before anything else, and visits only for a
        // membership that is neither over nor still to come.
        const about = frozenUntil
          ? t('mbr.for.status.frozen', { end: dayLabel(frozenUntil, locale) })
          : isOver
            ? t('mbr.for.status.expired', { end })
            : isUpcoming
              ? t('mbr.for.status.upcoming', { end: dayLabel(row.starts_on, locale) })
              : visitsText(row, today, end);
        // A row with a seq below 0 has no sheet to open, so it gets neither onOpen nor the button
        // for more; renewing stays possible. Day passes can't be renewed.
        return (
          <PaidAheadRow
            key={row.id}
            figure={isOver ? 0 : days}
            unit={t(isUpcoming ? 'mbr.card.days' : 'mbr.card.daysLeft')}
            title={row.plan_name}
            about={row.member_no ? `${about} · ${row.member_no}` : about}
            isUrgent={daysBetween(today, lastDayOf(row, rows)) <= URGENT_DAYS}
            onOpen={row.seq < 0 ? undefined : () => setOpen(row.id)}
          >
            {row.seq >= 0 && (
              <IconButton icon={I.More} label={t('mbr.card.more')} onPress={() => setOpen(row.id)} />
            )}
            {sell && !row.plan.day_pass && (
              <GhostButton onPress={() => renew(row.plan_item_id)}>{t('mbr.door.act.renew')}</GhostButton>
            )}
          </PaidAheadRow>
        );
      })}
      {opened && (
        <MembershipSheet
          row={opened}
          today={today}
          onDone={() => {
            refresh();
            setOpen(null);
          }}
          onClose={() => setOpen(null)}
        />
      )}
    </View>
  );
}

/** What runs or is to come, else what ended last. */
function shownRows(rows: readonly MembershipRow[], today: string): MembershipRow[] {
  // Dates written as year-month-day sort as text in calendar order, so the last element is the one
  // that ends latest.
  const standing = rows
    .filter(({ cancelled }) => !cancelled)
    .toSorted((a, b) => a.ends_on.localeCompare(b.ends_on));
  // The last day itself still counts as running.
  const current = standing.filter(({ ends_on }) => ends_on >= today);
  const last = standing.at(-1);
  // Only when nothing is current does the latest one stand in, for up to 90 days: on 2027-04-01,
  // one that ended on 2027-01-01 is shown, and one from the day before is not. With an empty list
  // the card draws nothing.
  return current.length > 0 ? current : last && last.ends_on >= addDays(today, -90) ? [last] : [];
}
