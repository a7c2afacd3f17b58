import type { RentalConfig } from '@meradin/domain/rental/config';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';
import { UnitsCard } from './UnitsCard';
import { unpricedHours } from './unpricedHours';
import { usePricesCard } from './usePricesCard';

/** What an hour costs in one kind of rental, and the units that cost it. */
export function PricesPage(props: {
  saved: RentalConfig;
  config: RentalConfig;
  categoryId: string;
  outletId: string;
  wide: boolean;
  narrow: boolean;
}) {
  const t = useT();
  const { config, outletId, wide } = props;
  const outlet = config.outlets.find(({ id }) => id === outletId)!;
  const { card, pad } = usePricesCard({ ...props, outlet });
  const hours = unpricedHours(config, outletId);
  return (
    <>
      {hours > 0 && <Note tone="gold">{t('rental.tarif.gapTitle', { n: hours })}</Note>}
      <View style={[styles.parts, wide && styles.side]}>
        <View style={wide && styles.main}>{card}</View>
        <View style={wide && styles.aside}>{pad ?? <UnitsCard {...props} />}</View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 16 },
  side: { flexDirection: 'row', alignItems: 'flex-start' },
  main: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  aside: { width: 360 },
});
