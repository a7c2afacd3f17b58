/*
 * Puts a judged case into words for the door: `verdictText` gives the large one, `membershipText`
 * the line below it. Both take the translation, the locale and the business day from `Spoken`, so
 * they read no clock and the same case gives the same words.
 */
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { Translate } from '../../i18n/translate';
import { clockAt } from '../../kit/format/clock';
import { memberDay } from '../members/memberDay';
import type { JudgedCase } from './judgeCase';

export interface Spoken {
  t: Translate;
  locale: string;
  today: string;
}

/** The one thing that whoever stands there has to see. */
export function verdictText(one: JudgedCase, { t, locale, today }: Spoken): string {
  const { judged, row, lastCheckinAt, className } = one;
  // Asked before the judgement, which may have become `duplicate` through the very check-in that
  // let them in.
  if (one.isInside) return t('mbr.door.says.inside');
  switch (judged) {
    case 'expired': {
      const days = row ? daysBetween(row.ends_on, today) - 1 : 0;
      return days === 1 ? t('mbr.door.says.endedYesterday') : t('mbr.door.says.ended', { n: days });
    }
    case 'not_started':
      return t('mbr.door.says.starts', { date: memberDay(row?.starts_on ?? '', locale) });
    case 'frozen':
      return t('mbr.door.says.frozen', { date: memberDay(frozenUntil(row, today), locale) });
    case 'duplicate':
      return t('mbr.door.says.duplicate', { time: clockAt(lastCheckinAt, locale) });
    case 'no_membership':
      return t(className ? 'mbr.door.says.ok' : 'mbr.door.says.none');
    default:
      return t(`mbr.door.says.${judged}`);
  }
}

/**
 * Both ends belong to the freeze: one from the 3rd until the 10th still holds on the 10th. Days
 * are compared as text, which needs year, month and day in that order. Empty when no freeze covers
 * today.
 */
export const frozenUntil = (row: MembershipRow | null, today: string): string =>
  row?.freezes.find(({ from, until }) => from <= today && today <= until)?.until ?? '';

/** By what they come, and for how long still. */
export function membershipText(one: JudgedCase, { t, locale, today }: Spoken): string {
  const { row, className } = one;
  if (!row) return className ? t('mbr.door.forClass', { kelas: className }) : t('mbr.door.noPlan');
  // Zero stands for a plan without a limit, which gets the number of the visit instead of what is
  // left.
  const limit = row.plan.visits_per_cycle ?? 0;
  const plan = row.plan_name;
  if (row.plan.day_pass) return plan;
  const until = t('mbr.door.planUntil', { plan, date: dayWord(one.until, { t, locale, today }) });
  if (one.judged !== 'ok' && one.judged !== 'duplicate') return until;
  if (limit > 0) return `${until}, ${t('mbr.door.visitsLeft', { n: Math.max(0, limit - one.visits) })}`;
  // `visits` leaves out the one about to come: after 4, whoever may enter now reads 5. Once they
  // are inside or a duplicate, nothing is added.
  const visits = one.visits + (one.judged === 'ok' && !one.isInside ? 1 : 0);
  return `${until}, ${t('mbr.door.visitNo', { n: Math.max(1, visits) })}`;
}

export function dayWord(day: string, { t, locale, today }: Spoken): string {
  if (day === today) return t('mbr.today');
  if (day === addDays(today, 1)) return t('mbr.tomorrow');
  return memberDay(day, locale);
}
