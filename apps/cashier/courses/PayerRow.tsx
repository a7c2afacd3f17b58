import { StyleSheet, View } from 'react-native';
import { useListedDebt } from '../customers/useDebt';
import { useLocale, useT } from '../i18n/I18nProvider';
import { dayLabel } from '../kit/dates/dayLabel';
import { listNames } from '../kit/format/listNames';
import { fmtIDR, fmtNum } from '../kit/format/money';
import { monthName } from '../kit/format/monthName';
import { Press } from '../kit/Press';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { isOwed, type Payer, wrongPayment } from './payerBills';

/** A family, what it owes, and for how long. */
export function PayerRow(props: { payer: Payer; isChosen: boolean; onOpen: () => void }) {
  const { payer, isChosen } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const owed = payer.bills.filter(isOwed);
  const names = [
    ...new Set(
      (owed.length > 0 ? owed.map(({ enrolment }) => enrolment) : payer.enrolments).map(
        ({ participant_name }) => participant_name,
      ),
    ),
  ];
  const wrong = wrongPayment(payer.enrolments);
  const debt = useListedDebt(payer.id);
  /** Nothing else is to be said of them. */
  const owes = debt > 0 && payer.daysLate === 0 && !payer.dueSoon && !wrong;
  const months = [...new Set(owed.map(({ month }) => monthName(month, locale)))];
  const about = [listNames(names, locale), listNames(months, locale)].filter(Boolean).join(', ');
  return (
    <Press
      selected={isChosen}
      onPress={props.onOpen}
      style={[
        styles.row,
        { backgroundColor: theme.surface, borderColor: isChosen ? theme.text : 'transparent' },
      ]}
    >
      <View style={styles.who}>
        <Text numberOfLines={1} style={styles.name}>
          {payer.name}
        </Text>
        <SubText numberOfLines={1} style={styles.about}>
          {about}
        </SubText>
      </View>
      <View style={styles.sum}>
        <Text style={styles.name}>{payer.owed > 0 ? fmtNum(payer.owed) : ''}</Text>
        <Text
          numberOfLines={1}
          style={[
            styles.about,
            {
              color:
                payer.daysLate > 0 ? theme.tonesRose.fg : wrong || owes ? theme.tonesGold.fg : theme.textSub,
            },
          ]}
        >
          {payer.daysLate > 0
            ? t('tagihan.lateTpl', { n: payer.daysLate })
            : payer.dueSoon
              ? dayLabel(payer.dueSoon, locale)
              : owes
                ? t('members.owesTpl', { amount: fmtIDR(debt) })
                : t(wrong ? `tagihan.wrong.${wrong.kind}` : 'tagihan.settled')}
        </Text>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 16,
    borderWidth: 2,
  },
  who: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  sum: { alignItems: 'flex-end', gap: 2 },
});
