/*
 * Turns whatever an attempt threw into a readable text on a rose background. The wording comes
 * from teamError, which also gets the caller's fallbackKey.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { ProblemText } from '../kit/text/ProblemText';
import { useThemeOnly } from '../kit/theme/useTheme';
import { teamError } from './teamError';

/**
 * Without an error it renders nothing, so sheets can leave it in place at all times.
 */
export function PersonErrorText({ error, fallbackKey }: { error: unknown; fallbackKey?: string }) {
  const t = useT();
  const { tonesRose } = useThemeOnly();
  if (!error) return null;
  return (
    <ProblemText style={[styles.text, { backgroundColor: tonesRose.bg }]}>
      {teamError(error, t, fallbackKey)}
    </ProblemText>
  );
}

const styles = StyleSheet.create({
  text: { marginTop: 16, padding: 12, borderRadius: 14, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
