import { StyleSheet } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** In the place of what this device hasn't read yet: nobody shall think that it was deleted. */
export function NotHere() {
  const t = useT();
  const theme = useThemeOnly();
  if (useOnlineStatus() === 'online') return null;
  return <Text style={[styles.text, { color: theme.textMuted }]}>{t('promoManage.notHere')}</Text>;
}

const styles = StyleSheet.create({ text: { alignSelf: 'center', fontSize: 14, lineHeight: 20 } });
