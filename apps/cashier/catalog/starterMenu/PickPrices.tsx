import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { SubText, Text } from '../../kit/text/Text';
import { bulkAdjustPicked, pickTotalValue, resetPickedPrices } from './starterPick';
import type { StarterMenu } from './useStarterMenu';

/** Whose prices are all a little off changes them at once. */
export function PickPrices({ menu }: { menu: StarterMenu }) {
  const t = useT();
  const { pack, pick, setPick, addedCount } = menu;
  const picked = pack?.items.filter((item) => pick.has(item)) ?? [];
  if (!pack || picked.length === 0) return null;
  const isChanged = picked.some((item) => pick.get(item) !== item.price);
  return (
    <View style={styles.row}>
      <Text style={styles.total}>
        {t('starterMenu.totalTpl', { count: addedCount, amount: fmtIDR(pickTotalValue(pick)) })}
      </Text>
      <View style={styles.buttons}>
        {isChanged && (
          <GhostButton onPress={() => setPick((now) => resetPickedPrices(now, pack))}>
            {t('starterMenu.reset')}
          </GhostButton>
        )}
        {[-10, 10].map((percent) => (
          <GhostButton
            key={percent}
            accessibilityLabel={t(percent > 0 ? 'starterMenu.dearer' : 'starterMenu.cheaper')}
            onPress={() => setPick((now) => bulkAdjustPicked(now, pack, percent))}
          >
            {percent > 0 ? '+10%' : '−10%'}
          </GhostButton>
        ))}
      </View>
    </View>
  );
}

/** Where the prices of the list come from, and what becomes of the taxes. */
export function PriceNote({ menu: { pack, outlet } }: { menu: StarterMenu }) {
  const t = useT();
  const isFree = pack?.items.every(({ noPpn, isGood }) => noPpn || isGood);
  const tax = t(isFree ? 'starterMenu.taxFree' : shopKey(outlet.vertical, 'starterMenu.tax'));
  return <SubText style={styles.note}>{`${t('starterMenu.prices')} ${tax}`}</SubText>;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  total: { flexGrow: 1, fontSize: 14, lineHeight: 19, fontWeight: '600' },
  buttons: { flexDirection: 'row', gap: 8 },
  note: { fontSize: 13, lineHeight: 18 },
});
