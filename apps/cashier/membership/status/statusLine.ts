import { memberStatus } from '@meradin/domain/membership/memberStatus';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { Translate } from '../../i18n/translate';
import { memberDay } from '../members/memberDay';
import { periodOf } from '../members/pickDoorRow';

/** How somebody stands, in one line beside their name: "M-0010012 · aktif sampai 28 Jan". */
export function statusLine(
  rows: readonly MembershipRow[],
  { t, locale, today }: { t: Translate; locale: string; today: string },
): string {
  const latest = rows
    .filter(({ cancelled }) => !cancelled)
    .reduce<MembershipRow | null>((best, row) => (best && best.ends_on >= row.ends_on ? best : row), null);
  if (!latest) return t('mbr.for.status.none');
  const { renew_grace_days } = latest.plan;
  const { status, frozenUntil } = memberStatus(periodOf(latest), today, 7, renew_grace_days ?? 0);
  const end = frozenUntil ?? (status === 'upcoming' ? latest.starts_on : latest.ends_on);
  const text = t(`mbr.for.status.${status === 'cancelled' ? 'expired' : status}`, {
    end: memberDay(end, locale),
  });
  return latest.member_no ? `${latest.member_no} · ${text}` : text;
}
