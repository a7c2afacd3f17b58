/*
 * Shares a closed shift's report as the rendered slip with a headline of outlet, date, total and,
 * where it is certain, the cash difference.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { type AppLang, langToLocale } from '../../../i18n/lang';
import type { Translate } from '../../../i18n/translate';
import { type ShareOutcome, shareSlip, slipLines } from '../../../printer/shareSlip';
import { zCashState } from '../../cashCount';
import { renderZReport, type ZReportSlipInput } from './renderZReport';

/** Sends the report as a message: the slip in its own language, the line above it in that of the screen. */
export async function shareClosedZ(
  input: ZReportSlipInput,
  t: Translate,
  screenLang: AppLang,
): Promise<ShareOutcome> {
  const { summary, outletName, provisional } = input;
  // A provisional report or an uncounted drawer has no difference to rely on, so the headline
  // leaves it out.
  const isUnsure = provisional || zCashState(summary) === 'notCounted';
  const headline = zShareHeadline(t, {
    outlet: outletName,
    date: zReportDateLabel(input, langToLocale(screenLang)),
    total: summary.net_sales,
    variance: isUnsure ? null : summary.variance,
  });
  return shareSlip(
    slipLines(() => renderZReport(input)),
    headline,
  );
}

/**
 * A null variance leaves the difference out, while 0 says that the drawer agrees.
 */
export function zShareHeadline(
  t: Translate,
  { outlet, date, total, variance }: { outlet: string; date: string; total: number; variance: number | null },
): string {
  const head = t('share.zHeadline', { outlet, date, total: formatIDR(total) });
  if (variance === null) return head;
  // The words carry the direction, so the amount goes without a sign: -20 000 reads as short by 20
  // 000.
  const amount = formatIDR(Math.abs(variance));
  const difference =
    variance === 0
      ? t('share.variance.even')
      : t(variance < 0 ? 'share.variance.short' : 'share.variance.over', { amount });
  return [head, t('share.zVariance', { variance: difference })].join(' · ');
}

/**
 * Without the fixed zone a device west of UTC would show the day before. `closed_at` is a moment,
 * so it follows the device's zone.
 */
const zReportDateLabel = ({ day, summary }: ZReportSlipInput, locale: string): string =>
  new Date(day ?? summary.closed_at).toLocaleDateString(locale, {
    day: 'numeric',
    month: 'short',
    year: 'numeric',
    // A day alone is midnight in UTC.
    ...(day && { timeZone: 'UTC' }),
  });
