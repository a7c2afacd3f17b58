/*
 * Draws a titled card: a header row with an icon on a tinted square, the title and an optional
 * element at the right end, and the children below in an evenly spaced column. Colours, shadow and
 * the title's font come from the phone theme at each render.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../icons/Icon';
import { Text } from '../text/Text';
import { usePhoneTheme } from '../theme/phoneTheme';

/** A group of fields in a phone's form. */
export function PCard(props: { title: string; icon: string; right?: ReactNode; children?: ReactNode }) {
  const pt = usePhoneTheme();
  return (
    <View style={[styles.card, { backgroundColor: pt.surface, boxShadow: pt.liftShadow }]}>
      <View style={styles.header}>
        <View style={[styles.icon, { backgroundColor: pt.chip }]}>
          <Icon name={props.icon} size={18} sw={2} color={pt.ink60} />
        </View>
        <Text
          role="heading"
          numberOfLines={2}
          style={[styles.title, { color: pt.ink, fontFamily: pt.fontDisplay }]}
        >
          {props.title}
        </Text>
        {props.right}
      </View>
      <View style={styles.body}>{props.children}</View>
    </View>
  );
}

/**
 * The title's flex of 1 takes the width that the icon and the right element leave, so a long title
 * wraps, and is cut after two lines, instead of pushing them aside.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 18, padding: 16, marginBottom: 12 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 10, marginBottom: 14 },
  icon: { width: 32, height: 32, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  body: { gap: 16 },
  title: { flex: 1, fontSize: 16, lineHeight: 20, fontWeight: '700' },
});
