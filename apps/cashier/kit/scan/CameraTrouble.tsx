/*
 * Puts a message for the camera's state into an alert box and, for a state that a person can mend,
 * one button under it. The state picks both: it completes the text's key and looks up the way out.
 * Asking and retrying are left to the caller, while the system's settings are opened from here.
 */
import { Linking, Platform, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../Press';
import { Text } from '../text/Text';
import type { CameraState } from './cameraState';

/** Why there is no picture, and what to do about it. */
export function CameraTrouble(props: { state: CameraState; onAsk: () => void; onRetry: () => void }) {
  const t = useT();
  const ways: Partial<Record<CameraState, { label: string; go: () => void }>> = {
    denied: { label: t('scan.allow'), go: props.onAsk },
    failed: { label: t('common.retry'), go: props.onRetry },
    // A browser has no way there.
    ...(Platform.OS !== 'web' && {
      blocked: {
        label: t('picker.openSettings'),
        // Opening the settings may fail: the catch keeps that from becoming an unhandled
        // rejection, and the message stays.
        go: () => void Linking.openSettings().catch(() => undefined),
      },
    }),
  };
  // States without an entry, such as 'unsupported', or 'blocked' in a browser, give undefined here
  // and so a text without a button.
  const way = ways[props.state];
  return (
    <View role="alert" style={styles.frame}>
      <Text style={styles.text}>{t(`scan.${props.state}`)}</Text>
      {way ? (
        <Press onPress={way.go} style={styles.button}>
          <Text style={styles.label}>{way.label}</Text>
        </Press>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', gap: 24, maxWidth: 320 },
  text: { fontSize: 16, lineHeight: 24, fontWeight: '500', textAlign: 'center', color: '#FFFFFF' },
  button: {
    height: 52,
    paddingHorizontal: 24,
    borderRadius: 14,
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  label: { fontSize: 16, fontWeight: '700', color: '#0B1220' },
});
