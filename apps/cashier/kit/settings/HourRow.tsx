/*
 * Shows a time between a minus and a plus button that move it by half an hour. No time is kept
 * here: each tap works out the new one from `value` and hands it to `onChange`, and the figures
 * change once the caller passes it back.
 */
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { formatClock } from '../format/clock';
import { halfHourAfter } from '../format/stepHHmm';
import { I, type IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { SettingsRow } from './SettingsRow';

/** A time of the day, half an hour at a tap. */
export function HourRow(props: {
  label: string;
  /** What has to be known before it is saved. */
  warning?: string | undefined;
  /**
   * Hours and minutes are cut out by position, so both need two digits: "09:30" gives 9 and 30,
   * while "9:30" would give no number for the hour.
   */
  value: string;
  onChange: (time: string) => void;
  last?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const { label, value } = props;
  // Builds either button; `name` is what a screen reader says, as the button shows only an icon.
  const step = (Icon: IconComponent, name: string, direction: 1 | -1) => (
    <Press
      label={name}
      onPress={() => props.onChange(halfHourAfter(value, direction))}
      style={[styles.button, { backgroundColor: theme.chip }]}
    >
      <Icon size={18} color={theme.text} />
    </Press>
  );
  return (
    <SettingsRow
      label={label}
      {...(props.warning && { desc: props.warning, descTone: 'gold' })}
      last={props.last}
      controlEnd
    >
      {step(I.Minus, t('outletSettings.earlierTpl', { label }), -1)}
      <View style={styles.time}>
        <Text style={styles.figures}>
          {formatClock({ h: Number(value.slice(0, 2)), m: Number(value.slice(3, 5)) }, langToLocale(lang))}
        </Text>
      </View>
      {step(I.Plus, t('outletSettings.laterTpl', { label }), 1)}
    </SettingsRow>
  );
}

/**
 * The fixed width of the time keeps the buttons in place while the figures change.
 */
const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  time: { width: 64, alignItems: 'center' },
  figures: { fontSize: 17, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
