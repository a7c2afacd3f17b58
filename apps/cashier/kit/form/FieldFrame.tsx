/*
 * Draws the border, background, icon, prefix and suffix around an input that is passed in as
 * children. It has no state: the caller tells it whether the input is focused or editable. The
 * input's own styles are exported as `fieldStyles`, and their paddings are matched to the frame's.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

export interface FieldFrameProps {
  /**
   * A minimum; a frame with several lines may grow beyond it.
   */
  height: number;
  focused: boolean;
  editable: boolean;
  multiline?: boolean;
  /**
   * Gives the border the colour of the surface, so that it doesn't show until the field is
   * focused.
   */
  onTray?: boolean;
  prefixIcon?: IconComponent;
  prefix?: string;
  suffix?: string;
}

/** The box around every text input; blue while it takes the keys. */
export function FieldFrame({ children, ...props }: FieldFrameProps & { children: ReactNode }) {
  // The order of the frame's styles decides between states: focus overrides the tray's border, and
  // a field that can't be edited overrides both.
  const theme = useThemeOnly();
  const { prefixIcon: Icon } = props;
  // In a field of several lines, prefix and suffix stand beside the first line instead of in the
  // middle.
  const beside = [styles.beside, { color: theme.textMuted }, props.multiline && styles.besideFirstLine];
  return (
    <View
      style={[
        styles.frame,
        { minHeight: props.height, borderColor: theme.chipBorder, backgroundColor: theme.surface },
        props.onTray && { borderColor: theme.surface },
        props.focused && { borderColor: theme.activeAccent },
        !props.editable && { borderColor: theme.chip, backgroundColor: theme.chip },
        props.multiline && styles.multiline,
      ]}
    >
      {Icon && (
        <View style={styles.before}>
          <Icon size={18} color={theme.textMuted} />
        </View>
      )}
      {props.prefix && <Text style={[beside, styles.before]}>{props.prefix}</Text>}
      {children}
      {props.suffix && <Text style={[beside, styles.after]}>{props.suffix}</Text>}
    </View>
  );
}

/** The input fills its frame, so that a tap anywhere on it starts typing. */
export const fieldStyles = StyleSheet.create({
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    paddingHorizontal: 14,
    fontSize: 15,
    fontWeight: '500',
  },
  area: { paddingVertical: 10, lineHeight: 22, textAlignVertical: 'top' },
  mono: { fontVariant: ['tabular-nums'] },
});

/**
 * The margin of 11 plus half of the 20 line height puts the prefix's middle at 21, the same as the
 * area's padding of 10 plus half of its 22. The -6 after an icon or prefix takes back part of the
 * input's padding of 14, which leaves a gap of 8.
 */
const styles = StyleSheet.create({
  frame: { flexDirection: 'row', alignItems: 'center', borderRadius: 14, borderWidth: 1.5 },
  multiline: { alignItems: 'flex-start' },
  beside: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  besideFirstLine: { marginTop: 11 },
  before: { marginLeft: 14, marginRight: -6 },
  after: { marginRight: 14 },
});
