/*
 * A button in the payment sheet that shows the customer of the sale, or invites to add one, and
 * opens the choice through `onPickCustomer` in either case.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { DebtAccount } from './debtAccount';

interface PayCustomerChipProps {
  account: Pick<DebtAccount, 'customerName' | 'onPickCustomer'>;
  disabled: boolean;
  /** Room for a word; a phone has none for a name either. */
  hasWords: boolean;
}

/** Many say only when they pay that they are members, with points and a balance of their own. */
export function PayCustomerChip({ account, disabled, hasWords }: PayCustomerChipProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { customerName, onPickCustomer } = account;
  const color = customerName ? theme.brandText : theme.textSub;
  const Icon = customerName ? I.User : I.UserPlus;
  // Part of the accessible name even when a customer is set, because a phone shows nothing but the
  // icon.
  const label = t('topbar.addMember');
  // A phone drops all text. Elsewhere a customer's name is shown even without `hasWords`, which
  // governs just the invitation to add one.
  const isPhone = useIsPhone();
  return (
    <Press
      label={customerName ? `${label}, ${customerName}` : label}
      disabled={disabled}
      onPress={onPickCustomer}
      style={[
        styles.chip,
        customerName !== undefined && { backgroundColor: theme.brandTint },
        disabled && styles.off,
      ]}
    >
      <Icon size={20} color={color} />
      {!isPhone && (hasWords || customerName) && (
        <Text numberOfLines={1} style={[styles.name, { color }]}>
          {customerName ?? label}
        </Text>
      )}
    </Press>
  );
}

/**
 * The chip may shrink down to a square of 44 and grow to 190 at most; the name shrinks with it and
 * is cut off on its single line.
 */
const styles = StyleSheet.create({
  chip: {
    minWidth: 44,
    maxWidth: 190,
    flexShrink: 1,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  off: { opacity: 0.4 },
  name: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
