import { StyleSheet, View } from 'react-native';
import { SubText, Text } from '../../kit/text/Text';

/** The top bar of the tablet: whose board it is, and how much of it is still to do. */
export function BoardBar({ title, open }: { title: string; open: string | undefined }) {
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {open && <SubText style={styles.open}>{open}</SubText>}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  open: { fontSize: 13, lineHeight: 17 },
});
