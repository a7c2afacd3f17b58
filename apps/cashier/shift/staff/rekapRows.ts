/*
 * Turns a staff summary into labelled, already formatted rows, which the screen and the printed
 * slip share. People come first, then work without a person, then tips without one. Whether the
 * amounts are earnings or sales is decided once for the whole list.
 */
import type { StaffSummary } from '@meradin/wire/service/staffSums';
import type { Translate } from '../../i18n/translate';
import { fmtColumn, fmtNum } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';

export interface RekapRow {
  key: string;
  label: string;
  value: string;
  /** Nobody earns anything by it yet. */
  isOpen?: boolean;
  /** What the sum is made of. */
  work?: readonly { label: string; value: string }[];
}

/** What everybody did in a shift and what it pays them; without a deal, what came in by their work. */
export function rekapRows(summary: StaffSummary | undefined, t: Translate): RekapRow[] {
  if (!summary) return [];
  const { people, unassigned, unassigned_tips: tips, commission } = summary;
  // Both flags are needed; otherwise no commission may reach a row.
  const pays = commission.shown && commission.configured;
  return [
    ...people.map((person) => {
      // A count of zero yields false and is filtered out, so two services and no goods give "(2
      // layanan)", and neither leaves no brackets at all.
      const work = [
        person.services > 0 && t('payouts.servicesTpl', { n: fmtQty(person.services) }),
        person.goods > 0 && t('payouts.goodsTpl', { n: fmtQty(person.goods) }),
      ].filter(Boolean);
      // When it pays, a missing commission counts as 0 and tips are added: 183,500 + 10,000 =
      // 193,500. Otherwise the value is sales alone, though tips still get their own line below.
      return {
        key: person.id,
        label: `${person.name}${work.length > 0 ? ` (${work.join(', ')})` : ''}`,
        value: fmtColumn(pays ? (person.commission ?? 0) + person.tips : person.sales_minor),
        work: [
          ...person.work.map(({ name, count, commission }) => ({
            label: pays ? `${name} × ${fmtQty(count)}` : name,
            value: pays ? fmtColumn(commission ?? 0) : fmtQty(count),
          })),
          ...(person.tips > 0 ? [{ label: t('payouts.tip'), value: fmtColumn(person.tips) }] : []),
        ],
      };
    }),
    ...(unassigned.lines > 0
      ? [
          {
            key: 'unassigned',
            isOpen: true,
            value: fmtNum(unassigned.total),
            label: t('payouts.unassignedTpl', { n: unassigned.lines }),
          },
        ]
      : []),
    ...(tips.count > 0 ? [{ key: 'tips', label: t('rekap.openTips'), value: fmtNum(tips.total) }] : []),
  ];
}

/**
 * Must test the same two flags as `pays` in `rekapRows`, or the title would promise earnings above
 * sales figures.
 */
export const rekapTitleKey = ({ commission: { shown, configured } }: StaffSummary): string =>
  shown && configured ? 'rekap.earned' : 'rekap.sold';
