import { useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { chooseSupplier, recallSupplier, receiveSupplier } from './receiveSupplier';
import { useSuppliers } from './useOpenOrders';

/** Who has brought it; the next delivery begins with the same. */
export function SupplierStrip() {
  const t = useT();
  const theme = useThemeOnly();
  const suppliers = useSuppliers();
  const chosen = useStore(receiveSupplier);
  useEffect(() => void recallSupplier(), []);
  if (suppliers.length === 0) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      <Text style={[styles.label, { color: theme.textSub }]}>{t('receive.supplier')}</Text>
      {suppliers.map(({ id, name }) => (
        <SelectChip
          key={id}
          label={name}
          selected={id === chosen}
          onPress={() => chooseSupplier(id === chosen ? null : id)}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0, marginBottom: 8 },
  chips: { gap: 8, paddingHorizontal: 8, alignItems: 'center' },
  label: { paddingHorizontal: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
