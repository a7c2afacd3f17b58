import type { SaldoMonth } from '@meradin/wire/reports/customerReports';
import type { Translate } from '../../i18n/translate';

export interface SaldoLine {
  key: string;
  label: string;
  face: number;
  paid: number;
}

/** From what members had to what they have, with and without what was given on top. */
export function monthLines(
  month: SaldoMonth,
  t: Translate,
  labelOf: (method: string) => string,
): SaldoLine[] {
  const line = (key: string, face: number, paid: number): SaldoLine => ({
    key,
    face,
    paid,
    label: t(`reports.saldo.month.line.${key}`),
  });
  const topUps = month.topups_by_method.map(
    ({ method, paid }): SaldoLine => ({
      key: `topup:${method}`,
      face: paid,
      paid,
      label: t('reports.saldo.month.line.topupVia', { method: labelOf(method) }),
    }),
  );
  return [
    line('opening', month.opening_face, month.opening_paid),
    ...[
      ...topUps,
      line('bonus', month.topup_bonus, 0),
      line('spent', -month.spent, -month.spent_paid),
      line('refunded', month.refunded_to_saldo, month.refunded_paid),
      line('voided', -month.voided_topups, -month.voided_paid),
      line('cashedOut', -month.cashed_out, -month.cashed_out_paid),
      line('adjusted', month.adjusted, month.adjusted_paid),
    ].filter(({ face, paid }) => face !== 0 || paid !== 0),
    line('closing', month.closing_face, month.closing_paid),
  ];
}

/** From here on the central bank wants a licence for money that is good in a single business only. */
export const BI_CLOSED_LOOP_LIMIT_MINOR = 1_000_000_000;

export function biBar(total: number): { percent: number; tone: 'ok' | 'warn' } {
  const percent = Math.min(100, Math.max(0, Math.floor((total * 100) / BI_CLOSED_LOOP_LIMIT_MINOR)));
  return { percent, tone: percent >= 80 ? 'warn' : 'ok' };
}
