/*
 * Draws a pressable row with a title and, where given, an icon, a line below the title, a value at
 * the end and a lock. It keeps no state: the caller says what is selected or disabled and handles
 * the press.
 */
import { StyleSheet, View } from 'react-native';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** One of several things to choose from, with what speaks for it. */
export function ChoiceRow(props: {
  title: string;
  sub?: string;
  value?: string;
  icon?: IconComponent;
  danger?: boolean;
  /**
   * Only adds the lock icon. The row can still be pressed unless `disabled` is set as well, so
   * `onPress` has to deal with a locked choice.
   */
  locked?: boolean;
  selected?: boolean;
  disabled?: boolean;
  /**
   * Without it, title and value are read out, joined by a space, or the title alone if there is no
   * value; `sub` is not part of it.
   */
  accessibilityLabel?: string;
  testID?: string;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { icon: Icon, danger } = props;
  // Danger colours the title and the icon, but not the value.
  const ink = danger ? theme.tonesRose.fg : theme.text;
  return (
    <Press
      testID={props.testID}
      label={props.accessibilityLabel ?? [props.title, props.value].filter(Boolean).join(' ')}
      selected={props.selected}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        styles.row,
        { borderColor: props.selected ? theme.chosen : theme.chipBorder },
        props.disabled && styles.off,
      ]}
    >
      {Icon && <Icon size={20} color={danger ? ink : theme.textSub} />}
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.title, { color: ink }]}>
          {props.title}
        </Text>
        {props.sub ? <MutedText style={styles.sub}>{props.sub}</MutedText> : null}
      </View>
      {props.value ? <Text style={styles.value}>{props.value}</Text> : null}
      {props.locked && <I.Lock size={16} color={theme.textMuted} />}
    </Press>
  );
}

/**
 * The border is equally wide whether selected or not, so choosing a row changes its colour and not
 * its size.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  off: { opacity: 0.5 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
