import { periodOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { type ReactNode, useEffect, useState } from 'react';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import type { MonthParams } from '../../api/reports/taxReports';
import { useLocale } from '../../i18n/I18nProvider';
import { monthName } from '../../kit/format/monthName';
import type { ReportId } from '../load/reportIds';
import { type ReportLoad, useReport } from '../load/useReport';
import type { ChosenPeriod } from '../period/chosenPeriod';
import { MonthChoice } from '../period/MonthChoice';
import { OutletChoice, useReportOutlet, useReportOutletName } from '../sales/OutletChoice';
import { useShownToday } from '../sales/shownOutlet';
import { chooseReportMonth, type MonthOf, useHasChosenMonth, useReportMonth } from './openReport';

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
  const locale = useLocale();
  const today = useShownToday();
  const month = useReportMonth(source.monthOf ?? 'tax', today);
  const isChosen = useHasChosenMonth();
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
    // The running month has a day more.
    follows: period.to,
  });
  const { state } = load;
  const isNothing = state.kind === 'data' && state.empty && !state.updating;
  const isPart = useOutlets().length > 1 && outletId !== undefined;
  const looksNew = isNothing && period.preset === 'lastMonth' && !isChosen;
  // biome-ignore lint/correctness/useExhaustiveDependencies: The answer that makes it look so is that of these days.
  useEffect(() => {
    if (!looksNew) return;
    if (!isPart) return setNew(true);
    // Another outlet may have sold something: then this one has nothing to tell, and the month stays.
    let isWanted = true;
    source.fetch({ ...params, outletId: undefined }, period).then(
      (ofAll) => isWanted && source.isEmpty(ofAll) && setNew(true),
      () => undefined,
    );
    return () => {
      isWanted = false;
    };
  }, [looksNew, isPart]);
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
