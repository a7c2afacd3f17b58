import type { SalesSummaryStatus } from '@meradin/wire/reports/salesSummary';
import { useEffect, useState } from 'react';
import { apiFetch } from '../../api/http/client';
import type { Translate } from '../../i18n/translate';
import { clockOfMinute } from '../../kit/format/clock';

/** Null until the server has said whether it sends the sums of a day. */
export function useSalesSummaryStatus(): SalesSummaryStatus | null {
  const [status, setStatus] = useState<SalesSummaryStatus | null>(null);
  useEffect(() => {
    let isWanted = true;
    apiFetch<SalesSummaryStatus>('/v1/sales-summary-settings/status').then(
      (answer) => isWanted && setStatus(answer),
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, []);
  return status;
}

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
