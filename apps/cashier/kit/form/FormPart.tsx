/*
 * Stacks a question's label, its answer, an optional muted hint and whatever leads on from it, in
 * one accessibility group named by the label, so that a screen reader can tell which question the
 * inputs belong to.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MutedText, Text } from '../text/Text';

/** A question of a form, with its answer below. */
export function FormPart(props: {
  label: string;
  hint?: string;
  /** Leads on from the hint. */
  more?: ReactNode;
  children: ReactNode;
}) {
  return (
    <View role="group" aria-label={props.label} style={styles.part}>
      <Text style={styles.label}>{props.label}</Text>
      {props.children}
      {props.hint && <MutedText style={styles.hint}>{props.hint}</MutedText>}
      {props.more}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, marginBottom: 20 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
});
