import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { PriorClosedShift } from '../../api/shift/shifts';
import type { Translate } from '../../i18n/translate';
import { formatRelative } from '../../kit/format/formatRelative';
import { loadCloseShiftNotice } from '../closeShiftNotice';

export interface VarianceChip {
  tone: 'ok' | 'over' | 'short' | 'uncounted';
  label: string;
}

export interface PriorShiftLine {
  summary: string;
  details: string[];
  chip: VarianceChip;
  /** What became of a close that was sent late. */
  notice: string | null;
}

export function priorShiftRecap(prior: PriorClosedShift, time: string, t: Translate) {
  const { cashier_name: cashier, net_sales_pretax: net } = prior;
  const closer = prior.closed_by_name || cashier;
  const summary = prior.auto_closed
    ? t('shift.priorClosed.recapAutoTpl', { time })
    : closer
      ? t('shift.priorClosed.recapByTpl', { name: closer, time })
      : t('shift.priorClosed.recapAtTpl', { time });
  const namesCashier = cashier && (prior.auto_closed || cashier !== closer);
  const details = [
    ...(namesCashier ? [t('shift.priorClosed.recapCashierTpl', { name: cashier })] : []),
    ...(net === undefined ? [] : [t('shift.priorClosed.netTpl', { amt: formatIDR(net) })]),
  ];
  return { summary, details };
}

export function priorVarianceChip({ auto_closed, variance }: PriorClosedShift, t: Translate): VarianceChip {
  if (auto_closed) return { tone: 'uncounted', label: t('shift.priorClosed.notCounted') };
  if (variance === 0) return { tone: 'ok', label: t('shift.priorClosed.cocok') };
  const amt = formatIDR(Math.abs(variance));
  return variance > 0
    ? { tone: 'over', label: t('shift.priorClosed.overTpl', { amt }) }
    : { tone: 'short', label: t('shift.priorClosed.shortTpl', { amt }) };
}

export function priorShiftLine(prior: PriorClosedShift, t: Translate, locale: string): PriorShiftLine {
  // Stays together where the line wraps.
  const time = formatRelative(prior.closed_at, t, locale).replaceAll(' ', '\u00a0');
  return {
    ...priorShiftRecap(prior, time, t),
    chip: priorVarianceChip(prior, t),
    notice: noticeText(prior.shift_id, t),
  };
}

function noticeText(shiftId: string, t: Translate): string | null {
  const notice = loadCloseShiftNotice(shiftId);
  if (!notice) return null;
  return notice.kind === 'auto_closed'
    ? t('shift.priorClosed.queuedCloseAutoTpl', { amount: formatIDR(notice.countedCash) })
    : t('shift.priorClosed.queuedCloseNeedsPin');
}
