/*
 * Draws one line of the staff list: the avatar, the name, a second line with today's work or a
 * status, and the money columns. The columns depend on the balance: without one they are missing
 * altogether, and on a narrow screen just the owed sum remains. The column styles and sumText are
 * exported, so that titles and totals around the rows line up and read alike.
 */
import type { PayoutBalance } from '@meradin/wire/service/staffPayouts';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { fmtColumn } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StaffAvatar } from '../people/StaffAvatar';
import type { ServicePerson } from '../people/useServiceStaff';

/** A dash where there is nothing to add up. */
export const sumText = (amount: number) => (amount === 0 ? '–' : fmtColumn(amount));

/** Somebody who serves, with what they earned today and what they still get. */
export function BalanceRow(props: {
  person: ServicePerson;
  /** Nothing for whoever may not see it. */
  balance: PayoutBalance | undefined;
  /**
   * Affects just the status text; the row can still be pressed.
   */
  isOff: boolean;
  selected: boolean;
  /** Room for the sums of today. */
  isWide: boolean;
  onPress: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { person, balance, isWide } = props;
  // Counts of 0 become false and are filtered out, so 3 services and 0 goods give one part,
  // without a comma. No balance gives an empty list, and the status is shown instead.
  const work = balance
    ? [
        balance.today_services > 0 && t('payouts.servicesTpl', { n: fmtCount(balance.today_services) }),
        balance.today_goods > 0 && t('payouts.goodsTpl', { n: fmtCount(balance.today_goods) }),
      ].filter(Boolean)
    : [];
  // Having left goes before being off today, and that before the role.
  const state = person.archived_at
    ? t('people.left')
    : props.isOff
      ? t('people.offToday')
      : person.role_label;
  // Work done today replaces the status, except for somebody who has left. The border is there in
  // the surface colour even when not selected, so selecting a row doesn't shift its content by 2.
  // An owed sum of 0 is put in words, while a negative one is still printed as a number.
  return (
    <Press
      label={person.shortName}
      selected={props.selected}
      onPress={props.onPress}
      style={[
        styles.row,
        { backgroundColor: theme.surface, borderColor: props.selected ? theme.text : theme.surface },
      ]}
    >
      <StaffAvatar person={person} size={40} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {person.name}
        </Text>
        <MutedText numberOfLines={1} style={styles.sub}>
          {work.length > 0 && !person.archived_at ? work.join(', ') : state}
        </MutedText>
      </View>
      {balance && (
        <>
          {isWide && (
            <Text style={[columns.cell, { color: theme.textSub }]}>{sumText(balance.today_minor)}</Text>
          )}
          {isWide && (
            <Text style={[columns.cell, { color: theme.textSub }]}>{sumText(balance.paid_today_minor)}</Text>
          )}
          <Text
            style={[
              columns.cell,
              columns.owed,
              balance.owed_minor === 0 && [styles.even, { color: theme.textSub }],
            ]}
          >
            {balance.owed_minor === 0 ? t('payouts.even') : fmtColumn(balance.owed_minor)}
          </Text>
        </>
      )}
    </Press>
  );
}

/** Shared with the titles above and the sums below. */
export const columns = StyleSheet.create({
  cell: {
    width: 96,
    textAlign: 'right',
    fontSize: 14.5,
    lineHeight: 20,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
  },
  owed: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
});

/**
 * Padding of 14 and a border of 2 put the content 16 from the edge, which matches the titles and
 * totals of the list. minWidth 0 lets a long name shrink and be cut off instead of pushing the
 * sums out. even stands last in the style array, so its 14.5 wins over the 17 of owed.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    borderWidth: 2,
    borderRadius: 18,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 17 },
  even: { fontSize: 14.5, fontWeight: '500' },
});
