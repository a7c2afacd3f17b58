import { StyleSheet } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { I, type IconComponent } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { SettingsRow } from '../kit/settings/SettingsRow';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { hm } from './tariff/tariffText';

const STEP_MIN = 30;
const DAY_MIN = 1440;

/** A minute of the day, half an hour at a tap. */
export function TimeRow(props: {
  label: string;
  minute: number;
  onChange: (minute: number) => void;
  last?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { label, minute } = props;
  const step = (Icon: IconComponent, name: string, by: number) => (
    <Press
      label={name}
      onPress={() => props.onChange((minute + by + DAY_MIN) % DAY_MIN)}
      style={[styles.button, { backgroundColor: theme.chip }]}
    >
      <Icon size={18} color={theme.text} />
    </Press>
  );
  return (
    <SettingsRow label={label} last={props.last} controlEnd>
      {step(I.Minus, t('outletSettings.earlierTpl', { label }), -STEP_MIN)}
      <Text style={styles.time}>{hm(minute, locale)}</Text>
      {step(I.Plus, t('outletSettings.laterTpl', { label }), STEP_MIN)}
    </SettingsRow>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  time: {
    width: 64,
    fontSize: 17,
    lineHeight: 24,
    fontWeight: '700',
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
});
