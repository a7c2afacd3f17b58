import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import type { CashierTheme } from '../kit/theme/cashierTheme';
import { useThemeOnly } from '../kit/theme/useTheme';

/** Above settings: what is changed there can't be saved at the moment. */
export function SettingsOfflineStrip({ gutter = 20 }: { gutter?: number }) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  if (useOnlineStatus() === 'online') return null;
  return (
    <View
      testID="settings-offline-strip"
      style={[
        styles.strip,
        { paddingHorizontal: gutter, backgroundColor: tonesGold.bg, borderColor: tonesGold.border },
      ]}
    >
      <I.Cloud size={18} color={tonesGold.fg} />
      <Text style={[styles.text, { color: tonesGold.fg }]}>{t('settings.offline.strip')}</Text>
    </View>
  );
}

/** An item of the settings' own rail. */
export const railItemColors = (theme: CashierTheme, active: boolean) => ({
  bg: active ? theme.active : 'transparent',
  label: active ? theme.activeText : theme.text,
  desc: active ? theme.activeText : theme.textSub,
  chevron: active ? theme.activeText : theme.brandText,
});

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10, borderBottomWidth: 1 },
  text: { flex: 1, fontSize: 13.5, lineHeight: 18, fontWeight: '600' },
});
