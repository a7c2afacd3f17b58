import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { MutedText } from '../../kit/text/Text';
import { openPrivacy, openSupport } from '../../shell/makerPages';
import { APP_VERSION } from '../../shell/update/appVersion';
import { TextLink } from './TextLink';

/** At the foot of the screens before the till: which version this is, and where people get help. */
export function AuthFooterLinks() {
  const t = useT();
  return (
    <View style={styles.row}>
      <MutedText style={styles.version}>Meradin v{APP_VERSION}</MutedText>
      {openPrivacy && <TextLink label={t('authShell.privacy')} onPress={openPrivacy} />}
      {openSupport && <TextLink label={t('authShell.help')} onPress={openSupport} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 20 },
  version: { flex: 1, fontSize: 13, lineHeight: 16 },
});
