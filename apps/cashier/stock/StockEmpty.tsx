import { StyleSheet, View } from 'react-native';
import { detailsOpen } from '../catalog/editor/detailsOpen';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCan } from '../session/permissions/useCan';
import { openView } from '../shell/currentView';

/** Nothing is counted yet, which is switched on item by item. */
export function StockEmpty() {
  const t = useT();
  const { textMuted } = useThemeOnly();
  const mayEdit = useCan('menu.item.edit');
  return (
    <View style={styles.none}>
      <Text style={[styles.text, { color: textMuted }]}>{t('stock.empty')}</Text>
      {mayEdit && (
        <GhostButton
          onPress={() => {
            // There stands the switch.
            detailsOpen.set(true);
            openView('menu');
          }}
        >
          {t('stock.toItems')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  none: { alignItems: 'center', gap: 16, paddingTop: 64, paddingHorizontal: 24 },
  text: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});
