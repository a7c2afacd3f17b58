/*
 * Draws the button of the person at the till, with a chevron that turns over while the menu is
 * open. A press first calls onPress and then measures the outer view in window coordinates, so the
 * menu's owner learns where to place it. The compact and bare flags work independently of each
 * other, and the sizes come from the metrics that the bar uses for its estimates.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { initials } from '../../kit/text/initials';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { PROFILE_METRICS } from './barMetrics';

export interface Anchor {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Who works at the till. The menu opens at the rectangle that `onMeasure` gets. */
export function ProfileButton(props: {
  name: string;
  role: string;
  open: boolean;
  /** Without its chevron. */
  bare?: boolean;
  /** Without name and role. */
  compact?: boolean;
  onPress: () => void;
  /**
   * Runs after a press that closes the menu, too, so a call does not mean that the menu is open.
   */
  onMeasure?: (anchor: Anchor) => void;
}) {
  const theme = useThemeOnly();
  const frame = useRef<View>(null);
  const { name, role, open, bare, compact } = props;
  return (
    <View ref={frame} style={styles.frame}>
      <Press
        label={`${name}, ${role}`}
        expanded={open}
        onPress={() => {
          props.onPress();
          // The rectangle arrives in a callback after onPress has returned, so onPress cannot rely
          // on it.
          frame.current?.measureInWindow((x, y, width, height) => props.onMeasure?.({ x, y, width, height }));
        }}
        style={[styles.button, open && { backgroundColor: theme.chip }, bare && styles.bare]}
      >
        <View style={[styles.face, { backgroundColor: theme.brandTint }]}>
          <Text style={[styles.initials, { color: theme.brandText }]}>{initials(name) || '?'}</Text>
        </View>
        {!compact && (
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {name}
            </Text>
            <MutedText numberOfLines={1} style={styles.role}>
              {role}
            </MutedText>
          </View>
        )}
        {!bare && (
          <View style={open && styles.turned}>
            <I.ChevronD size={PROFILE_METRICS.chevron} color={theme.textMuted} />
          </View>
        )}
      </Press>
    </View>
  );
}

/**
 * The button draws no border, but the border width is part of its padding to match the estimates.
 * Compact alone it is 7 + 32 + 8 + 16 + 11 = 74 wide, which is USER_AVATAR; compact and bare it is
 * 7 + 32 + 7 = 46, which is USER_BARE.
 */
const { avatar, border, gap, nameFontSize, nameMax, padLeft, padRight, padRightBare, roleFontSize } =
  PROFILE_METRICS;

const styles = StyleSheet.create({
  frame: { flexShrink: 0 },
  button: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap,
    paddingLeft: padLeft + border,
    paddingRight: padRight + border,
    borderRadius: 14,
  },
  bare: { paddingRight: padRightBare + border },
  face: {
    width: avatar,
    height: avatar,
    borderRadius: avatar / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  initials: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
  texts: { maxWidth: nameMax },
  name: { fontSize: nameFontSize, lineHeight: 17, fontWeight: '700' },
  role: { fontSize: roleFontSize, lineHeight: 13 },
  turned: { transform: [{ rotate: '180deg' }] },
});
