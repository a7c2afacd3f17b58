/*
 * Draws one member of the list: name, phone, tier and perhaps points on the left, and at most one
 * sum on the right. Debt comes before prepaid balance, and the caption below the sum is picked
 * from the same values, so the two agree. The age of the debt is counted from the server clock at
 * the time of drawing. A press hands the member's id back to the list, which decides who is open.
 */
import { formatMemberPhone } from '@meradin/domain/customers/formatMemberPhone';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { TierText } from '../tier/TierText';

/**
 * Height that a row takes in the list, its 8 of margin included: the box itself is 64. The list
 * computes scroll offsets from this number, so a row that grew with its text would break them.
 */
export const MEMBER_ROW = 72;
const DAY_MS = 86_400_000;
const LATE_DAYS = 30;

/** What somebody owes stands at the end of their row, else what they have paid ahead. */
export const MemberRow = memo(function MemberRow(props: {
  member: ListedCustomer;
  selected: boolean;
  /** Where members earn some. */
  showsPoints: boolean;
  /**
   * Gets the id, so that the list can pass one stable function to all rows and `memo` can skip
   * those that didn't change.
   */
  onPress: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { member, selected } = props;
  const owed = member.open_debt_amount_minor;
  const since = member.open_debt_since;
  // Whole days, rounded down: 29 days and 23 hours give 29 and stay muted, 30 days turn rose.
  // Without a date it is 0, and the caption then names no days.
  const days = since ? Math.floor((clockNow() - Date.parse(since)) / DAY_MS) : 0;
  // A debt of 0 falls through to the balance, and a missing balance counts as 0, which leaves the
  // right side empty.
  const amount = owed || (member.stored_value_balance_minor ?? 0);
  return (
    <Press
      selected={selected}
      onPress={() => props.onPress(member.id)}
      style={[
        styles.row,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
        { borderColor: selected ? theme.chosen : theme.surface },
      ]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {member.name || t('customerSearch.unnamed')}
        </Text>
        <MutedText numberOfLines={2} style={styles.sub}>
          {member.phone ? formatMemberPhone(member.phone) : t('members.noPhone')}
          <TierText tier={member.tier} />
          {props.showsPoints &&
            member.loyalty_points > 0 &&
            `\u00a0· ${fmtCount(member.loyalty_points)}\u00a0${t('customerSearch.pointsSuffix')}`}
        </MutedText>
      </View>
      {amount > 0 && (
        <View style={styles.owed}>
          <Text style={styles.amount}>{fmtNum(amount)}</Text>
          <MutedText
            style={[styles.sub, days >= LATE_DAYS && { color: theme.tonesRose.fg, fontWeight: '700' }]}
          >
            {owed === 0
              ? t('saldo.title')
              : days > 0
                ? t('members.owedDaysTpl', { n: days })
                : t('customerSearch.owes')}
          </MutedText>
        </View>
      )}
    </Press>
  );
});

const styles = StyleSheet.create({
  row: {
    height: MEMBER_ROW - 8,
    marginBottom: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    borderRadius: 16,
    borderWidth: 2,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  owed: { alignItems: 'flex-end', gap: 2 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
