/*
 * Turns entries of the spending ledger into the words shown for them. The hook gathers
 * translation, locale, expense categories and the outlet's UTC offset, and `textsOf` closes over
 * these to return a set of plain functions. Those can be called per entry without any hooks.
 */
import { useMemo } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import type { PengeluaranEntry } from '../../api/shift/spending';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';
import { outletDayTime } from '../../kit/format/days';
import { purposeLabel } from '../../shift/movements/purposes';
import { useExpenseCategories } from '../../shift/movements/useExpenseCategories';

interface TextSources {
  t: Translate;
  locale: string;
  categories: ReturnType<typeof useExpenseCategories>;
  offset: number;
}

/** How a line of the ledger reads. */
export function useSpendingTexts(outletId: string | undefined) {
  const t = useT();
  const locale = useLocale();
  const categories = useExpenseCategories();
  const offset = outletUtcOffsetMin(outletId ?? '');
  // The returned functions keep their identity until one of the four sources changes, so callers
  // can list them as dependencies.
  return useMemo(() => textsOf({ t, locale, categories, offset }), [t, locale, categories, offset]);
}

function textsOf({ t, locale, categories, offset }: TextSources) {
  const timeOf = (at: string) => fmtWall(Date.parse(at), offset, locale);
  const dayTimeOf = (at: string) => outletDayTime(at, offset, locale);
  // The kind is asked first: a `till_rest` entry reads as such whatever its `money_source` is.
  const sourceOf = ({ kind, money_source }: PengeluaranEntry) =>
    kind === 'till_rest'
      ? t('pgFix.rest')
      : t(money_source === 'drawer' ? 'pgFix.drawer' : `expense.source.${money_source}`);
  return {
    timeOf,
    dayTimeOf,
    dayOf: (day: string) => dayLabel(day, locale),
    sourceOf,
    labelOf: (entry: Pick<PengeluaranEntry, 'purpose'>) => purposeLabel(entry.purpose, categories, t),
    /** `withDay` where no heading says it. */
    aboutOf(entry: PengeluaranEntry, withDay: boolean): string {
      const { voided, voided_at, voided_by_name = '', void_reason = '' } = entry;
      // A voided entry tells who voided it, when and why, in place of its usual line. Without
      // `voided_at` it falls through to the usual line.
      if (voided && voided_at) {
        const who = t('pgFix.voidedByTpl', { name: voided_by_name, time: timeOf(voided_at) });
        return [who, void_reason].filter(Boolean).join(' · ');
      }
      const day = withDay ? dayLabel(entry.day, locale) : '';
      // An entry with `written_at` never shows the clock time of `at`: it gets the day, or nothing
      // when `withDay` is false. Other entries get day and time, or the time alone. An empty part
      // is dropped by the filter below, so no stray separator is left.
      const when = entry.written_at ? day : withDay ? dayTimeOf(entry.at) : timeOf(entry.at);
      return [when, sourceOf(entry), entry.actor_name].filter(Boolean).join(' · ');
    },
  };
}

export type SpendingTexts = ReturnType<typeof textsOf>;
