import { periodOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { type ReactNode, useEffect, useState } from 'react';
import type { MonthParams } from '../../api/reports/taxReports';
import { useCurrentLang } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { monthName } from '../../kit/format/monthName';
import type { ReportId } from '../load/reportIds';
import { type ReportLoad, useReport } from '../load/useReport';
import type { ChosenPeriod } from '../period/chosenPeriod';
import { MonthChoice } from '../period/MonthChoice';
import { OutletChoice, useReportOutlet, useReportOutletName } from '../sales/OutletChoice';
import { useShownToday } from '../sales/shownOutlet';
import { chooseReportMonth, hasChosenMonth, type MonthOf, useReportMonth } from './openReport';

export interface MonthReport<T> {
  load: ReportLoad<T>;
  outletId: string | undefined;
  /** Whose figures the file has; undefined where there is only one outlet. */
  outletName: string | undefined;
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
  const month = useReportMonth(source.monthOf ?? 'tax', today);
  // A business that has just begun has nothing to tell of last month.
  const [isNew, setNew] = useState(false);
  const period = isNew ? periodOf('month', today)! : month;
  const chosen = useReportOutlet();
  const outletId = source.isOfAll ? undefined : chosen;
  const outletName = useReportOutletName();
  const params = { year: Number(period.from.slice(0, 4)), month: Number(period.from.slice(5, 7)), outletId };
  const load = useReport({
    id: source.id,
    params,
    fetch: () => source.fetch(params, period),
    isEmpty: source.isEmpty,
  });
  const { state } = load;
  const isNothing = state.kind === 'data' && state.empty && !state.updating;
  useEffect(() => {
    if (isNothing && period.preset === 'lastMonth' && !hasChosenMonth()) setNew(true);
  }, [isNothing, period.preset]);
  const choose = (chosen: ChosenPeriod) => {
    chooseReportMonth(chosen);
    setNew(false);
  };
  return {
    load,
    outletId,
    outletName: source.isOfAll ? undefined : outletName,
    period,
    name: monthName(period.from, locale),
    fileMonth: period.from.slice(0, 7),
    tools: (
      <>
        <MonthChoice period={period} today={today} onChoose={choose} />
        {!source.isOfAll && <OutletChoice />}
      </>
    ),
  };
}
