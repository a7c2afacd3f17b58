import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../text/Text';
import { themedStyles } from '../theme/phoneTheme';

export type PillTone = 'neutral' | 'success' | 'warning' | 'danger' | 'gold';

const getTones = themedStyles(
  (pt): Record<PillTone, { fill: string; ink: string }> => ({
    neutral: { fill: pt.chip, ink: pt.ink60 },
    success: { fill: pt.successSoft, ink: pt.successInk },
    warning: { fill: pt.warningSoft, ink: pt.warningInk },
    danger: { fill: pt.dangerSoft, ink: pt.dangerInk },
    gold: { fill: pt.gold, ink: pt.onGold },
  }),
);

/** A short status word on its tone; content other than text is drawn as it is. */
export function Pill({ children, tone = 'neutral' }: { children: ReactNode; tone?: PillTone }) {
  const { fill, ink } = getTones()[tone];
  return (
    <View style={[styles.pill, { backgroundColor: fill }]}>
      {typeof children === 'string' ? (
        <Text style={[styles.text, { color: ink }]}>{children}</Text>
      ) : (
        children
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    minHeight: 24,
    borderRadius: 12,
    paddingHorizontal: 9,
    overflow: 'hidden',
  },
  text: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
});
