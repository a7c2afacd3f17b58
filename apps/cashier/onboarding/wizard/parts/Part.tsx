import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SubText, Text } from '../../../kit/text/Text';

/** One question with its answers. Where it has the page for itself, the page says what it is about. */
export function Part(props: { title?: string; hint?: string; children: ReactNode }) {
  const { title, hint } = props;
  return (
    <View style={styles.part}>
      {title && (
        <Text role="heading" aria-level={2} style={styles.title}>
          {title}
        </Text>
      )}
      {hint && <SubText style={styles.hint}>{hint}</SubText>}
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8 },
  title: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
  hint: { fontSize: 13, lineHeight: 18 },
});
