/*
 * Draws the rows from which a person is picked. PersonRow holds the shared layout: a round avatar
 * with letters, the texts, and an optional piece at the end. CustomerRow fills it with a member's
 * name, tier, phone, points and debt, while NameRow fills it with a bare name. None of them keeps
 * state; a press goes straight to the caller's callback.
 */
import { formatMemberPhone } from '@meradin/domain/customers/formatMemberPhone';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { shortMoney } from '../../kit/format/shortMoney';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { initials } from '../../kit/text/initials';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { TierText } from '../tier/TierText';

interface CustomerRowProps {
  customer: ListedCustomer;
  /**
   * The memo compares props by identity, so a function made anew on each render of the parent
   * redraws every row.
   */
  onPick: (customer: ListedCustomer) => void;
  /**
   * Leaves out the points only; a debt still shows.
   */
  hidePoints?: boolean;
  /** The one who was chosen before. */
  isChosen?: boolean;
}

/** One person to choose, with what a cashier has to know before the guest pays. */
export const CustomerRow = memo(function CustomerRow(props: CustomerRowProps) {
  const { customer, onPick, hidePoints, isChosen } = props;
  const t = useT();
  const theme = useThemeOnly();
  // A name of blanks counts as none. The fallback serves the visible text and the spoken label,
  // while the avatar works from the real name and shows '?' if that gives no letters.
  const name = customer.name.trim() || t('customerSearch.unnamed');
  const debt = customer.open_debt_amount_minor;
  // Hidden points become 0, so the one check for more than 0 below covers both those that are
  // hidden and those that don't exist.
  const points = hidePoints ? 0 : customer.loyalty_points;
  const suffix = t('customerSearch.pointsSuffix');
  // The end of the row holds either the debt or the chevron: a debt of 0 or less gives the
  // chevron.
  return (
    <PersonRow
      label={t('customerSearch.pickA11yTpl', { name })}
      letters={initials(customer.name) || '?'}
      isChosen={isChosen}
      onPress={() => onPick(customer)}
      end={
        debt > 0 ? (
          <View style={[styles.debt, { backgroundColor: theme.tonesGold.bg }]}>
            <Text style={[styles.debtText, { color: theme.tonesGold.fg }]}>
              {t('customerSearch.owes')} {shortMoney(debt, { from: 1_000 })}
            </Text>
          </View>
        ) : (
          <I.Chevron size={18} color={theme.textMuted} />
        )
      }
    >
      <Text numberOfLines={1} style={styles.name}>
        {name}
        <TierText tier={customer.tier} />
      </Text>
      <MutedText numberOfLines={1} style={styles.sub}>
        {customer.phone ? formatMemberPhone(customer.phone) : '—'}
        {points > 0 && ` · ${fmtCount(points)} ${suffix}`}
      </MutedText>
    </PersonRow>
  );
});

/** Somebody who has only told their name. */
export function NameRow({ name, onPress }: { name: string; onPress: () => void }) {
  const t = useT();
  // Used twice, as the visible line and as the spoken label, so the two can't drift apart.
  const label = t('customerSearch.useNameTpl', { name });
  return (
    <PersonRow label={label} letters={initials(name).slice(0, 1) || '?'} onPress={onPress}>
      <Text numberOfLines={1} style={styles.name}>
        {label}
      </Text>
      <MutedText style={styles.sub}>{t('customerSearch.useNameSub')}</MutedText>
    </PersonRow>
  );
}

/** The row that people, members and guests who only gave their name, share. */
export function PersonRow(props: {
  label: string;
  letters: string;
  onPress: () => void;
  /**
   * Sits at the right edge, because the texts before it take all the width that is left.
   */
  end?: ReactNode;
  /**
   * Marks the press as selected and swaps the avatar's colours; undefined looks the same as false.
   */
  isChosen?: boolean;
  children: ReactNode;
}) {
  const theme = useThemeOnly();
  return (
    <Press
      label={props.label}
      selected={props.isChosen}
      onPress={props.onPress}
      style={[styles.row, { borderColor: theme.rowRule }]}
    >
      <View style={[styles.avatar, { backgroundColor: props.isChosen ? theme.activeAccent : theme.chip }]}>
        <Text style={[styles.letters, { color: props.isChosen ? theme.surface : theme.textSub }]}>
          {props.letters}
        </Text>
      </View>
      <View style={styles.texts}>{props.children}</View>
      {props.end}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  avatar: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  letters: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 14, lineHeight: 18 },
  debt: { paddingVertical: 4, paddingHorizontal: 10, borderRadius: 12 },
  debtText: { fontSize: 13, lineHeight: 17, fontWeight: '600' },
});
