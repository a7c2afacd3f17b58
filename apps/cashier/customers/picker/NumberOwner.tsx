import type { ListedCustomer } from '@meradin/wire/customers/customers';
import { useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { findNumberOwner, subscribeCustomers } from '../../api/customers/customersCache';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { noteWindowChange } from '../../kit/strayPress';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * Below a number that is a member's, where nobody has chosen one. It only asks: sons give their mother's number, and only
 * who speaks with them knows who comes.
 */
export function NumberOwner({ phone, onPick }: { phone: string; onPick: (member: ListedCustomer) => void }) {
  const t = useT();
  const { brandText } = useThemeOnly();
  const find = () => findNumberOwner(phone);
  const member = useSyncExternalStore(subscribeCustomers, find, find);
  if (!member) return null;
  const pick = () => {
    // The line goes, and a second quick press would meet what lies there then.
    noteWindowChange();
    onPick(member);
  };
  return (
    <Press testID="number-owner" onPress={pick} reach={8} style={styles.row}>
      <Text style={[styles.label, { color: brandText }]}>
        {t('customerSearch.sameNumberTpl', { name: member.name.trim() || t('customerSearch.unnamed') })}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { alignSelf: 'flex-start', paddingVertical: 4, marginBottom: 8 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
