/*
 * Lays out one question with its title, lead, optional content and answer, in two shapes. On a
 * phone the content scrolls while the foot stays in place below it. Elsewhere everything lies in a
 * card at most 480 wide that doesn't scroll itself, so whatever surrounds it has to.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/**
 * Only for light themes; on a dark one the card gets no shadow.
 */
export const CARD_SHADOW = '0px 1px 2px rgba(15,23,42,0.05), 0px 12px 40px rgba(15,23,42,0.07)';

/** What is asked, and why. */
export function GateTitle({ title, lead }: { title: string; lead: string }) {
  return (
    <>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <MutedText style={styles.lead}>{lead}</MutedText>
    </>
  );
}

/** One question at the gate. What answers it stands at the foot, where the phone's thumb is. */
export function GateCard(props: {
  title: string;
  lead: string;
  testID?: string;
  children?: ReactNode;
  foot: ReactNode;
}) {
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  // Built once for both shapes, so that they can't come to ask different things.
  const content = (
    <>
      <GateTitle {...props} />
      {props.children}
    </>
  );
  // This shape fills its parent through flex: 1. It needs a parent of limited height, or the foot
  // would move down with the content.
  if (isPhone) {
    return (
      <View testID={props.testID} style={styles.phone}>
        <ScrollView style={styles.scroll}>{content}</ScrollView>
        <View style={styles.foot}>{props.foot}</View>
      </View>
    );
  }
  return (
    <View
      testID={props.testID}
      style={[
        styles.card,
        { backgroundColor: theme.surface, boxShadow: theme.dark ? undefined : CARD_SHADOW },
      ]}
    >
      {content}
      <View style={styles.foot}>{props.foot}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: 480, padding: 28, borderRadius: 24 },
  phone: { flex: 1, paddingHorizontal: 16, paddingBottom: 12 },
  scroll: { flex: 1, paddingTop: 20 },
  title: {
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: -0.42,
  },
  lead: { marginTop: 4, fontSize: 15, lineHeight: 20 },
  foot: { marginTop: 24, gap: 12 },
});
