import type { SalesSummaryStatus } from '@meradin/wire/reports/salesSummary';
import { apiFetch } from '../../api/http/client';
import type { Translate } from '../../i18n/translate';
import { clockOfMinute } from '../../kit/format/clock';
import { useFetched } from '../../kit/load/useFetched';

/** Null until the server has said whether it sends the sums of a day. */
export const useSalesSummaryStatus = (): SalesSummaryStatus | null =>
  useFetched(() => apiFetch<SalesSummaryStatus>('/v1/sales-summary-settings/status'), []) ?? null;

interface ClosedDay {
  status: SalesSummaryStatus | null;
  /** The day ends with this shift. */
  endOfDay: boolean;
  /** When it ends otherwise, such as "04:00". */
  cutoff: string | null | undefined;
  locale: string;
}

/** When the owner gets the sums of the day; null where nothing sends them. */
export function endOfDaySummaryLine({ status, endOfDay, cutoff, locale }: ClosedDay, t: Translate) {
  if (!status?.live) return null;
  const channels = [
    status.daily_email && t('closeShift.summaryChannel.email'),
    status.daily_whatsapp && t('closeShift.summaryChannel.whatsapp'),
  ].filter(Boolean);
  if (channels.length === 0) return t('closeShift.summaryOff');
  if (status.is_kept) return t('closeShift.summaryKept');
  if (endOfDay) return t('closeShift.summaryNow', { channels: channels.join(' · ') });
  const [, hours = 0, minutes = 0] = /^(\d\d?):(\d\d)/.exec(cutoff ?? '') ?? [];
  return t('closeShift.summaryLater', {
    time: clockOfMinute(Number(hours) * 60 + Number(minutes), locale),
  });
}
