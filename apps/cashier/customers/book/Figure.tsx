/*
 * Lays out a label above whatever children it is given, and becomes a button with a chevron once
 * `onPress` is passed. Also holds the two number styles that MemberDetail puts on those children.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** A name and what stands below it. With `onPress` it leads to where that came from. */
export function Figure(props: { label: string; children: ReactNode; onPress?: () => void }) {
  const theme = useThemeOnly();
  const { label, onPress } = props;
  const about = (
    <>
      <View style={styles.head}>
        <SubText style={styles.label}>{label}</SubText>
        {onPress && <I.Chevron size={16} color={theme.textMuted} />}
      </View>
      {props.children}
    </>
  );
  // Without a target there is no Press, so a plain figure isn't announced or focused as a button.
  if (!onPress) return <View>{about}</View>;
  return (
    <Press label={label} onPress={onPress} style={styles.press}>
      {about}
    </Press>
  );
}

/**
 * Tabular digits are equally wide, so a changing amount doesn't shift.
 */
export const figureText = StyleSheet.create({
  main: { fontSize: 38, lineHeight: 46, fontWeight: '800', fontVariant: ['tabular-nums'] },
  side: { fontSize: 24, lineHeight: 32, fontWeight: '800', fontVariant: ['tabular-nums'] },
});

/**
 * The pressable height is at least 52, and its content sits at the bottom, level with neighbouring
 * figures that aren't pressable.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  press: { minHeight: 52, justifyContent: 'flex-end' },
});
