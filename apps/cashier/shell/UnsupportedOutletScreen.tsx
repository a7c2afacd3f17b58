import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { LogoMark } from '../kit/LogoMark';
import { Press } from '../kit/Press';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** In the place of the shift form, for an outlet of a kind that no till serves. */
export function UnsupportedOutletScreen(props: {
  /** Only for those who may work elsewhere. */
  onSwitch?: () => void;
  onSignOut: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View testID="unsupported-outlet-screen" style={[styles.screen, { backgroundColor: theme.frameBg }]}>
      <View style={styles.column}>
        <LogoMark size={72} />
        <Text role="heading" style={styles.title}>
          {t('unsupportedOutlet.title')}
        </Text>
        <SubText style={styles.body}>{t('unsupportedOutlet.body')}</SubText>
        {props.onSwitch && (
          <PrimaryCta
            testID="unsupported-outlet-switch"
            label={t('unsupportedOutlet.switch')}
            onPress={props.onSwitch}
            style={styles.wide}
          />
        )}
        <Press testID="unsupported-outlet-signout" onPress={props.onSignOut} style={styles.signOut}>
          <Text style={{ color: theme.brandText, fontWeight: '700' }}>{t('unsupportedOutlet.signOut')}</Text>
        </Press>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, padding: 24, alignItems: 'center', justifyContent: 'center' },
  column: { width: '100%', maxWidth: 360, alignItems: 'center' },
  title: { marginTop: 24, fontSize: 22, lineHeight: 28, fontWeight: '700', textAlign: 'center' },
  body: { marginTop: 8, marginBottom: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
  signOut: { height: 52, marginTop: 4, paddingHorizontal: 16, justifyContent: 'center' },
});
