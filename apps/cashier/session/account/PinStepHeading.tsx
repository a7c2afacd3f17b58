/*
 * Draws the top of a PIN step: an optional step count, the title, and one line of text that holds
 * either the error or the hint.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What has to be typed now, and why the last try didn't count. */
export function PinStepHeading(props: {
  position?: { n: number; total: number };
  title: string;
  /**
   * Takes the place of the hint and is announced as an alert; null or an empty string lets the
   * hint show again.
   */
  error?: string | null;
  hint?: string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { position, error } = props;
  return (
    <View style={styles.heading}>
      {position && <MutedText style={styles.small}>{t('pinEntry.step', position)}</MutedText>}
      <Text role="heading" aria-level={2} style={styles.title}>
        {props.title}
      </Text>
      <Text
        role={error ? 'alert' : undefined}
        style={[styles.small, styles.line, { color: error ? theme.tonesRose.fg : theme.textSub }]}
      >
        {error || props.hint}
      </Text>
    </View>
  );
}

/**
 * The minHeight of 36 is two lines of 18, so a one-line hint giving way to a two-line error
 * doesn't push the pad down.
 */
const styles = StyleSheet.create({
  heading: { alignItems: 'center', gap: 2, marginBottom: 12 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500', textAlign: 'center' },
  line: { minHeight: 36 },
});
