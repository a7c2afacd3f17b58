/*
 * Lists what each cashier took in the chosen days, with their share of the whole and the change
 * against the days before. useCard brings the rows, staffFacts does the sums, and CardRow gets the
 * facts as its children. Which row is open is the only state kept here.
 */
import type { DashboardStaff, StaffSales } from '@meradin/wire/reports/dashboard';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchDashboardStaff } from '../../api/reports/dashboard';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { SubText, Text } from '../../kit/text/Text';
import type { ComparisonLine } from '../../reports/cards/Comparison';
import { money } from '../../reports/sales/bestSellers';
import { CardRow } from './CardRow';
import { MissedCard } from './MissedCard';
import { RowsCard } from './RowsCard';
import { changeInPercent, isWorthALook, percentOf, staffFacts } from './staffFacts';
import { type CardSource, useCard } from './useCard';

/**
 * More can go back than was sold, so an amount may be below zero: -5000 is formatted as 5000 and
 * gets its minus in front.
 */
const amountOf = (amount: number) => (amount < 0 ? `−${fmtNum(-amount)}` : fmtNum(amount));

/**
 * 80.000 after 100.000 gives -20, shown as ↓ 20% in the tone for down. No line is drawn for null,
 * where nothing was sold before, nor for 0: 100.400 after 100.000 rounds to no change.
 */
function changeOf({ paid_minor, previous_paid_minor }: StaffSales): ComparisonLine | null {
  const percent = changeInPercent(paid_minor, previous_paid_minor);
  if (!percent) return null;
  const isMore = percent > 0;
  return { text: `${isMore ? '↑' : '↓'} ${Math.abs(percent)}%`, tone: isMore ? 'up' : 'down' };
}

/** Who sold how much, and whether that is more than before; a tap tells how it came to that. */
export function StaffCard({ source, before }: { source: CardSource; before: string }) {
  const t = useT();
  const load = useCard<DashboardStaff>('dashboardStaff', source, fetchDashboardStaff);
  // One id for the whole card, so opening a row closes the one that was open, and a second tap on
  // the same row sets null.
  const [openId, setOpen] = useState<string | null>(null);
  const { data } = load;
  if (!data) return <MissedCard title={t('dasbor.staff.title')} load={load} />;
  if (data.rows.length === 0) return null;
  // Refunds can bring this to zero or below. No share is worked out then, neither in the row nor
  // in its facts, as percentOf divides by it. A cashier alone on the card gets no share in the row
  // either, since it could only be the whole.
  const total = data.rows.reduce((sum, { paid_minor }) => sum + paid_minor, 0);
  return (
    <RowsCard testID="dasbor-staff" title={t('dasbor.staff.title')} unit={t('dasbor.staff.sold')}>
      {data.rows.map((row, index) => {
        const isOpen = row.user_id === openId;
        return (
          <CardRow
            key={row.user_id}
            testID={`dasbor-staff-row-${row.user_id}`}
            name={row.name}
            {...(total > 0 &&
              data.rows.length > 1 && {
                more: t('dasbor.staff.shareTpl', { share: percentOf(row.paid_minor, total) }),
              })}
            value={amountOf(row.paid_minor)}
            change={changeOf(row)}
            isMarked={isWorthALook(row)}
            isFirst={index === 0}
            isOpen={isOpen}
            onPress={() => setOpen(isOpen ? null : row.user_id)}
          >
            <Facts row={row} total={total} before={before} />
          </CardRow>
        );
      })}
    </RowsCard>
  );
}

/**
 * The label serves as key, so no two facts of a row may have the same one; that goes for the name
 * of the days before as well, which comes from outside.
 */
function Facts({ row, total, before }: { row: StaffSales; total: number; before: string }) {
  const t = useT();
  return (
    <View style={styles.facts}>
      {staffFacts(row, { total, before, amount: money, t }).map(([label, value]) => (
        <View key={label} style={styles.fact}>
          <SubText style={styles.text}>{label}</SubText>
          <Text style={styles.text}>{value}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { gap: 4, paddingBottom: 12 },
  fact: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  text: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
