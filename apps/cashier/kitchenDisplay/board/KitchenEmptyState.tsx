/*
 * Holds the two views for a board without cards: a check mark with a reason once it is known that
 * nothing is to be made, and grey blocks while that is still open. The caller chooses between
 * them; neither loads anything.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';

/** Nothing to make, by an answer of the server. */
export function KitchenEmptyState(props: {
  /**
   * Empty means no particular station, which gives the general text. One of blanks only counts as
   * a station and is shown under the main station's name.
   */
  station: string;
  /** At the pass. */
  waiting: number;
  /** What happened last: a kitchen without orders wonders whether all is well. */
  last: readonly string[];
}) {
  const { station, waiting } = props;
  const t = useT();
  const tokens = useKitchenTokens();
  // Rounds waiting at the pass go before the station: with 2 waiting, the text speaks of those
  // even if a station is chosen. The last lines are their own React keys, so no two of them should
  // be the same.
  return (
    <View style={styles.empty}>
      <View style={[styles.badge, { backgroundColor: tokens.siap.bg }]}>
        <I.Check size={44} color={tokens.siap.fg} strokeWidth={2.4} />
      </View>
      <KText role="heading" style={[styles.title, { color: tokens.ink }]}>
        {t('kitchenMode.empty')}
      </KText>
      <KText style={[styles.body, { color: tokens.ink2 }]}>
        {waiting > 0
          ? t('kitchenMode.empty.pass', { n: waiting })
          : station
            ? t('kitchenMode.empty.station', { station: station.trim() || t('kitchenMode.station.main') })
            : t('kitchenMode.empty.body')}
      </KText>
      {props.last.map((line) => (
        <KText key={line} style={[styles.last, { color: tokens.ink3 }]}>
          {line}
        </KText>
      ))}
    </View>
  );
}

/** Nobody knows yet: no check mark while orders may be piling up. */
export function BoardSkeleton({ lanes }: { lanes: number }) {
  const tokens = useKitchenTokens();
  // One block for each lane, sharing the width equally, so the columns are already in place when
  // the cards come. The view is marked busy for screen readers.
  return (
    <View aria-busy style={styles.skeleton}>
      {Array.from({ length: lanes }, (_, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: places, not things
        <View key={at} style={[styles.ghost, { backgroundColor: tokens.surface }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
  badge: { width: 88, height: 88, borderRadius: 44, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 26, lineHeight: 34, fontWeight: '800', textAlign: 'center', marginTop: 8 },
  body: { fontSize: 17, lineHeight: 24, textAlign: 'center' },
  last: { fontSize: 15, lineHeight: 20, fontWeight: '600', textAlign: 'center' },
  skeleton: { flex: 1, flexDirection: 'row', gap: 12, padding: 18 },
  ghost: { flex: 1, height: 260, borderRadius: 16, opacity: 0.6 },
});
