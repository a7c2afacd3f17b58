/*
 * Draws one package with its picture, name, price and a second line, next to a switch that puts it
 * on or off sale. The second line says what is short if the package can't be put together, and
 * otherwise lists its facts. All of that follows the switch's wanted position, not only the stored
 * one, so the row changes as soon as it is turned. useSellSwitch keeps that position while the
 * write and the refresh of the catalog are under way.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { setItemSellable } from '../../api/catalog/itemWrites';
import { dateNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { ToggleSwitch } from '../../kit/settings/ToggleSwitch';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { bundleChoices } from '../bundleChoices';
import { shortText } from '../bundleTexts';
import { catalogProduct } from '../catalogProduct';
import { refreshCatalogCache } from '../catalogStore';
import { ProductPicture } from '../ProductPicture';
import { useCatalog } from '../useCatalog';
import { halalTagOf, statusOf } from './bundleStatus';

/** A package as the list has it. The switch stands beside what opens it. */
export const BundleRow = memo(function BundleRow(props: {
  item: CatalogItem;
  isOpen: boolean;
  /**
   * Must be the same function from one render to the next, or the memo around the row saves
   * nothing.
   */
  onPress: (item: CatalogItem) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { item } = props;
  const { itemsById } = useCatalog();
  const product = useMemo(() => catalogProduct(item, locale, dateNow()), [item, locale]);
  const { isOn, busy, toggle } = useSellSwitch(item);
  // Worked out at each render, with the current time and the till's outlet as defaults, so a part
  // that is sold out for a while can come back without a change to the item.
  const choices = bundleChoices(item, itemsById, locale);
  const isSet = isBundle(item);
  // Asked only of a set that is on: one that is off is dimmed instead, and a package paid ahead
  // has no parts to run short of.
  const short = isOn && isSet ? whatIsShort(choices) : null;
  const status = isOn && !short ? statusOf(item) : null;
  const halal = halalTagOf(item);
  // What doesn't apply is false or null and is filtered out, so no separator is left over. A set
  // with three parts and no other facts shows the text for 3 parts alone.
  const second = [
    !isSet && t('service.paket'),
    choices.length > 0 && t('bundles.row.partsTpl', { n: choices.length }),
    halal && t(halal.labelKey),
    status && t(status),
  ].filter(Boolean);
  // False while the package is on, which a style list skips.
  const muted = !isOn && { color: theme.textMuted };
  return (
    <View
      style={[
        styles.row,
        { backgroundColor: theme.surface, borderColor: props.isOpen ? theme.chosen : theme.surface },
      ]}
    >
      <Press
        label={[product.name, short ? shortText(t, short) : second.join(', ')].join(', ')}
        selected={props.isOpen}
        onPress={() => props.onPress(item)}
        style={styles.main}
      >
        <ProductPicture
          product={product}
          kind="low"
          cutOut={item.image_ground !== undefined}
          style={[styles.picture, !isOn && styles.dimmed]}
        />
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[styles.name, muted]}>
            {product.name}
          </Text>
          {short ? (
            <Text numberOfLines={1} style={[styles.second, styles.short, { color: theme.tonesGold.fg }]}>
              {shortText(t, short)}
            </Text>
          ) : (
            <MutedText numberOfLines={1} style={styles.second}>
              {second.join(' · ')}
            </MutedText>
          )}
        </View>
        <Text style={[styles.price, muted]}>
          {item.unit_price_minor > 0 ? fmtNum(item.unit_price_minor) : '—'}
        </Text>
      </Press>
      <View style={styles.switch}>
        <ToggleSwitch
          size="sm"
          value={isOn}
          disabled={busy}
          onChange={toggle}
          accessibilityLabel={t('bundles.row.switchA11yTpl', { name: product.name })}
        />
      </View>
    </View>
  );
});

/** Turns at once, and back when the server didn't take it. */
function useSellSwitch({ id, is_sellable }: CatalogItem) {
  const t = useT();
  const toast = useToast();
  // Null means that no change is under way; true or false is the position that was asked for.
  const [wanted, setWanted] = useState<boolean | null>(null);
  const toggle = async (on: boolean) => {
    // One change at a time: a second turn is ignored until the first has ended.
    if (wanted !== null) return;
    setWanted(on);
    try {
      await setItemSellable(id, on);
      // Awaited before `wanted` is cleared. Otherwise the switch would jump back to the old
      // is_sellable until the new list arrives.
      await refreshCatalogCache();
    } catch (error) {
      toast.show(translateApiError(error, t, 'bundles.error.saveFailed'), { tone: 'danger', wrap: true });
    }
    // Reached after a failure, too. The switch then shows is_sellable again, which is how it turns
    // back.
    setWanted(null);
  };
  // Only null falls through to is_sellable: with is_sellable true and wanted false the switch is
  // off.
  return { isOn: wanted ?? is_sellable, busy: wanted !== null, toggle: (on: boolean) => void toggle(on) };
}

const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', marginBottom: 4, borderWidth: 1.5, borderRadius: 16 },
  main: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6, paddingLeft: 8 },
  picture: { width: 46, height: 46, borderRadius: 11 },
  dimmed: { opacity: 0.5 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  second: { fontSize: 13, lineHeight: 17 },
  short: { fontWeight: '700' },
  price: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
  switch: { width: 64, alignItems: 'center', justifyContent: 'center' },
});
