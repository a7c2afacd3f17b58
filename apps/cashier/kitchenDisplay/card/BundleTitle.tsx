/*
 * Draws the coloured heading over a package's dishes, with a translated word where the package has
 * no name.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { LineBlock } from './lineBlocks';

/** The name of a package, above its dishes. */
export function BundleTitle({ bundle }: { bundle: NonNullable<LineBlock<never>['bundle']> }) {
  const t = useT();
  const { emphasis } = useKitchenTokens();
  // An empty ordinal is filtered out before the join, so no space trails the name.
  return (
    <KText style={[styles.title, { color: emphasis.addition }]}>
      {[bundle.name || t('kitchenMode.card.bundle'), bundle.ordinal].filter(Boolean).join(' ')}
    </KText>
  );
}

const styles = StyleSheet.create({ title: { fontSize: 16, lineHeight: 22, fontWeight: '700' } });
