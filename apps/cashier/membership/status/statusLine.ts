/*
 * Picks the one membership row that counts at the door and turns its status into a short text,
 * with the member number in front if there is one.
 */
import { memberStatus } from '@meradin/domain/membership/memberStatus';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { Translate } from '../../i18n/translate';
import { memberDay } from '../members/memberDay';
import { lastDayOf, periodOf, pickDoorRow } from '../members/pickDoorRow';

/** How somebody stands, in one line beside their name: "M-0010012 · aktif sampai 28 Jan". */
export function statusLine(
  rows: readonly MembershipRow[],
  { t, locale, today }: { t: Translate; locale: string; today: string },
): string {
  const row = pickDoorRow(rows, today);
  if (!row) return t('mbr.for.status.none');
  const { status, frozenUntil } = memberStatus(periodOf(row), today, 7, row.plan.renew_grace_days ?? 0);
  // A running freeze shows its own end, a coming membership its first day, and otherwise lastDayOf
  // decides from all the rows.
  const end = frozenUntil ?? (status === 'upcoming' ? row.starts_on : lastDayOf(row, rows));
  // A cancelled membership reads like an expired one.
  const text = t(`mbr.for.status.${status === 'cancelled' ? 'expired' : status}`, {
    end: memberDay(end, locale),
  });
  return row.member_no ? `${row.member_no} · ${text}` : text;
}
