import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { dayLabel } from '../kit/dates/dayLabel';
import { listNames } from '../kit/format/listNames';
import { fmtNum } from '../kit/format/money';
import { monthName } from '../kit/format/monthName';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { SaleRef } from '../reports/frame/BehindRow';
import { PaidMonthSheet } from './PaidMonthSheet';
import type { PaidMonth } from './payerBills';
import type { Courses } from './useCourses';

const SHOWN = 6;

/** What a family has paid, the latest month first. A tap says that another month was meant. */
export function PaidMonths(props: {
  payments: readonly PaidMonth[];
  courses: Pick<Courses, 'facts' | 'reload'>;
  mayAdjust: boolean;
  showSale: (sale: SaleRef) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [opened, open] = useState<Together | null>(null);
  if (props.payments.length === 0) return null;
  return (
    <View>
      <SubText style={styles.label}>{t('tagihan.paid')}</SubText>
      {together(props.payments)
        .slice(0, SHOWN)
        .map((payments) => {
          const [{ month, order_id, paid_on, is_settled }] = payments;
          const names = payments.map(({ enrolment }) => enrolment.participant_name);
          const about = `${listNames(names, locale)}, ${dayLabel(paid_on, locale)}`;
          const mayMove = props.mayAdjust && !is_settled;
          return (
            <Press
              key={`${month} ${order_id} ${is_settled}`}
              disabled={!mayMove}
              onPress={() => open(payments)}
              style={[styles.row, { borderColor: theme.rowRule }]}
            >
              <View style={styles.what}>
                <Text style={styles.month}>{monthName(month, locale)}</Text>
                <SubText style={styles.small}>
                  {about}
                  {is_settled && ` · ${t('tagihan.isSettled')}`}
                </SubText>
              </View>
              <SubText style={styles.amount}>
                {fmtNum(payments.reduce((sum, { amount_minor }) => sum + amount_minor, 0))}
              </SubText>
              {mayMove && <I.Pencil size={16} color={theme.textSub} />}
            </Press>
          );
        })}
      {opened && (
        <PaidMonthSheet
          payments={opened}
          courses={props.courses}
          showSale={props.showSale}
          onClose={() => open(null)}
        />
      )}
    </View>
  );
}

type Together = [PaidMonth, ...PaidMonth[]];

/** What was paid on one day for the same month, for all children. */
function together(payments: readonly PaidMonth[]): Together[] {
  const rows = new Map<string, Together>();
  for (const payment of payments) {
    const { month, order_id, paid_on, is_settled = false, enrolment } = payment;
    // Those from before this till have no bill in common.
    const key = `${month} ${paid_on} ${order_id === enrolment.id ? '' : order_id} ${is_settled}`;
    const row = rows.get(key);
    if (row) row.push(payment);
    else rows.set(key, [payment]);
  }
  return [...rows.values()];
}

const styles = StyleSheet.create({
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 14, borderBottomWidth: 1 },
  what: { flex: 1, minWidth: 0 },
  month: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
