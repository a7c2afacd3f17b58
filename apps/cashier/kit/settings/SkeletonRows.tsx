import { StyleSheet } from 'react-native';
import { Placeholder, PlaceholderBar } from '../load/Skeleton';

/** Stands for the rows of a panel that loads, fading down the list. */
export const SkeletonRows = ({ rows = 4, height = 52 }: { rows?: number; height?: number }) => (
  <Placeholder testID="settings-skeleton" style={styles.rows}>
    {Array.from({ length: rows }, (_, row) => (
      <PlaceholderBar
        // biome-ignore lint/suspicious/noArrayIndexKey: bars have nothing but their place
        key={row}
        height={height}
        borderRadius={14}
        style={{ opacity: Math.max(0.3, 1 - 0.14 * row) }}
      />
    ))}
  </Placeholder>
);

const styles = StyleSheet.create({ rows: { gap: 8, paddingVertical: 12 } });
