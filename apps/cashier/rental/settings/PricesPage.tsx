import type { RentalConfig } from '@meradin/domain/rental/config';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { CategorySheet, NewCategorySheet } from './CategorySheet';
import { GapCard } from './GapCard';
import { OddPrices } from './OddPrices';
import { OutsideHours } from './OutsideHours';
import { UnitsCard } from './UnitsCard';
import { usePricesCard } from './usePricesCard';
import { WeekCard } from './WeekCard';

/** What an hour costs in one kind of rental, and the units that cost it. */
export function PricesPage(props: {
  saved: RentalConfig;
  config: RentalConfig;
  categoryId: string;
  outletId: string;
  wide: boolean;
  narrow: boolean;
  /** Shows when prices hold instead of what they are. */
  isWeek: boolean;
}) {
  const t = useT();
  const { config, categoryId, outletId, wide, isWeek } = props;
  const outlet = config.outlets.find(({ id }) => id === outletId)!;
  const { card, pad } = usePricesCard({ ...props, outlet, isHidden: isWeek });
  const [open, setOpen] = useState<'name' | 'new' | null>(null);
  const sheet = { config, outlet, onClose: () => setOpen(null) };
  const category = config.categories.find(({ id }) => id === categoryId)!;
  return (
    <>
      <GapCard config={config} categoryId={categoryId} outlet={outlet} />
      <OddPrices config={config} categoryId={categoryId} />
      {isWeek ? (
        <WeekCard config={config} categoryId={categoryId} outlet={outlet} />
      ) : (
        <View style={[styles.parts, wide && styles.side]}>
          <View style={wide && styles.main}>
            {card}
            <OutsideHours config={config} categoryId={categoryId} outlet={outlet} />
          </View>
          <View style={wide && styles.aside}>{pad ?? <UnitsCard {...props} />}</View>
        </View>
      )}
      <View style={styles.kinds}>
        <GhostButton icon={I.Pencil} onPress={() => setOpen('name')}>
          {t('rental.cfg.cat.rename', { name: category.name })}
        </GhostButton>
        <GhostButton icon={I.Plus} onPress={() => setOpen('new')}>
          {t('rental.cfg.cat.add')}
        </GhostButton>
      </View>
      {open === 'name' && <CategorySheet {...sheet} categoryId={categoryId} />}
      {open === 'new' && <NewCategorySheet {...sheet} />}
    </>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 16 },
  side: { flexDirection: 'row', alignItems: 'flex-start' },
  main: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  aside: { width: 360 },
  kinds: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingTop: 4 },
});
