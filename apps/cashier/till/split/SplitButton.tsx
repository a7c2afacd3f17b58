import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useTillActions } from '../order/actions';

/** Lets the guests of an order pay separately. */
export const SplitButton = memo(function SplitButton() {
  const t = useT();
  const theme = useThemeOnly();
  const { split } = useTillActions();
  // Its guest has paid all of it in the app.
  const isPaidByApp = useCart((cart) => cart.platform !== null);
  if (!useCan('sales.payment.take') || isPaidByApp) return null;
  return (
    <Press
      testID="order-split"
      label={t('split.title')}
      onPress={split}
      style={[styles.chip, { backgroundColor: theme.chip }]}
    >
      <I.Users size={18} color={theme.textSub} />
      <Text style={[styles.label, { color: theme.textSub }]}>{t('split.open')}</Text>
    </Press>
  );
});

const styles = StyleSheet.create({
  chip: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
