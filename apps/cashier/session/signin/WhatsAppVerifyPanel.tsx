/*
 * Shows the message a person has to send, whether it has arrived, and a button that opens it. The
 * panel keeps no state and asks no server: the caller passes `url` and flips `seen`. That flag
 * swaps the spinner for a check, changes the wording and takes the button away.
 */
import { Linking, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { Spinner } from '../../kit/motion/Spinner';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { formatWaNumber, parseWaHandle } from './waHandle';

/** The message whose sender proves a number. It may be sent from another device than this one. */
export function WhatsAppVerifyPanel({ url, seen }: { url: string; seen: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  // Null when the link isn't one that `parseWaHandle` can read. The number and text are then left
  // out, but the button still opens the raw `url`.
  const message = parseWaHandle(url);
  // A failed `openURL` is swallowed, so nothing reports it; the selectable text above can still be
  // copied and sent by hand.
  return (
    <View style={styles.panel}>
      {message && (
        <View style={[styles.message, { backgroundColor: theme.chip }]}>
          <SubText style={styles.to}>
            {t('otp.reverse.to', { number: formatWaNumber(message.number) })}
          </SubText>
          <Text selectable style={styles.text}>
            {message.text}
          </Text>
        </View>
      )}
      <View role="status" style={styles.status}>
        {seen ? <I.Check size={18} color={theme.tonesGreen.fg} /> : <Spinner size={18} />}
        <Text style={[styles.waiting, { color: seen ? theme.tonesGreen.fg : theme.textSub }]}>
          {t(seen ? 'otp.reverse.seen' : 'otp.reverse.waiting')}
        </Text>
      </View>
      {!seen && (
        <PrimaryCta
          label={t('otp.reverse.open')}
          icon={I.Chat}
          onPress={() => void Linking.openURL(url).catch(() => undefined)}
        />
      )}
    </View>
  );
}

/**
 * With 24 as its least height, the status row stays the same for the 18 high icon and a single 19
 * high line.
 */
const styles = StyleSheet.create({
  panel: { gap: 12 },
  message: { gap: 6, padding: 16, borderRadius: 14 },
  to: { fontSize: 13, lineHeight: 18 },
  text: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  status: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 24 },
  waiting: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
});
