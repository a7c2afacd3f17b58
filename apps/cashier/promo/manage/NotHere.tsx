import { StyleSheet } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { MutedText } from '../../kit/text/Text';

/** In the place of what this device hasn't read yet: nobody shall think that it was deleted. */
export function NotHere() {
  const t = useT();
  if (useOnlineStatus() === 'online') return null;
  return <MutedText style={styles.text}>{t('promoManage.notHere')}</MutedText>;
}

const styles = StyleSheet.create({ text: { alignSelf: 'center', fontSize: 14, lineHeight: 20 } });
