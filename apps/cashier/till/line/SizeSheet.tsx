/*
 * Lists the sizes of an item with their price, duration and what is left, and acts on the first
 * tap. The tap asks `choiceSheet` whether this size calls for another sheet: if so, that one is
 * opened, otherwise the size goes straight into the cart and the sheet closes. Order type and
 * platform are read from the cart, so the prices follow the order as it stands.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { addItem } from '../../cart/addItem';
import { useCart } from '../../cart/cartStore';
import { unitPrice } from '../../cart/newLine';
import { useCatalog } from '../../catalog/useCatalog';
import { variantLabel } from '../../catalog/variantLabel';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { choiceSheet } from '../menu/choiceSheet';
import { closeSheet, openSheet } from '../sheets';
import { useSizesLeft } from './useSizesLeft';

/** For something that differs in its size alone: the tap on a size adds it. */
export function SizeSheet({ item, name }: { item: CatalogItem; name: string }) {
  const t = useT();
  const locale = useLocale();
  const theme = useThemeOnly();
  const { variantsOf } = useCatalog();
  // Gives a text and not a number. A size for which it is empty gets no line of its own below the
  // label.
  const leftOf = useSizesLeft(item);
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  return (
    <ModalSheet title={name} onClose={closeSheet}>
      <View style={styles.sizes}>
        {variantsOf(item.id).map((size, at) => (
          <Press
            key={size.id}
            onPress={() => {
              // Can only be asked at the tap, since the answer may depend on the size. The sheet
              // that is opened takes the place of this one, so only the direct way has to close
              // anything.
              const next = choiceSheet(item, name, size.id);
              if (next) openSheet(next);
              else {
                // Not awaited: the sheet closes at once, whatever the adding still has to do.
                void addItem(item, { variant: size });
                closeSheet();
              }
            }}
            style={[styles.size, { backgroundColor: theme.chip }]}
          >
            <View style={styles.texts}>
              <Text style={styles.label}>
                {variantLabel(size, at, { fallback: t('variantPicker.defaultLabel'), locale })}
              </Text>
              {size.duration_minutes && (
                <SubText style={styles.time}>{t('tiles.minutesTpl', { n: size.duration_minutes })}</SubText>
              )}
              {leftOf(size.id) !== '' && (
                <Text style={[styles.left, { color: theme.tonesGold.fg }]}>{leftOf(size.id)}</Text>
              )}
            </View>
            <Rupiah amount={unitPrice(item, { orderType, platform }, size)} style={styles.price} />
          </Press>
        ))}
      </View>
    </ModalSheet>
  );
}

/**
 * `texts` may shrink, so that a long size name wraps instead of pushing the price out of the row.
 * `minHeight` lets the row grow when the duration and the remaining stock stand below the name.
 */
const styles = StyleSheet.create({
  sizes: { gap: 8, paddingBottom: 8 },
  size: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    paddingHorizontal: 20,
    borderRadius: 16,
  },
  texts: { flexShrink: 1 },
  time: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  left: { fontSize: 13, lineHeight: 18, fontWeight: '700' },
  label: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  price: { fontSize: 16, lineHeight: 20, fontWeight: '600' },
});
