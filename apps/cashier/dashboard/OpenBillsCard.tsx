/*
 * A card that tells how many bills are open and how long the oldest has been, with a link to them
 * where there is somewhere to go. It keeps no clock: the age is worked out anew whenever the
 * caller passes another `now`.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { elapsedMins, elapsedShort } from '../kit/format/orderAge';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { ReportCard } from '../reports/cards/ReportCard';
import { CardLink } from './CardLink';

interface OpenBillsCardProps {
  /** Since when each is open, the oldest first. */
  since: readonly string[];
  now: number;
  onOpen: (() => void) | undefined;
}

/** Guests who are here right now, and not in the sales yet. */
export function OpenBillsCard({ since, now, onOpen }: OpenBillsCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  // Only the first entry is read, so the order matters: bills open for 50, 20 and 5 minutes give a
  // count of 3 and an age of 50, while a list the other way round would say 5.
  const [oldest = ''] = since;
  return (
    <ReportCard
      testID="dasbor-live"
      title={t('dasbor.liveOrders.title')}
      trailing={onOpen && <CardLink label={t('dasbor.liveOrders.open')} onPress={onOpen} />}
    >
      <Text style={[styles.text, { color: theme.textSub }]}>
        {t('dasbor.liveOrders.activeTpl', {
          count: since.length,
          time: elapsedShort(elapsedMins(oldest, now), t),
        })}
      </Text>
    </ReportCard>
  );
}

const styles = StyleSheet.create({ text: { fontSize: 14, lineHeight: 20, fontWeight: '500' } });
