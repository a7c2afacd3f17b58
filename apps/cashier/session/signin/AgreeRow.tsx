/*
 * Draws the consent row of a sign-up: a checkbox with its text, a complaint when the consent is
 * missing, and a link to the privacy page where there is one. It keeps no state; the caller passes
 * in both flags and learns of a press through `onToggle`.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { openPrivacy } from '../../shell/makerPages';
import { TextLink } from './TextLink';

/** Without it nobody gets an account. */
export function AgreeRow(props: { agrees: boolean; isMissing: boolean; onToggle: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { agrees, isMissing } = props;
  // The complaint outranks the tick: while `isMissing` is set, the edge is rose even if `agrees`
  // is true.
  const edge = isMissing ? theme.tonesRose.fg : agrees ? theme.text : theme.textMuted;
  return (
    <View>
      <Press
        role="checkbox"
        checked={agrees}
        label={t('signup.agree')}
        onPress={props.onToggle}
        style={styles.row}
      >
        <View style={[styles.tick, { borderColor: edge }, agrees && { backgroundColor: theme.text }]}>
          {agrees && <I.Check size={15} color={theme.surface} />}
        </View>
        <Text style={styles.label}>{t('signup.agree')}</Text>
      </Press>
      {isMissing && <ProblemText style={styles.missing}>{t('signup.error.terms')}</ProblemText>}
      {openPrivacy && <TextLink label={t('authShell.privacy')} onPress={openPrivacy} style={styles.link} />}
    </View>
  );
}

/**
 * The left margin of 36 is the box of 24 plus the gap of 12, so the complaint and the link line up
 * with the text beside the box.
 */
const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  tick: {
    width: 24,
    height: 24,
    borderRadius: 7,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { flex: 1, fontSize: 14, lineHeight: 20 },
  missing: { marginLeft: 36, fontSize: 13, lineHeight: 18 },
  link: { marginLeft: 36, alignSelf: 'flex-start' },
});
