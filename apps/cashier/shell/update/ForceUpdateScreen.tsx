/*
 * Fills the screen with the notice that this version is too old, naming the least version needed
 * and the one installed. It decides nothing itself: the retry button only calls back, and
 * VersionGate, which passes its own check there, takes the screen away once the version suffices.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { LogoMark } from '../../kit/LogoMark';
import { Btn } from '../../kit/phone/Btn';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { APP_VERSION } from './appVersion';
import { openStorePage } from './updateAvailable';

/**
 * Where there is no store page to open, openStorePage is empty and retrying is the only button.
 */
export function ForceUpdateScreen({ minVersion, onRetry }: { minVersion: string; onRetry: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View testID="force-update" style={[styles.screen, { backgroundColor: theme.frameBg }]}>
      <View style={styles.column}>
        <LogoMark size={72} />
        <Text style={styles.title}>{t('forceUpdate.title')}</Text>
        <SubText style={styles.body}>
          {t('forceUpdate.body', { version: minVersion, current: APP_VERSION })}
        </SubText>
        <View style={styles.buttons}>
          {openStorePage && <Btn full label={t('forceUpdate.open')} onPress={openStorePage} />}
          <Btn full variant="ghost" label={t('forceUpdate.retry')} onPress={onRetry} />
        </View>
      </View>
    </View>
  );
}

/**
 * The column stays narrow on a wide tablet. It centres its children, so the buttons have to
 * stretch themselves to fill it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, padding: 24, alignItems: 'center', justifyContent: 'center' },
  column: { width: '100%', maxWidth: 360, alignItems: 'center' },
  title: { marginTop: 24, fontSize: 22, lineHeight: 28, fontWeight: '700', textAlign: 'center' },
  body: { marginTop: 8, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  buttons: { alignSelf: 'stretch', marginTop: 24, gap: 8 },
});
