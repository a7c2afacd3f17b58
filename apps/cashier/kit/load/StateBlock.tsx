/*
 * Shows a small tile's state, picked by `tone`: a skeleton while loading, a frame with a retry for
 * an error that can be retried, and otherwise plain text. The retry function comes through a
 * context, so the components between the provider and the tile need not pass it on.
 */
import { createContext, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../text/Text';
import type { CashierTheme } from '../theme/cashierTheme';
import { LoadFrame } from './LoadFrame';
import { Skeleton } from './Skeleton';

/** Given by whoever can load the tiles inside it again. */
export const StateBlockRetry = createContext<(() => void) | null>(null);

/** What a small tile shows in place of its figures. */
export function StateBlock(props: { text: string; tone: string; theme: CashierTheme }) {
  const retry = useContext(StateBlockRetry);
  const { text, tone, theme } = props;
  if (tone === 'loading') {
    return (
      <View style={styles.loading}>
        <LoadFrame
          testID="state-block"
          variant="inline"
          state={{ kind: 'loading' }}
          skeleton={<Skeleton width="60%" height={14} />}
          style={styles.fill}
        />
      </View>
    );
  }
  // Without a provider `retry` is null, and an error falls through to the plain text below, told
  // apart by its rose colour.
  if (tone === 'error' && retry) {
    return (
      <LoadFrame
        testID="state-block"
        variant="inline"
        state={{ kind: 'error', busy: false }}
        errorText={text}
        onRetry={retry}
      />
    );
  }
  return (
    <Text style={[styles.text, { color: tone === 'error' ? theme.tonesRose.fg : theme.textMuted }]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  loading: { flexDirection: 'row', alignItems: 'center', minHeight: 30 },
  fill: { flex: 1 },
  text: { fontSize: 13, lineHeight: 18 },
});
