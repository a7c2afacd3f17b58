import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { ZReportSummary } from '../../api/shift/shiftReports';
import type { Translate } from '../../i18n/translate';
import { onOutletWall } from '../../kit/format/clock';
import { wrapText } from '../../printer/escpos';

const two = (value: number) => String(value).padStart(2, '0');

/** "05/03 21:07", by the clock of the outlet; as it came when it is no time. */
function shortTime(time: string): string {
  const at = onOutletWall(time);
  if (Number.isNaN(at.getTime())) return time;
  return `${two(at.getDate())}/${two(at.getMonth() + 1)} ${two(at.getHours())}:${two(at.getMinutes())}`;
}

/** Where the sales of a shift came from that arrived late, and where its own went that did. */
export function lateSaleLines(
  late: ZReportSummary['late_sales'],
  landed: ZReportSummary['landed'],
  t: Translate,
): string[] {
  const lines = (landed ?? []).map(({ count, opened_at }) =>
    t('lateSale.landedTpl', { n: count, when: shortTime(opened_at) }),
  );
  if (!late?.count) return lines;
  const { count, total_minor, cash_minor, float_note_minor, from } = late;
  return [
    t('lateSale.summaryTpl', { n: count, total: formatIDR(total_minor), cash: formatIDR(cash_minor) }),
    ...from.map((source) => t('lateSale.fromTpl', { n: source.count, when: shortTime(source.closed_at) })),
    ...(float_note_minor > 0 ? [t('lateSale.floatNoteTpl', { amount: formatIDR(float_note_minor) })] : []),
    ...lines,
  ];
}

/** Why a count may have found more or less than this shift had moved. */
export const besideLines = (beside: ZReportSummary['beside'] = [], t: Translate): string[] =>
  beside.map(({ cashier_name: name, opened_at, cash_minor }) =>
    t(cash_minor < 0 ? 'lateSale.besideLessTpl' : 'lateSale.besideMoreTpl', {
      name,
      when: shortTime(opened_at),
      amount: formatIDR(Math.abs(cash_minor)),
    }),
  );

export const lateSaleSlipLines = (
  { late_sales, landed, beside }: Pick<ZReportSummary, 'late_sales' | 'landed' | 'beside'>,
  { t }: { t: Translate },
): string =>
  [...lateSaleLines(late_sales, landed, t), ...besideLines(beside, t)]
    .flatMap((line) => wrapText(line))
    .map((row) => `${row}\n`)
    .join('');
