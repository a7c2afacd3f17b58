import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { ReactNode } from 'react';
import type { MonthParams } from '../../api/reports/taxReports';
import { useCurrentLang } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { monthName } from '../../kit/format/monthName';
import type { ReportId } from '../load/reportIds';
import { type ReportLoad, useReport } from '../load/useReport';
import { MonthChoice } from '../period/MonthChoice';
import { OutletChoice, useReportOutlet } from '../sales/OutletChoice';
import { useShownToday } from '../sales/shownOutlet';
import { chooseReportMonth, type MonthOf, useReportMonth } from './openReport';

export interface MonthReport<T> {
  load: ReportLoad<T>;
  outletId: string | undefined;
  /** As far as it has come. */
  period: ReportPeriod;
  /** "November" */
  name: string;
  /** "2026-11", for the names of files. */
  fileMonth: string;
  tools: ReactNode;
}

/** A report of one month, and the choice of it. */
export function useMonthReport<T>(source: {
  id: ReportId;
  fetch: (params: MonthParams, period: ReportPeriod) => Promise<T>;
  isEmpty: (data: T) => boolean;
  /** It never parts the business by outlets. */
  isOfAll?: true;
  monthOf?: MonthOf;
}): MonthReport<T> {
  const locale = langToLocale(useCurrentLang());
  const today = useShownToday();
  const period = useReportMonth(source.monthOf ?? 'tax', today);
  const chosen = useReportOutlet();
  const outletId = source.isOfAll ? undefined : chosen;
  const params = { year: Number(period.from.slice(0, 4)), month: Number(period.from.slice(5, 7)), outletId };
  const load = useReport({
    id: source.id,
    params,
    fetch: () => source.fetch(params, period),
    isEmpty: source.isEmpty,
  });
  return {
    load,
    outletId,
    period,
    name: monthName(period.from, locale),
    fileMonth: period.from.slice(0, 7),
    tools: (
      <>
        <MonthChoice period={period} today={today} onChoose={chooseReportMonth} />
        {!source.isOfAll && <OutletChoice />}
      </>
    ),
  };
}
