/*
 * Turns the shared choice of days and outlet into a loaded report, the controls that change it,
 * and the words for its file. The days come from the store in `openReport`, so a choice made here
 * holds for other reports too. A new choice changes the params given to `useReport`, and the same
 * `from` and `to` go into the file's name.
 */
import { businessToday, daysBetween, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { ReactNode } from 'react';
import type { DaysParams } from '../../api/reports/daysQuery';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useMinuteNow } from '../../sync/useMinuteNow';
import type { ReportId } from '../load/reportIds';
import { type ReportLoad, useReport } from '../load/useReport';
import { formatReportWindow } from '../period/formatReportWindow';
import { PeriodBar } from '../period/PeriodBar';
import { OutletChoice, useReportOutlet, useReportOutletName } from '../sales/OutletChoice';
import { useShownOutlet } from '../sales/shownOutlet';
import { chooseReportDays, useReportDays } from './openReport';

export interface DaysReport<T> {
  load: ReportLoad<T>;
  period: ReportPeriod;
  outletId: string | undefined;
  tools: ReactNode;
  file: { period: string; days: string; outlet: string | undefined };
}

/** Where some days have nothing to tell, more of them may. */
const MORE_DAYS = [7, 30, 90] as const;

/**
 * Presets with a text under `reports.period`; a period with another preset, or none, is written
 * out by its dates.
 */
const PRESETS = ['today', 'yesterday', 'week', '7', '30', '90', 'month', 'lastMonth'] as const;

/** A report of some days, and the choice of them. */
export function useDaysReport<T>(source: {
  id: ReportId;
  fetch: (params: DaysParams) => Promise<T>;
  isEmpty: (data: T) => boolean;
  /** It tells of one outlet, never of all together. */
  isOfOne?: boolean;
  /** What else the answer depends on. */
  more?: object;
}): DaysReport<T> {
  const t = useT();
  const locale = useLocale();
  const shown = useShownOutlet();
  // Follows the minute and the shown outlet's clock, so the period can move on while the screen
  // stays open.
  const today = businessToday(useMinuteNow(true), outletClock(shown));
  const period = useReportDays(today);
  const chosen = useReportOutlet();
  const outletId = source.isOfOne ? shown?.id : chosen;
  const { from, to } = period;
  // `source.more` joins the params of the load but is not handed to `fetch`, which has to bring
  // those values itself.
  const params = { from, to, outletId };
  const load = useReport({
    id: source.id,
    params: { ...params, ...source.more },
    fetch: () => source.fetch(params),
    isEmpty: source.isEmpty,
  });
  const outletName = useReportOutletName();
  // The first step longer than the present span: 7 leads to 30, and from 90 on there is no button.
  const more = MORE_DAYS.find((days) => days > daysBetween(from, to));
  const preset = PRESETS.find((each) => each === period.preset);
  // An `isOfOne` report names the shown outlet, whose figures it has, but just where
  // `useReportOutletName` gives a name at all.
  return {
    load: {
      ...load,
      emptyLead: more && (
        <GhostButton icon={I.Calendar} onPress={() => chooseReportDays(`${more}`)}>
          {t('reports.seeDaysTpl', { n: more })}
        </GhostButton>
      ),
    },
    period,
    outletId,
    tools: (
      <>
        <PeriodBar period={period} today={today} onChoose={chooseReportDays} />
        <OutletChoice isOfOne={source.isOfOne} />
      </>
    ),
    file: {
      period: preset
        ? t(`reports.period.${preset}`).toLocaleLowerCase(locale)
        : formatReportWindow(from, to, locale),
      days: `${from}_${to}`,
      outlet: outletName && source.isOfOne ? shown?.name : outletName,
    },
  };
}
