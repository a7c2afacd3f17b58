/*
 * Shows what a shift has sold and, for each way of paying, a line with a bar, to those who may
 * view the report. paidSoFar parts the payments into new money and the rest; both lists are joined
 * again, so the bars share one scale and each heading hangs on the first line of its list. In a
 * blind count the net sales and the sum received are left out, since the other lines taken from
 * that sum would leave the cash.
 */
import { StyleSheet, View } from 'react-native';
import type { XReport } from '../../api/shift/shiftReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtColumn } from '../../kit/format/money';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { useCan } from '../../session/permissions/useCan';
import { isCashTender, maskCash } from '../cashCount';
import { TRAY_WIDTH } from '../close/closeSize';
import { noPaymentsKey } from '../close/zReport/tenderLines';
import { paidSoFar } from './paidSoFar';

/** What the shift has sold, and how people paid. A blind count gives the cash away nowhere. */
export function SalesSoFar(props: {
  report: XReport;
  labelOf: (method: string, ownName?: string) => string;
  isBlind: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const maySee = useCan('report.xreport.view');
  const { report, isBlind } = props;
  if (!maySee) return null;
  const { received, money, other } = paidSoFar(report);
  const lines = [...money, ...other];
  // The 1 keeps the division in shareOf from meeting 0, and without any lines Math.max would
  // otherwise give -Infinity. With 200 000, 50 000 and 2 000 the bars are 100, 25 and 3 percent
  // wide: the last would be 1, but is raised to the least width.
  const most = Math.max(1, ...lines.map(({ amount }) => amount));
  return (
    <View style={styles.sales}>
      {!isBlind && (
        <View>
          <SubText style={styles.label}>{t('closeShift.sales')}</SubText>
          <FittedAmount
            amount={report.net_sales}
            size={32}
            lineHeight={42}
            room={TRAY_WIDTH - 56}
            symbolColor={theme.textMuted}
          />
        </View>
      )}
      {lines.length === 0 && <MutedText style={styles.name}>{t(noPaymentsKey(report))}</MutedText>}
      {lines.map((line) => {
        const { method, name, amount, underRail } = line;
        // Decided line by line: in a blind count only cash tenders have their amount masked and
        // their bar drawn at width 0.
        const isHidden = isBlind && isCashTender(method);
        // The headings go by identity, which works because the joined list holds the very objects
        // of money and other. Mapping them to copies on the way would lose both headings. An empty
        // list has undefined at 0, which no line equals, so its heading doesn't appear.
        return (
          <View key={`${method}:${name}`} style={underRail && styles.under}>
            {line === money[0] && (
              <View style={[styles.line, styles.heading]}>
                <SubText style={styles.label}>{t('shiftNow.received')}</SubText>
                {!isBlind && <Text style={styles.amount}>{fmtColumn(received)}</Text>}
              </View>
            )}
            {line === other[0] && (
              <SubText style={[styles.label, styles.heading]}>{t('shiftNow.noNewMoney')}</SubText>
            )}
            <View style={styles.line}>
              <Text numberOfLines={1} style={styles.name}>
                {props.labelOf(method, name)}
              </Text>
              <Text style={styles.amount}>{maskCash(isHidden, fmtColumn(amount))}</Text>
            </View>
            <View style={[styles.bar, { backgroundColor: theme.surfaceBorder }]}>
              <View
                style={[
                  styles.share,
                  { backgroundColor: theme.textMuted, width: `${isHidden ? 0 : shareOf(amount, most)}%` },
                ]}
              />
            </View>
          </View>
        );
      })}
    </View>
  );
}

/** Never so short that it can't be seen. */
const shareOf = (amount: number, most: number) => Math.min(100, Math.max(3, (amount / most) * 100));

const styles = StyleSheet.create({
  sales: { gap: 14, paddingHorizontal: 8, paddingVertical: 8 },
  label: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  heading: { paddingBottom: 8 },
  under: { paddingLeft: 12 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  bar: { height: 5, marginTop: 6, borderRadius: 3, overflow: 'hidden' },
  share: { height: 5, borderRadius: 3 },
});
