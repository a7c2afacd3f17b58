/*
 * Draws a settings row with a text between a minus and a plus button. It keeps no value itself:
 * the caller works out the next one in its handlers and passes the new text back in.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I, type IconComponent } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { SettingsRow } from '../kit/settings/SettingsRow';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** A value that goes up and down by a step, such as a time of day. */
export function StepRow(props: {
  label: string;
  desc?: string;
  text: string;
  /** What the two buttons are called, where "less" and "more" would be odd. */
  names?: [less: string, more: string];
  /**
   * Left out where there is nothing lower to go to: the button then stays in its place, but is
   * dimmed and takes no tap. The same holds for onMore.
   */
  onLess?: () => void;
  onMore?: () => void;
  last?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { label } = props;
  // Given names are read out as they are, so they have to mention the row themselves. The general
  // ones get the label appended, or several rows on one screen would sound alike.
  const [less, more] =
    props.names ?? [t('lineRow.decreaseA11y'), t('lineRow.increaseA11y')].map((name) => `${name}: ${label}`);
  const step = (Icon: IconComponent, name: string, onPress: (() => void) | undefined) => (
    <Press
      label={name}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.button, { backgroundColor: theme.chip }, !onPress && styles.off]}
    >
      <Icon size={18} color={theme.text} />
    </Press>
  );
  return (
    <SettingsRow label={label} desc={props.desc} last={props.last} controlEnd>
      {step(I.Minus, less!, props.onLess)}
      <Text style={styles.value}>{props.text}</Text>
      {step(I.Plus, more!, props.onMore)}
    </SettingsRow>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.4 },
  value: {
    minWidth: 64,
    fontSize: 17,
    lineHeight: 24,
    fontWeight: '700',
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
});
